#pragma once

#include "data/StreetModules.h"
#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Text.h"

/// The bar above an estate's panel: who owns it and what he tells his visitors. On the player's own estate he edits
/// that message here; it is sent when the bar leaves the scene.
///
/// The bar comes first, slides up, and lets the hidden panel drop in:
///
///     const auto bar = EventTopLayer::create();
///     bar->setPosition(165, 300);
///     panel->addChild(bar, 2);
///     panel->layoutRoot()->setVisible(false);
///     bar->initMateInfo(owner, panel->layoutRoot(), false);
class EventTopLayer : public engine::Layer {
public:
    /// Always the same bar, taken off the panel that had it. Null when its layout is missing.
    static engine::Ref<EventTopLayer> create();

    /// The search for the owner, until `initMateInfo` stops it.
    void createMateAction();
    /// Shows the opponent (a copy is kept), or with null the player's own message board; then lets the panel drop in.
    void initMateInfo(const OtherPlayerWithDiceModule* opponent, engine::Widget* panelRoot, bool stopMatching);

private:
    bool init();
    /// Takes away what is left of the search.
    void updateData();
    void onExit() override;
    void showCard(const std::string& name, int sex, int level);

    // The message board.
    void initInfo();
    void showPhrases(bool shown);
    void touchDownAction() { showPhrases(!phrases_->isVisible()); }
    void listViewTouchEvent(engine::Widget* phrase);
    void submitMsg();

    // From the search to the panel, in this order.
    static void loadActionImg();
    void finishAction();
    void removeMateAction();
    void gxAction();
    void initMateUiInfo();
    void EndAction();
    void openRobLayerAction();
    void endOpenRobLayer();

    static engine::Ref<EventTopLayer> eventTopLayer_;

    engine::Found<engine::Widget> root_;
    engine::Found<engine::Widget> inputPanel_;
    engine::Found<engine::Widget> wordsPanel_;
    engine::Found<engine::TextField> input_;
    engine::Ref<engine::Widget> phrases_;  // hangs on the scene, above the panel
    engine::WeakRef<engine::Sprite> matching_;
    engine::WeakRef<engine::Sprite> shine_;
    engine::WeakRef<engine::Widget> panel_;
    OtherPlayerWithDiceModule opponent_;
};
