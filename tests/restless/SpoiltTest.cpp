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

/// The layouts that show up on a way from the hub.
struct Place {
    std::vector<const char*> layouts;
    std::vector<std::string> way;
    std::optional<Start> tile = {};
    std::string command = {};
};

const std::vector<std::string> kToFight = {"building1", "flag", "btnFight"};

const Place kPlaces[] = {
    {{"playerInfo.csb"}, {"avatar"}},
    {{"addCode.csb"}, {"avatar", "Button_8"}},
    {{"newbeeGift.csb"}, {"giftBtn"}},
    {{"achievement.csb", "achievement_item.csb"}, {"btn_chengjiu"}},
    {{"Ranking.csb", "Ranking_Item.csb"}, {"btn_paihang"}},
    {{"friend.csb"}, {"btn_friends"}},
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
    {{"shop_wujiang.csb"}, {"jinnangBtn"}},
    {{"NewWJ.csb"}, {"jinnangBtn", "btn_open"}},
    {{"shop_wujiang_random10.csb", "shop_wujiang_place.csb"}, {"jinnangBtn", "btn_open_10"}},
    {{"chongZhi.csb", "chongZhiItem.csb"}, {"adviseBtn_0"}},
    {{"vip.csb", "vipItem.csb", "vipPrize.csb"}, {"adviseBtn_1"}},
    {{"silverExchange.csb"}, {"sivlerAdd"}},

    {{"fuben.csb", "fuben_chapter3.csb", "fuben_road.csb", "fuben_passFlag.csb"}, {"building1"}},
    {{"fuben_starbox.csb"}, {"building1", "starBox"}},
    {{"fuben_passInfo.csb", "fuben_enemy.csb", "fuben_trophy.csb"}, {"building1", "flag"}},
    {{"fight.csb", "fight_item.csb", "buzhen_wjItem.csb", "WuJiangTips.csb"}, kToFight},
    {{"battleResult.csb", "battleResult_team.csb"}, kToFight},

    {{"wujiang_list.csb", "wujiang_list_item.csb"}, {"building2"}},
    {{"wujiang.csb", "wujiang_shuxing.csb", "wujiang_training.csb"}, {"building2", "wj_item", "tab2"}},
    {{"wujiang_skillupgrade.csb"}, {"building2", "wj_item", "btnUpgrade"}},
    {{"buzhen.csb"}, {"building3"}},

    {{"topInfo.csb", "streetControl.csb"}, {"building4"}},
    {{"remoteDice.csb"}, {"building4", "icon"}},
    {{"event_rob.csb", "event_topbox.csb", "street_general.csb"}, kOneStep, kToLargeShop},
    {{"Grogshop.csb"}, kOneStep, kToTavern},
    {{"blackMarket.csb", "blackMarket_item.csb"}, kOneStep, kToBlackMarket},
    {{"yizhan.csb"}, kOneStep, kToPostHouse},
    {{"JiaoChang.csb"}, kOneStep, kToTrainGround, "tournament signup"},
    {{"JiaoChang_view.csb"}, kOneStep, kToTrainGround, "tournament betting"},
    {{"JiaoChang_tiaozhan.csb"}, kOneStep, kToTrainGround, "tournament champion"},
};

constexpr int kShares = 6;  // that run side by side

struct SpoiltFiles : testing::Test {
    explicit SpoiltFiles(Lord lord) : game(lord) {
        std::filesystem::create_directory(game.session.stage.folder() + "res");
    }
    ~SpoiltFiles() override { takeMistakes(); }  // of those who look for parts of what is missing

    /// Empties a layout and cuts it in half, and plays each time. A player's updates lie in the same folder.
    void spoil(const char* layout, const std::function<void()>& play) {
        SCOPED_TRACE(layout);
        const std::string whole = engine::Files::instance().readText(layout);
        for (const std::size_t size : {std::size_t{0}, whole.size() / 2}) {
            const std::string file = game.session.stage.folder() + "res/" + layout;
            std::ofstream(file) << whole.substr(0, size);
            engine::dropLayoutCache();
            play();
            std::filesystem::remove(file);
            engine::dropLayoutCache();
        }
    }
    auto complaints(const std::string& layout) {
        const auto lines = game.session.stage.driver.logLines();
        return std::ranges::count_if(lines, [&](const auto& line) { return line.starts_with(layout + ":"); });
    }

    WholeGame game;
};

struct Spoilt : SpoiltFiles, testing::WithParamInterface<int> {
    Spoilt() : SpoiltFiles(kVeteran) {}
};
struct SpoiltMedia : SpoiltFiles {
    SpoiltMedia() : SpoiltFiles(kVeteran) {}
};
struct SpoiltStart : SpoiltFiles {
    SpoiltStart() : SpoiltFiles(kNobody) {}
};

}  // namespace

TEST_P(Spoilt, LayoutCostsAWindowAtMost) {
    RestlessPlayer player(game.session, 0);
    ASSERT_TRUE(player.goHome());
    for (std::size_t i = GetParam(); i < std::size(kPlaces); i += kShares) {
        const Place& place = kPlaces[i];
        for (const char* layout : place.layouts) {
            spoil(layout, [&] {
                UIModelLayer::clearPrestrainLayer();  // as a log-out does
                const auto before = complaints(layout);
                game.lead(player, {kVeteran, place.way, place.tile, place.command});
                player.follow({"nobody"});  // looks around for three seconds
                EXPECT_TRUE(player.goHome()) << "he is trapped; " << game.session.stage.driver.describe();
                EXPECT_LE(complaints(layout), before + 1) << "once is enough";
            });
            EXPECT_GT(complaints(layout), 0) << layout << " wasn't reached";
        }
    }
}
INSTANTIATE_TEST_SUITE_P(Shares, Spoilt, testing::Range(0, kShares));

/// Without these nobody comes into the game, until an update mends them.
TEST_F(SpoiltStart, EndsWithTheNextUpdate) {
    for (const char* layout : {"chooseRole.csb", "Login.csb", "selectServer.csb", "bulletinBoard.csb", "guideArea.csb",
                               "GuideTalk.csb", "main.json", "Setting.csb"}) {
        spoil(layout, [&] {
            RestlessPlayer player(game.session, 1);
            for (int acts = 0; acts < 30; ++acts) player.act();
        });
    }
    EXPECT_TRUE(RestlessPlayer(game.session, 1).goHome());
}

/// All pictures and sounds at once.
TEST_F(SpoiltMedia, LeaveNothingToSeeAndHear) {
    const std::set<std::string> kinds = {".png", ".jpg", ".plist", ".mp3"};
    const std::string updates = game.session.stage.folder() + "res/";
    for (const std::string& folder : engine::Files::instance().searchPaths()) {
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
            if (kinds.contains(entry.path().extension())) std::ofstream(updates + entry.path().filename().string());
        }
    }
    {
        RestlessPlayer player(game.session, 2);
        for (const Place& place : kPlaces) {
            game.lead(player, {kVeteran, place.way, place.tile, place.command});
            for (int acts = 0; acts < 3; ++acts) player.act();
        }
    }
    std::filesystem::remove_all(updates);
    EXPECT_TRUE(RestlessPlayer(game.session, 2).goHome());
}
