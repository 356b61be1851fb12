/*
 * Puts damaged copies of the game's files into the folder for updates, lets a player go where they
 * are used, and expects him to find his way home. `spoil` writes and removes the damaged layouts,
 * `visit` leads the player there and counts the complaints in the log, and the fixtures differ in
 * the lord who starts. The table of places is shared out over the runs of one parameterised test;
 * the start of the game, the climb to a new level and the media have tests of their own.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

#include "engine/io/Files.h"
#include "engine/ui/Layout.h"
#include "restless/Outset.h"
#include "support/Mistakes.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

// A spoilt file costs a picture, never the game: its window may be missing or poor, and the player goes on.

namespace {

/// The layouts that show up on a way from the hub. No screen uses Main.csb, ShopBuyConfirm.csb and
/// shop_treasure_item.csb; streetTip.csb comes with the news of a lost house, channelExit.csb with the back key.
struct Place {
    // Spoilt one at a time on the same way, so each of them has to be opened by it.
    std::vector<const char*> layouts;
    std::vector<std::string> way;
    // The defaults let most rows of the table end after the way.
    std::optional<Start> tile = {};
    std::string command = {};
};

// Has to stand above the table, whose rows copy it when the program starts.
const std::vector<std::string> kToFight = {"building1", "flag", "btnFight"};

// The position of a row decides its share, so a new row in the middle moves all later ones to
// another run. A layout may stand in two rows if two ways lead to it, as Post_msg.csb does.
const Place kPlaces[] = {
    {{"playerInfo.csb"}, {"avatar"}},
    {{"addCode.csb"}, {"avatar", "Button_8"}},
    {{"newbeeGift.csb"}, {"giftBtn"}},
    {{"channelAccount.csb"}, {"btn_config", "TextButton_BangDing"}},
    {{"achievement.csb", "achievement_item.csb"}, {"btn_chengjiu"}},
    {{"Ranking.csb", "Ranking_Item.csb"}, {"btn_paihang"}},
    {{"friend.csb", "friend_item.csb"}, {"btn_friends"}},
    {{"friendsMenu.csb"}, {"btn_friends", "item"}},
    {{"friend_add.csb", "friend_recommended.csb"}, {"btn_friends", "tab2"}},
    {{"friend_item_confirm.csb"}, {"btn_friends", "tab3"}},
    {{"msg.csb", "msg_item.csb"}, {"btn_msg"}},
    {{"msg_content.csb"}, {"btn_msg", "msglistItem"}},
    {{"msg_send.csb"}, {"adviseBtn"}},
    {{"package.csb", "package_item.csb"}, {"btn_bag"}},
    {{"daoju_use.csb", "daoju_head.csb"}, {"btn_bag", "bagItem"}},
    {{"daoju_buy_num.csb", "daoju_count.csb"}, {"btn_bag", "bagItem", "btn_sell"}},
    {{"shop.csb", "shop_daoju_item.csb"}, {"btn_shop"}},
    {{"shop_daoju_buy.csb", "shop_daoju_buy_base.csb"}, {"btn_shop", "frame"}},
    {{"shop_daoju_buy_dazhe.csb"}, {"btn_shop", "560,85"}},
    {{"shop_daoju_buy_limit.csb"}, {"btn_shop", "730,85"}},
    {{"shop_wujiang.csb"}, {"jinnangBtn"}},
    {{"NewWJ.csb"}, {"jinnangBtn", "btn_open"}},
    {{"shop_wujiang_random10.csb", "shop_wujiang_place.csb"}, {"jinnangBtn", "btn_open_10"}},
    {{"chongZhi.csb", "chongZhiItem.csb"}, {"adviseBtn_0"}},
    {{"vip.csb", "vipItem.csb", "vipPrize.csb"}, {"adviseBtn_1"}},
    {{"silverExchange.csb"}, {"sivlerAdd"}},

    {{"fuben.csb", "fuben_chapter3.csb", "fuben_road.csb", "fuben_passFlag.csb"}, {"building1"}},
    {{"fuben_starbox.csb"}, {"building1", "starBox"}},
    {{"fuben_chapter2.csb"}, {"building1", "btnPrev"}},
    {{"fuben_chapter1.csb"}, {"building1", "btnPrev", "btnPrev"}},
    {{"fuben_passInfo.csb", "fuben_enemy.csb", "fuben_trophy.csb"}, {"building1", "flag"}},
    {{"tips_daoju.csb"}, {"building1", "flag", "frame"}},
    {{"tips_wj.csb"}, {"building1", "flag", "tongGuan_panel"}},
    {{"fuben_saoDangResult.csb"}, {"building1", "btnPrev", "flag", "saodangSingle"}},
    {{"fight.csb", "fight_item.csb", "buzhen_wjItem.csb", "WuJiangTips.csb"}, kToFight},
    {{"battleResult.csb", "battleResult_team.csb", "battleResult_general.csb"}, kToFight},
    {{"fight_Medicine.csb", "fight_Medicine_item.csb"}, {"building1", "flag", "btnFight", "icon"}},

    {{"wujiang_list.csb", "wujiang_list_item.csb"}, {"building2"}},
    {{"wujiang.csb", "wujiang_shuxing.csb", "wujiang_training.csb"}, {"building2", "wj_item", "tab2"}},
    {{"wujiang_skillupgrade.csb"}, {"building2", "wj_item", "btnUpgrade"}},
    {{"wujiang_xilian.csb"}, {"building2", "wj_item", "btnXiLian"}},
    {{"wujiang_acquire.csb"}, {"building2", "wj_item", "tab3", "tupoIcon"}},
    {{"wujiang_tupo.csb"}, {"building2", "wj_item", "tab3", "icon", "icon", "btnTraining", "btnTupo"}},
    {{"buzhen.csb"}, {"building3"}},
    {{"buzhen_jiefeng.csb"}, {"building3", "btnKeYin", "90,492"}},

    {{"topInfo.csb", "streetControl.csb"}, {"building4"}},
    {{"remoteDice.csb"}, {"building4", "icon"}},
    {{"event_street.csb"}, kOneStep, kToSilver},
    // He may happen to fight for the house, and it must not become his.
    {{"event_rob.csb", "event_topbox.csb", "street_general.csb"}, kOneStep, kToSmallShop, "lose"},
    {{"event_houseInfo_others.csb"}, {"building4", "710,420"}, Start{11, 2, kEast, 0}},
    {{"event_houseInfo_my_local.csb", "event_houseInfo_my_figures.csb"}, kOneStep, kToLargeShop},
    {{"event_houseInfo_my_remote.csb"}, {"building4", "800,320"}, kToLargeShop},
    {{"Grogshop.csb"}, kOneStep, kToTavern},
    {{"Post_msg.csb"}, {"building4", "icon", "face1", "btn_help"}, kToTavern},
    {{"blackMarket.csb", "blackMarket_item.csb"}, kOneStep, kToBlackMarket},
    {{"Confirm.csb"}, {"building4", "icon", "face1", "item1"}, kToBlackMarket},
    {{"yizhan.csb"}, kOneStep, kToPostHouse},
    {{"yizhan_help.csb"}, {"building4", "icon", "face1", "jiangli"}, kToPostHouse},
    {{"yizhanRunning.csb", "yizhanRunningResult.csb"}, {"building4", "icon", "face1", "enter"}, kToPostHouse},
    {{"JiaoChang.csb"}, kOneStep, kToTrainGround, "tournament signup"},
    {{"Post_msg.csb"}, {"building4", "icon", "face1", "guizeBtn"}, kToTrainGround, "tournament signup"},
    {{"JiaoChang_view.csb"}, kOneStep, kToTrainGround, "tournament betting"},
    {{"JiaoChang_GuiZe.csb"}, {"building4", "icon", "face1", "rules"}, kToTrainGround, "tournament betting"},
    {{"JiaoChang_bet.csb"}, {"building4", "icon", "face1", "player1"}, kToTrainGround, "tournament betting"},
    {{"JiaoChang_tiaozhan.csb"}, kOneStep, kToTrainGround, "tournament champion"},
};

// Share 2 takes the rows 2, 8, 14 and so on.
constexpr int kShares = 6;  // that run side by side

struct SpoiltFiles : testing::Test {
    // The folder has to be there before the first damaged file is written, as an ofstream creates
    // files but no folders.
    explicit SpoiltFiles(Lord lord) : game(lord) {
        std::filesystem::create_directory(game.session.stage.folder() + "res");
    }
    ~SpoiltFiles() override { takeMistakes(); }  // of those who look for parts of what is missing

    /// Empties a layout and cuts it in half, and plays each time. A player's updates lie in the same folder.
    void spoil(const char* layout, const std::function<void()>& play) {
        SCOPED_TRACE(layout);
        // Read before the damaged copy exists, so that both rounds cut the same whole text.
        const std::string whole = engine::Files::instance().readText(layout);
        // The cut comes right after the first character from the middle on that isn't a line
        // break. Of "abc\nde\n", 7 long, the middle is the break at 3, so `half` is 5 and "abc\nd"
        // remains. A text without such a character gives npos + 1, which is 0, and both rounds
        // play with an empty file.
        const std::size_t half = whole.find_first_not_of('\n', whole.size() / 2) + 1;  // within a line
        for (const std::size_t size : {std::size_t{0}, half}) {
            const std::string file = game.session.stage.folder() + "res/" + layout;
            // The stream is a temporary, so the file is written and closed before anyone plays.
            std::ofstream(file) << whole.substr(0, size);
            // Otherwise a layout that was loaded earlier could hide the damage.
            engine::dropLayoutCache();
            play();
            std::filesystem::remove(file);
            // Dropped once more, or the damaged layout could live on in the cache and spoil the
            // next place as well.
            engine::dropLayoutCache();
        }
    }
    auto complaints(const std::string& layout) {
        const auto lines = game.session.stage.driver.logLines();
        // The colon keeps names apart that begin alike. Lines of earlier rounds are counted too,
        // so whoever wants those of one round has to compare with a count taken before.
        return std::ranges::count_if(lines, [&](const auto& line) { return line.starts_with(layout + ":"); });
    }
    /// Goes there without each of the layouts, and home again.
    void visit(RestlessPlayer& player, const Place& place) {
        // A row with two layouts is played four times: each of them empty, then cut in half.
        for (const char* layout : place.layouts) {
            spoil(layout, [&] {
                UIModelLayer::clearPrestrainLayer();  // as a log-out does
                // Taken anew in each round, as the limit below is for one round.
                const auto before = complaints(layout);
                game.lead(player, {kVeteran, place.way, place.tile, place.command});
                player.follow({"nobody"});  // looks around for three seconds
                EXPECT_TRUE(player.goHome()) << "he is trapped; " << game.session.stage.driver.describe();
                // No complaint at all is fine here; that there was one at some time is checked
                // after both rounds.
                EXPECT_LE(complaints(layout), before + 1) << "once is enough";
            });
            // Without this a way that has gone stale would pass, having tested nothing.
            EXPECT_GT(complaints(layout), 0) << layout << " wasn't reached";
        }
    }

    WholeGame game;
};

// SpoiltFiles is a testing::Test already, so only the interface for the parameter is added.
struct Spoilt : SpoiltFiles, testing::WithParamInterface<int> {
    Spoilt() : SpoiltFiles(kVeteran) {
        game.session.server.run(kOwnLargeShop);
        // Gives the list of friends an entry, which the way to friendsMenu.csb presses. There has
        // to be at least one rival.
        game.session.server.withRole([](auto& world, auto& role) { role.friends.insert(world.rivals().front()->id); });
    }
};
struct SpoiltMedia : SpoiltFiles {
    SpoiltMedia() : SpoiltFiles(kVeteran) {}
};
struct SpoiltStart : SpoiltFiles {
    SpoiltStart() : SpoiltFiles(kNobody) {}
};
/// The next stage that he wins gives him a level, and every other one opens a feature.
struct SpoiltClimb : SpoiltFiles {
    SpoiltClimb() : SpoiltFiles(kClimber) { game.session.server.run("set exp 699"); }
};

}  // namespace

TEST_P(Spoilt, LayoutCostsAWindowAtMost) {
    RestlessPlayer player(game.session, 0);
    ASSERT_TRUE(player.goHome());
    skipFirstVisits();
    // Steps by the number of shares, so that the runs together visit each row once and none twice.
    for (std::size_t i = GetParam(); i < std::size(kPlaces); i += kShares) visit(player, kPlaces[i]);
}
// The end of the range is left out: the parameters are 0 to 5.
INSTANTIATE_TEST_SUITE_P(Shares, Spoilt, testing::Range(0, kShares));

TEST_F(SpoiltClimb, GoesOnWithoutItsNotices) {
    RestlessPlayer player(game.session, 0);
    ASSERT_TRUE(player.goHome());
    // A place of its own, outside the table: no tile, and the command "win". With three layouts
    // the way is played six times.
    visit(player, {{"playerUpgrade.csb", "sysUnlock.csb", "guideArea.csb"},
                   {"building1", "flag", "btnFight", "btn_right", "btn_right", "btn_OK"},
                   {},
                   "win"});
}

/// Without these nobody comes into the game, until an update mends them.
TEST_F(SpoiltStart, EndsWithTheNextUpdate) {
    // Unlike `visit` this doesn't ask the player to get home while the file is damaged, only that
    // the layout is reached and that the game bears what he does.
    const auto startWithout = [this](const char* layout) {
        spoil(layout, [&] {
            // Lives only inside the round: a new player starts each time, and he is gone before
            // the file is mended.
            RestlessPlayer player(game.session, 1);
            const auto before = complaints(layout);
            // Goes on until the damage is noticed. The limit ends the round if it never is, and
            // the check after both rounds then fails.
            for (int acts = 0; acts < 100 && complaints(layout) == before; ++acts) player.act();
            // The file is still damaged here, so these acts show how the game behaves after its
            // complaint.
            for (int acts = 0; acts < 30; ++acts) player.act();
        });
        EXPECT_GT(complaints(layout), 0) << layout << " wasn't reached";
    };
    for (const char* layout : {"chooseRole.csb", "GuideTalk.csb", "Login.csb", "selectServer.csb",
                               "selectServer_item.csb", "bulletinBoard.csb"}) {
        startWithout(layout);
    }
    game.session.server.run("package 1.1.0 1.1.0.zip");
    startWithout("LoginBar.csb");
    // With the files whole again, a new player has to come in.
    EXPECT_TRUE(RestlessPlayer(game.session, 1).goHome());
    startWithout("main.json");

    RestlessPlayer player(game.session, 1);
    EXPECT_TRUE(player.goHome());
    // Reached from home and not on the way into the game, so the same player goes through both
    // rounds.
    spoil("Setting.csb", [&] { player.follow({"close", "btn_config", "nobody"}); });
    EXPECT_GT(complaints("Setting.csb"), 0);
    EXPECT_TRUE(player.goHome());
}

/// All pictures and sounds at once.
TEST_F(SpoiltMedia, LeaveNothingToSeeAndHear) {
    const std::set<std::string> kinds = {".png", ".jpg", ".plist", ".mp3"};
    const std::string updates = game.session.stage.folder() + "res/";
    for (const std::string& folder : engine::Files::instance().searchPaths()) {
        // With an error code a search path that doesn't exist counts as an empty folder; without
        // it the iterator would throw.
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
            // Opening the stream is enough to create an empty file. Only the name is kept, and
            // folders inside a search path aren't entered.
            if (kinds.contains(entry.path().extension())) std::ofstream(updates + entry.path().filename().string());
        }
    }
    {
        // The braces end this player before the files are mended, so the one below starts afresh.
        RestlessPlayer player(game.session, 2);
        for (const Place& place : kPlaces) {
            // Nothing is expected in this loop itself: the game has to get through each way with
            // all media empty.
            game.lead(player, {kVeteran, place.way, place.tile, place.command});
            for (int acts = 0; acts < 3; ++acts) player.act();
        }
    }
    std::filesystem::remove_all(updates);
    EXPECT_TRUE(RestlessPlayer(game.session, 2).goHome());
}
