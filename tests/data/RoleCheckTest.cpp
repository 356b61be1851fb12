/*
 * Sends RoleNetDataCheck a packed role reply whose values differ from the local role's and
 * compares the toasts, which the definition of showMsg given here collects in a vector.
 */
#include <gtest/gtest.h>

#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "data/RoleNetDataCheck.h"
#include "support/Stage.h"

using Texts = std::vector<std::string>;

static Texts toasts;

/// Hears the toasts of this program.
void GlobalFunction::showMsg(const std::string& text, engine::Node*, float, int, int) { toasts.push_back(text); }

TEST(RoleNetDataCheck, NamesWhatDiffersFromTheServer) {
    Stage stage;
    DataService::getInstance()->getGameRole()->setGold(90);
    MemWR body;
    LOAD_GAME_ROLE::DOWN_DATA{.gold = 100, .exp = 3'000'000'000}.write(body);
    FullMessage reply{.status = 1000, .body = {body.getMemData(), body.getMemData() + body.getWriteLength()}};
    RoleNetDataCheck::getInstance()->checkRoleData(nullptr, reply);
    EXPECT_EQ(toasts,
              (Texts{"\"经验\"不一致！！ 服务器 3000000000, 本地 0", "\"元宝\"不一致！！ 服务器 100, 本地 90"}));
    EXPECT_TRUE(stage.wasLogged("两者相差了 -10 "));

    toasts.clear();
    // Gold still differs, so the empty list shows that a reply one byte short is dropped whole.
    reply.body.pop_back();
    RoleNetDataCheck::getInstance()->checkRoleData(nullptr, reply);
    EXPECT_EQ(toasts, Texts{});
}
