/*
 * Fills the bag window with a page of cells for each item type and rebuilds the pages when the bag
 * changes. init puts up the waiting layer and starts a timer; addUIData then subscribes to the
 * news, sets up the tabs and makes the first fill by calling refreshPropInfo with an empty
 * message. Later news takes the same path. switcher_ holds the current pages, and while it is null
 * the first fill is still to come; tab_ outlives the pages, so a rebuild returns to the tab the
 * player was on.
 */
#include "uiLogin/sceneHome/items/PackLayer.h"

#include <algorithm>

#include "base/News.h"
#include "game/Game.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/PropItem.h"

using engine::Notifications;
using engine::Ref;

namespace {

constexpr float kMargin = 6;

// The order must match kTypes: the pages are added in that order, and the tag of the tapped tab
// picks the page.
constexpr TabSwitch::Tab kTabs[] = {
    {"tab1", "v1_shop_btn_daoju_normal.png", "v1_shop_btn_daoju_press.png"},
    {"tab2", "v1_beibao_btn_suipian_normal.png", "v1_beibao_btn_suipian_press.png"},
    {"tab3", "v1_beibao_btn_cailiao_normal.png", "v1_beibao_btn_cailiao_press.png"},
};
/// By tab, as the item table has them.
constexpr const char* kTypes[] = {"道具", "碎片", "材料"};

// Compares sortKey, which getPropsByType has to fill in before it sorts.
bool ICmpMulsEx(const PropModule* a, const PropModule* b) { return a->sortKey > b->sortKey; }

/// The best first.
std::vector<PropModule*> getPropsByType(const std::string& type) {
    std::vector<PropModule*> entries;
    for (PropModule* entry : game()->getPropList()) {
        const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(entry->code);
        // Entries whose code isn't in the item table are left out, as they have neither type nor
        // quality.
        if (!item || item->type != type) continue;
        // This writes to the data store's own entry, not to a copy, so the key holds just until
        // someone sets it again.
        entry->sortKey = item->quality;
        entries.push_back(entry);
    }
    // A stable sort keeps entries of equal quality in the order of the data store: qualities 3, 5,
    // 3 become 5, then the first 3, then the second.
    std::ranges::stable_sort(entries, ICmpMulsEx);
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
    Notifications::instance().remove(this, news::kPropsChanged);
    UIModelLayer::onExit();
}

void PackLayer::addUIData() {
    Notifications::instance().observe(this, &PackLayer::refreshPropInfo, news::kPropsChanged);
    initControl();
    refreshPropInfo({});
}

void PackLayer::initControl() { initTabs(this, kTabs, {this, &PackLayer::switchBotton}); }

void PackLayer::switchBotton(engine::Widget* tab) {
    tab_ = tab->tag();
    switchTab(tab_);
    switcher_->switchTo(tab_);
}

void PackLayer::refreshPropInfo(const engine::Payload& message) {
    WaitingLayer::closeLyaer();
    // The old pages are dropped whole, so cells of entries that are used up vanish with them.
    if (switcher_) switcher_->remove();
    const auto switcher = engine::LayerSwitcher::create();
    find("content")->addChild(switcher);
    switcher_ = switcher;
    for (const char* type : kTypes) addLayerWithType(type);
    switcher->switchTo(tab_);
    if (!message.empty()) GlobalFunction::showMsg(message.text());
}

void PackLayer::addLayerWithType(const std::string& type) {
    std::vector<Ref<engine::Widget>> cells;
    for (const PropModule* entry : getPropsByType(type)) {
        const auto cell = PropItem::create();
        // Without its layout no cell can be made, so there is no point in trying the other
        // entries.
        if (!cell) break;
        cell->setInfo(*entry);
        cells.push_back(cell);
    }
    const auto page = engine::Layer::create();
    page->setSize(find("content")->size());
    addCellGrid(page, this, "package_item.csb", kMargin, cells);
    switcher_->addLayer(page);
}
