#pragma once

#include <vector>

#include "tool/tool_war/SealTypes.h"
#include "uiCommon/control/LoadImages.h"
#include "uiCommon/control/PagedLayerSwitcher.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MoveItemMyListView.h"

class MintMarkLayer;

/// The formation editor: the player drags generals and seals onto the nine cells of his attack and his defence
/// formation. It edits copies of both, and saves those that have changed when it leaves the scene.
///
/// Cell i has the depth i % 3 (back, middle, front) and lies in the line i / 3.
class EmbattleLayer : public UIModelLayer, public MoveItemMyListViewDelegate, public LoadImages {
public:
    using Sets = std::vector<Embattle_Set>;
    static constexpr int kCells = 9;

    static engine::Ref<EmbattleLayer> create() { return built(&EmbattleLayer::init); }
    ~EmbattleLayer() override;

    /// Tells whether the role's formations are there: at once, or after asking for them once more behind the busy
    /// overlay. If they still don't come, the player reads so and the screen has to close.
    static void needStored(const engine::Callback<bool>& done);
    /// Fills the nine cells with the role's stored formation. False for a list of more than nine.
    static bool cloneEmbattleSetting(EMBATTLE_MODE mode, Sets* sets);
    /// Whether the nine cells differ from it in a general or in the kind of a seal, or the server hasn't answered its
    /// last save. False while that isn't known.
    static bool isNeedEmbattleSetting(const Sets& sets, EMBATTLE_MODE mode);
    /// The z of the fighter on that cell; the cell and its seals lie below.
    static int getEmbattleZorder(int cell);
    /// Stands a fighter on the cell whose child he is.
    static void setGeneralPoint(engine::Node* fighter, const engine::Node* cell);

    /// Shows the power and the number of generals of the formation on view.
    void setZhandouliText();

    /// Whether the two buttons that switch between attack and defence take touches.
    void SetCanChangeAtkDef(bool can);
    bool CanChangeAtkOrDef() const { return canChangeMode_; }

    /// Ends the guide with its drag: once that is begun, a last word follows when the editor goes. No step does so yet.
    void ClickGuide() { showDragGuide({this, &EmbattleLayer::ClickGuideEnd}); }
    void onClickClose(engine::Widget* sender, engine::TouchCode code) override;

protected:
    void onEnter() override;
    void onExit() override;
    void LoadFileEnd() override;

    // A touch on the list comes by the delegate's calls, any other by the layer's own.
    void scrollViewMove(const engine::Touch& touch) override;
    void scrollViewMoveIng(const engine::Touch& touch) override { MoveGeneralEvent(touch); }
    void scrollViewMoveEnd(const engine::Touch& touch) override { onTouchEnded(touch); }
    void scrollViewMoveCancelled(const engine::Touch& touch) override { onTouchCancelled(touch); }
    bool onTouchBegan(const engine::Touch&) override { return true; }
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch& touch) override;

private:
    enum Tab { kGeneralsTab, kSealsTab };  // the pages of `tabPages_`

    // --- The screen (EmbattleLayer.cpp) ---
    bool init();
    void takeStored(bool there);
    void dressLayout();
    void addUIData();
    void createEmbattlePosition();
    void createScroView();
    void _initMintMark();
    void showTab(Tab tab);
    void clickGeneralTab() { showTab(kGeneralsTab); }
    void clickMintMarkTab() { showTab(kSealsTab); }
    void selectAttackFun(engine::Widget*, engine::TouchCode code);
    void selectDefindFun(engine::Widget*, engine::TouchCode code);
    void setEmbattleMode(EMBATTLE_MODE mode);
    void showModeButtons();
    void showGuideLayer();
    void showDragGuide(const engine::Callback<engine::Node*, engine::TouchCode>& onBegun);
    void ClickGuideEnd(engine::Node*, engine::TouchCode) { guideEnded_ = true; }
    static void ShowNewGuaidTalk();
    Sets& shownSets() { return embattleMode_ == em_attack ? attackSets_ : defenceSets_; }
    /// Null for a general who has no card.
    GeneralAvatar* cardOf(int generalCode) const;

    // --- Dragging (EmbattleLayerDrag.cpp) ---
    /// The hand follows the finger, and the cell where it would let go lights up.
    void MoveGeneralEvent(const engine::Touch& touch);
    void takeInHand(GeneralWarSprite* fighter, engine::Vec2 point);
    /// Puts down whom the hand holds, if anybody; `kNoSlot` is off the grid.
    void letGo(int cell);
    void dropOn(int cell);
    void moveWithinGrid(int from, int to);
    bool placeFromList(int cell);
    void dropOutside();
    /// Stands a new fighter for the card's general on the cell.
    void addGeneral(GeneralAvatar* card, int cell, bool strikesPose);
    /// Takes a fighter off his cell or out of the hand, frees his card, and lets go of his pictures if it may.
    void removeGerneral(engine::WeakRef<GeneralWarSprite>& fighter);
    void removetextrueTmpfile(const std::string& resName) const;
    bool isShangZhen(const Sets& sets, const std::string& resName) const;
    /// Highlights that cell alone, or none.
    void setFocus(int cell);
    /// Where the hand came from; `kNoSlot` for the list, or an empty hand.
    int origin() const;
    std::vector<FormationCell> cells() const;
    // What lies under a point of the window.
    GeneralWarSprite* fighterAt(engine::Vec2 point) const;
    GeneralAvatar* cardAt(engine::Vec2 point) const;

    void clickShowTips(const engine::Touch& touch);
    void showTips(const GeneralAvatar* card);
    void showTips(const GeneralWarSprite* fighter);
    void moveSelectFrame(GeneralAvatar* card);

    Sets attackSets_;  // empty until the role's are there, as are the others
    Sets defenceSets_;
    EMBATTLE_MODE embattleMode_ = em_attack;  // the one on view
    int maxGeneralCount_ = kCells;
    Tab curTab_ = kGeneralsTab;
    bool canChangeMode_ = true;
    bool guideEnded_ = false;

    std::vector<EmbattlePosition> embattlePositions_;  // empty until the fighters' pictures are loaded
    int focusCell_ = kNoSlot;
    engine::WeakRef<GeneralWarSprite> moveGeneral_;  // in the hand; his `slot` is the cell he came from

    std::vector<GeneralAvatar*> avatars_;  // the list's cards
    engine::Ref<MoveItemMyListView> owner_genarals_scrollview_;
    engine::WeakRef<engine::Node> selectFrame_;
    engine::Ref<GeneralDetailTipsLayer> tipsLayer_;
    engine::Ref<PagedLayerSwitcher> tabPages_;
    engine::WeakRef<MintMarkLayer> _mintMarkLayer;
};
