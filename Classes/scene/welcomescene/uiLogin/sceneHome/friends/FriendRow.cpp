/*
 * Builds the rows and pages that the friend list and the request list have in common, and checks
 * the limit on friends. `createFriendPages` walks the map in order of role id, lets the caller's
 * function make each row, and closes a page whenever it is full or the players run out.
 */
#include "uiLogin/sceneHome/friends/FriendRow.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/control/WidgetPageView.h"

using engine::Text;

bool FriendRow::init(const char* layout, const FriendsModule& player, float nameOutline) {
    const auto root = engine::loadLayout(layout);
    if (!root) return false;
    addChild(root);
    setSize(root->size());
    // A copy, so the row can still name its player after the record has left the game's lists.
    player_ = player;
    const auto level = find<Text>("lv");
    level->setText(strFormat("Lv%d", player.level));
    TextEffect::enableShadowText(level, TextEffect::kMedium, {242, 242, 241}, {0, -1});
    const auto name = find<Text>("name");
    name->setText(player.name);
    TextEffect::textAddStroke(name, {60, 34, 10}, TextEffect::kMedium, nameOutline);
    GlobalFunction::setHeadPic(find<engine::Widget>("avatar"), static_cast<std::int8_t>(player.sex));
    return true;
}

void FriendRow::announceChange() { engine::notify(news::kFriendsChanged); }

engine::Ref<engine::Layer> createFriendPages(
    const FriendMap& players, engine::Size size, int columns, const char* emptyPrompt, const PageHandler& onTurned,
    const std::function<engine::Ref<engine::Widget>(const FriendsModule&)>& createRow) {
    const auto layer = engine::Layer::create();
    layer->setSize(size);
    const auto view = engine::PageView::create();
    // `FriendsLayer::setPageInfo` looks the view up by this name.
    view->setName("pages");
    view->setSize(size);
    view->onTurned(onTurned);
    layer->addChild(view);
    if (players.empty()) GlobalFunction::addPromptMsg(layer, emptyPrompt);

    PageSetting page{.pageSize = size, .marginX = 5, .marginTop = 5, .rows = 4, .cols = columns};
    int index = 0;
    for (const auto& [id, player] : players) {
        if (const auto row = createRow(*player)) {
            row->setTag(index);
            page.cells.push_back(row);
        }
        // Goes on collecting until the page is full or the last player is reached. Ten friends in
        // two columns close a page at 8 and another at 10, with 8 and 2 rows. The index counts
        // players, not rows, so one whose row could not be made still takes up a number.
        if (++index % (page.rows * page.cols) != 0 && index < std::ssize(players)) continue;
        view->addPage(WidgetPageView::create(page));
        page.cells.clear();
    }
    return layer;
}

int friendLimit() { return SystemCfgUtils::shareInstance()->getCfgIntValue("friend_count_max"); }

bool hasRoomForFriend() {
    // The limit itself is already too many: with a limit of 50, 49 friends pass and 50 do not.
    if (std::ssize(game()->getFriends()) < friendLimit()) return true;
    GlobalFunction::showMsg("小伙伴已爆满了");
    return false;
}
