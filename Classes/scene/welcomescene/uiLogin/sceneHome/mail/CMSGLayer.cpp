/*
 * Builds the mail window from three CMailLayer pages behind tab buttons and keeps the buttons' red
 * marks up to date. init styles one row template, hands it to the pages and puts them into a
 * switcher; a press on a tab goes through switchBotton to showTab, which moves both the page and
 * the highlighted button. The buttons, the tests for attention and the pages are matched by index
 * alone, so their three lists must keep the same order.
 */
#include "uiLogin/sceneHome/mail/CMSGLayer.h"

#include "base/GlobalFunction.h"
#include "engine/ui/Layout.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/mail/CBattleReport.h"
#include "uiLogin/sceneHome/mail/CFriendMailLayer.h"
#include "uiLogin/sceneHome/mail/CSystemMailLayer.h"

using engine::Ref;
using engine::Text;

namespace {

// A tab added or moved here needs the same change in kTests and in the pages that init creates.
constexpr TabSwitch::Tab kTabs[] = {
    {"tab1", "v1_xiaoxi_btn_youjian_normal.png", "v1_xiaoxi_btn_youjian_press.png"},
    {"tab2", "v1_xiaoxi_btn_zhanbao_normal.png", "v1_xiaoxi_btn_zhanbao_press.png"},
    {"tab3", "v1_xiaoxi_btn_normal.png", "v1_xiaoxi_btn_xitong_press.png"},
};
/// Whether the tab of the same index wants attention.
constexpr bool (*kTests[])() = {CFriendMailLayer::FreadTesting, CBattleReport::BattleTesting,
                                CSystemMailLayer::SystemTesting};

}  // namespace

bool CMSGLayer::UnreadTesting() {
    return std::ranges::any_of(kTests, [](auto test) { return test(); });
}

bool CMSGLayer::init() {
    // Loaded and styled before the pages are created, because each page clones the template and
    // would miss later effects.
    const auto row = engine::loadLayout("msg_item.csb");
    if (!row || !loadLayout("msg.csb")) return false;
    for (const char* name : {"sender", "outline"})
        TextEffect::enableShadowText(row->find<Text>(name), TextEffect::kMedium, {255, 249, 227}, {0, -1});
    TextEffect::caption(row->find<Text>("huifu"), TextEffect::kBold);
    TextEffect::caption(row->find<Text>("shanchu"));
    TextEffect::caption(find<Text>("clearall"), TextEffect::kBold);
    onReleased("clear", &CMSGLayer::clickClearMail);
    initTableSwitch();

    const auto content = find("content");
    const engine::Size size = content->size();
    const Ref<CMailLayer> tabs[] = {CFriendMailLayer::create(row, size), CBattleReport::create(row, size),
                                    CSystemMailLayer::create(row, size)};
    pages_ = PagedLayerSwitcher::create({tabs[0], tabs[1], tabs[2]});
    content->addChild(pages_);
    for (const auto& tab : tabs) tab->getListView()->setTransitionImage(find("up"), find("down"));
    return true;
}

void CMSGLayer::initTableSwitch() { initTabs(this, kTabs, {this, &CMSGLayer::switchBotton}); }

void CMSGLayer::updateData() {
    // showTab skips the switch when the page is already current, and without a switch the first
    // list would not be refilled.
    showTab(2);  // so that the next is a real switch
    showTab(0);
}

void CMSGLayer::showTab(int index) {
    // The button is updated even when the page stays, so the highlight cannot drift from the page
    // shown.
    if (index != pages_->currentLayer()) pages_->switchTo(index);
    switchTab(index);
}

void CMSGLayer::beforeDraw() {
    for (std::size_t i = 0; i < std::size(kTabs); ++i) {
        const auto button = find(kTabs[i].button);
        // Asked before drawing instead of on an event, so a mark follows the store whichever way a
        // mail was read or removed. It sits 5 in from the right edge and 8 below the top.
        if (kTests[i]()) {
            GlobalFunction::addRedPoitMark(&*button, {button->size().width - 5, button->size().height - 8});
        } else {
            GlobalFunction::removeRedPoitMark(button);
        }
    }
}

void CMSGLayer::clickClearMail() {
    // The unchecked cast holds because init puts nothing but CMailLayer pages into the switcher.
    static_cast<CMailLayer*>(pages_->getLayer(pages_->currentLayer()))->clearMailList();
}
