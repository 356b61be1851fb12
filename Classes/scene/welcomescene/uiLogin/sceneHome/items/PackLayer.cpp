#include "uiLogin/sceneHome/items/PackLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "game/Game.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/PropItem.h"

using engine::Notifications;
using engine::Ref;

namespace {

constexpr const char* kRefresh = "refreshProp";
constexpr float kMargin = 6;

constexpr struct {
    const char* type;   // in the item table
    const char* title;  // how the names of its two pictures begin
} kTabs[] = {
    {"道具", "v1_shop_btn_daoju"},
    {"碎片", "v1_beibao_btn_suipian"},
    {"材料", "v1_beibao_btn_cailiao"},
};

/// The best first.
std::vector<PropModule*> getPropsByType(const std::string& type) {
    std::vector<PropModule*> entries;
    for (PropModule* entry : game()->getPropList()) {
        const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(entry->code);
        if (!item || item->type != type) continue;
        entry->sortKey = item->quality;
        entries.push_back(entry);
    }
    std::ranges::stable_sort(entries, std::greater{}, &PropModule::sortKey);
    return entries;
}

}  // namespace

bool PackLayer::init() {
    if (!loadLayout("package.csb")) return false;
    WaitingLayer::showLayer();
    once(this, &PackLayer::addUIData, getShowTime());
    return true;
}

void PackLayer::onExit() {
    if (!switcher_) WaitingLayer::closeLyaer();  // the timer that would have closed it ends with the window
    Notifications::instance().remove(this, kRefresh);
    UIModelLayer::onExit();
}

void PackLayer::addUIData() {
    Notifications::instance().observe(this, &PackLayer::refreshPropInfo, kRefresh);
    initControl();
    refreshPropInfo({});
}

void PackLayer::initControl() {
    std::vector<engine::Button*> buttons;
    std::vector<engine::ImageView*> titles;
    std::vector<std::string> normal, chosen;
    for (const auto& tab : kTabs) {
        const int index = static_cast<int>(buttons.size());
        const auto button = find<engine::Button>(strFormat("tab%d", index + 1));
        button->setTag(index);
        onReleased(button, &PackLayer::switchBotton);
        buttons.push_back(button);
        titles.push_back(button->find<engine::ImageView>("tabName"));
        normal.push_back(strFormat("%s_normal.png", tab.title));
        chosen.push_back(strFormat("%s_press.png", tab.title));
    }
    initTabBtn(buttons, titles, "v1_tanchu_tab_normal.png", "v1_tanchu_tab_press.png");
    initTabName(normal, chosen);
}

void PackLayer::switchBotton(engine::Widget* tab) {
    tab_ = tab->tag();
    switchTab(tab_);
    switcher_->switchTo(tab_);
}

void PackLayer::refreshPropInfo(const engine::Payload& message) {
    WaitingLayer::closeLyaer();
    if (switcher_) switcher_->remove();
    const auto switcher = engine::LayerSwitcher::create();
    find("content")->addChild(switcher);
    switcher_ = switcher;
    for (const auto& tab : kTabs) addLayerWithType(tab.type);
    switcher->switchTo(tab_);
    if (!message.empty()) GlobalFunction::showMsg(message.text());
}

void PackLayer::addLayerWithType(const std::string& type) {
    std::vector<Ref<engine::Widget>> cells;
    for (const PropModule* entry : getPropsByType(type)) {
        const auto cell = PropItem::create();
        if (!cell) break;
        cell->setInfo(*entry);
        cells.push_back(cell);
    }
    const auto page = engine::Layer::create();
    page->setSize(find("content")->size());
    addCellGrid(page, this, "package_item.csb", kMargin, cells);
    switcher_->addLayer(page);
}
