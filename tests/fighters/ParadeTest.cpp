// The staged reports, watched in the battle scene: every general and skill with a handler of its own is seen at work.

#include <gtest/gtest.h>

#include <algorithm>

#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarScene.h"
#include "support/Session.h"

namespace {

using Sign = std::function<bool()>;

/// What is worth a picture: it comes that many frames after its signs have shown, one after the other.
struct Moment {
    // Becomes the name of the picture, after "skill_", and tells in a failure which moment was
    // missed.
    std::string name;
    // A sign is looked at only once the one before it has shown. Earlier signs may be over by
    // then; they aren't asked again.
    std::vector<Sign> signs;
    int frames = 4;
};

// The depths at which the handlers put their effects on the field; they have to change together
// with the handlers, or shows() waits in vain.
enum Depth { kFlash = 5, kFormation = 8, kStrike = 50, kDarkness = 80, kProjectile = 88, kStorm = 98, kOverAll = 100 };

struct Parade : testing::Test {
    // The battle is taken from the scene's first child, and the wait for the banner makes sure
    // that the playback is under way before the first sign is asked for.
    void open(std::uint64_t report) {
        session.login();
        const auto scene = WarScene::scene(WAR_TYPE_REPLAY, report);
        battle = dynamic_cast<WarScene*>(scene->children().begin()->get());
        engine::Director::instance().push(scene);
        stage.waitFor("banner");
    }
    void see(const Moment& moment) {
        for (const Sign& sign : moment.signs) {
            int frames = 0;
            // Waits at most 2400 frames, 40 s at 60 frames a second. A sign that already holds
            // costs no frame, so two signs can be met in the same one.
            for (; !sign() && frames < 40 * 60; ++frames) stage.frames(1);
            ASSERT_TRUE(sign()) << moment.name << ", sign " << &sign - moment.signs.data();
        }
        stage.frames(moment.frames);
        stage.shot("skill_" + moment.name);
        // A sound counts for one moment only. "ben_xi" and "ba_zhen" are each waited for twice in
        // the parade of skills, and the second wait would otherwise end at once on the first
        // sound.
        stage.sounds.clear();
    }
    void watch(std::uint64_t report, const std::vector<Moment>& moments) {
        open(report);
        // An ASSERT inside see() leaves only see(); this wrapper ends the whole watch, rather than
        // waiting out the limit for every moment that follows.
        for (const Moment& moment : moments) ASSERT_NO_FATAL_FAILURE(see(moment));
        // The report has to play to its end as well, after the last picture was taken.
        ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kExitWar); }));
    }

    // Looked up afresh each time a sign is asked, not when the list of moments is written, since
    // the battle isn't open yet at that point. The signs use the result unchecked, so the slot
    // must be occupied.
    GeneralWarSprite* at(int slot) const { return battle->GetChildeByPosition(slot); }
    Sign heard(const std::string& sound) {
        // The sound is captured by value, because the sign outlives the argument it was made from.
        return [=, this] { return stage.wasPlayed("jn_" + sound + ".mp3"); };
    }
    // Leads to names such as "jn_tc_dian_wei.mp3".
    Sign announced(const std::string& general) { return heard("tc_" + general); }
    Sign acts(int slot) {
        return [=, this] { return at(slot)->actionBody->isShown(); };
    }
    Sign struck(int slot) {
        return [=, this] { return at(slot)->passiveLayer->isShown(); };
    }
    // Measured from his own place, so the same height serves for every row of the field.
    Sign aloft(int slot, float height) {
        return [=, this] { return at(slot)->position().y > at(slot)->homePoint().y + height; };
    }
    Sign glows(int slot, int buff, float scale) {
        return [=, this] {
            return std::ranges::any_of(at(slot)->keepBuffs, [=](const KEEP_BUFF& kept) {
                // The buff must have a picture and at least the given size, so a weak glow can be
                // passed over until it has grown, as with 0.4 for "kuang_bao".
                return kept.buffCode == buff && kept.animSprite->frame() && kept.animSprite->scaleX() >= scale;
            });
        };
    }
    /// A picture or a colour shows on the field at that depth.
    Sign shows(Depth z) {
        return [=, this] {
            for (engine::Node* node : battle->children()) {
                const auto* sprite = dynamic_cast<engine::Sprite*>(node);
                // A sprite without a frame is on the field but shows nothing, so it doesn't count.
                // Nodes that are neither sprite nor colour layer don't count either.
                const bool drawn = sprite ? !!sprite->frame() : !!dynamic_cast<engine::ColorLayer*>(node);
                if (node->z() == z && node->isShown() && node->opacity() > 0 && drawn) return true;
            }
            return false;
        };
    }

    // Declared first because stage refers into it; battle comes last and is therefore let go
    // before the session ends.
    Session session{engine::Window::Mode::OffScreen};
    Stage& stage = session.stage;
    engine::Ref<WarScene> battle;
};

TEST_F(Parade, OfGenerals) {
    // The moments stand in the order in which the report brings them. One listed too early uses up
    // the battle while it waits, and those after it are missed. The number at the end picks the
    // frame: 0 catches "zhu_rong_hop" in mid-air, 34 lets a cast unfold.
    watch(loopback::World::kGeneralsOnParade,
          {
              {"lv_meng", {heard("bai_yi")}, 15},
              {"dian_wei", {announced("dian_wei"), shows(kProjectile)}, 5},
              {"zhou_yu_cast", {announced("zhou_yu"), acts(6)}, 34},
              {"zhou_yu", {heard("huo_yan"), shows(kProjectile)}, 5},
              {"zuo_ci", {[&] { return at(8)->throwSprite && at(8)->throwSprite->isShown(); }}, 2},
              {"zuo_ci_cast", {announced("zuo_ci"), acts(8)}, 34},
              {"ling_fu", {struck(10)}, 10},
              {"gao_shun", {[&] { return !at(9)->buffLayer->buffs().empty(); }, struck(9)}},
              {"zhu_rong_hop", {aloft(13, 40)}, 0},
              {"zhu_rong_throw", {announced("zhu_rong"), acts(13)}, 30},
              {"zhu_rong", {shows(kProjectile)}, 2},
              {"ku_rou", {glows(5, 21, 1)}},
              {"huang_gai", {announced("huang_gai"), aloft(5, 150)}, 10},
              {"hua_xiong_heng_sao", {announced("hua_xiong"), shows(kOverAll)}, 12},
              {"cao_ren_ju_dun", {announced("cao_ren"), struck(2)}},
              {"zhang_jiao_cast", {announced("zhang_jiao"), acts(17)}, 34},
              {"zhang_jiao", {struck(0)}, 10},
              {"zhou_tai_shou_hu", {heard("shou_hu"), struck(11)}},
          });
}

TEST_F(Parade, OfSkills) {
    // Where a skill has several phases, the signs lead up to the right one: "ba_zhen_attack" waits
    // for the sound, then for the formation, then for the strike upon it.
    watch(loopback::World::kSkillsOnParade,
          {
              {"jian_dun", {heard("shou_hu"), struck(11)}},
              {"wu_sheng", {shows(kDarkness), heard("wu_sheng"), struck(9)}},
              {"kuang_bao", {heard("hu_xiao"), glows(9, 13, 0.4f)}, 30},
              {"wu_shuang", {[&] { return at(1)->scaleX() == 2; }, struck(10)}, 8},
              {"ben_xi", {heard("ben_xi"), shows(kFlash)}, 5},
              {"xian_ji", {announced("yan_liang"), heard("ben_xi"), shows(kFlash)}, 5},
              {"fu_chou_glow", {glows(5, 27, 0.7f)}},
              {"e_zhan", {glows(3, 17, 1), struck(11)}, 8},
              {"du_gu", {heard("du_gu"), struck(5)}, 8},
              {"fu_chou", {announced("xia_hou_dun"), struck(12)}, 8},
              {"shen_qiang", {heard("long_dan"), struck(10)}, 8},
              {"gui_cai", {shows(kOverAll), struck(6)}},
              {"luo_shen_cast", {heard("luo_shen")}, 34},
              {"luo_shen", {struck(1)}, 10},
              {"yao_shu_cast", {acts(13)}, 34},
              {"yao_shu", {shows(kStorm)}, 22},
              {"qing_cheng_cast", {heard("qing_cheng")}, 34},
              {"qing_cheng", {struck(0)}, 10},
              {"shan_yan", {announced("xun_yu"), struck(12)}, 10},
              {"ba_zhen_blow", {heard("xuan_feng"), shows(kStrike)}, 12},
              {"ba_zhen_attack", {heard("ba_zhen"), shows(kFormation), shows(kStrike)}, 14},
              {"han_lu", {announced("xiao_qiao"), shows(kStorm), struck(10)}, 10},
              {"ba_zhen_defence", {heard("ba_zhen"), shows(kFormation), shows(kStrike)}, 14},
          });
}

TEST_F(Parade, OfStepsWithoutABlow) {
    // Neither moment waits for a struck fighter, as these steps hit nobody; a sound or a glow has
    // to serve as the sign.
    watch(loopback::World::kShowcase,
          {{"shen_fu", {heard("dian_ji")}, 12}, {"yi_ji", {announced("guo_jia"), glows(0, 1, 1)}, 10}});
}

}  // namespace
