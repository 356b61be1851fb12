#pragma once

#include <functional>

#include "uiCommon/control/myListView.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

class GeneralItemWidget;

/// The cards of all owned generals, the best first, then of those who are still in fragments, the nearest first.
///
/// There is one such window for as long as the program runs. It opens empty, is filled from the store once it has
/// popped in, and drops its cards when it leaves the screen.
class GeneralCardListLayer : public UIModelLayer {
public:
    /// The size is unused.
    static engine::Ref<GeneralCardListLayer> create(engine::Size = {});
    void updateData() override;

protected:
    void onEnter() override;
    void onExit() override;

private:
    bool init();
    void lazyLoadInfo();
    void updateGeneralCardTime();
    void updateGeneralCard();
    void initPages();
    void createList();
    GeneralItemWidget* appendCard();

    void updateGuild() { showGuidLayer(); }
    void showGuidLayer();
    void pointAtCard(GeneralItemWidget* card, engine::Node* target, const engine::Widget::TouchHandler& handler);
    /// The last owned card whose general has that code or, unless `same`, any other; null without one.
    GeneralItemWidget* getGeneralItem(int generalCode, bool same) const;
    GeneralItemWidget* lastCard(const std::function<bool(const GeneralItemWidget&)>& wanted) const;
    void clickGuide(engine::Widget* sender, engine::TouchCode code);

    engine::WeakRef<CMyListView> list_;  // none while the window is empty
};
