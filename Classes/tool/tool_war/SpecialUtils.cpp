/*
 * Turns rows of XML tables into lists of picture names, and those into frame animations when a
 * battle asks for one. The constructor's init() fills the maps for buffs, skills and tips; a
 * finder looks its code up there and passes the names to animate(). Names are resolved in the
 * frame cache at each call, so a sheet must be loaded before its animation is asked for, not
 * before the tables are read. The effects around an attacker have a table and a loader of their
 * own.
 */
#include "tool/tool_war/SpecialUtils.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/node/Sprite.h"

namespace {

constexpr float kFrameSeconds = 0.08f;
constexpr float kEffectFrameSeconds = 0.0064f;

using Names = std::vector<std::string>;

/// "STEM + part + number.png" for each number.
Names pictures(const std::string& stem, const char* part, int first, int last) {
    // A last below first gives no names, so a count of 0 in a table is harmless. Numbers aren't
    // padded: "a", "_gj_", 1 and 2 give a_gj_1.png and a_gj_2.png.
    Names names;
    for (int i = first; i <= last; ++i) names.push_back(strFormat("%s%s%d.png", stem.c_str(), part, i));
    return names;
}

engine::Ref<engine::Action> animate(const Names& names, float secondsPerFrame) {
    engine::Animation animation;
    for (const std::string& name : names) {
        // A missing picture shortens the animation instead of leaving a gap: 3 of 5 found at 0.08
        // s each last 0.24 s.
        if (const auto frame = engine::FrameCache::instance().frame(name)) {
            animation.frames.push_back({frame, secondsPerFrame});
        }
    }
    return engine::act::animate(animation);
}

// The result is a factor on the time of a frame, not a number of seconds: 2 shows each picture for
// 0.16 s.
float atBattleSpeed(float time) { return time == 0 ? GlobalFunction::getCurFightingUnitTime() : time; }

engine::Ref<engine::Action> effect(const Names& names, int from, int& begin) {
    // Leaves before begin is written, so on null the caller's variable keeps its old value.
    if (names.empty()) return nullptr;
    begin = from;
    return animate(names, kEffectFrameSeconds * GlobalFunction::getCurFightingUnitTime());
}

}  // namespace

SpecialUtils* SpecialUtils::getNewInstance() { return shared<SpecialUtils>(); }

void SpecialUtils::init() {
    // Without one table those behind it aren't read either.
    readRows("keep_buff_config.xml",
             [this](XmlRow row) {
                 // For a repeated code emplace() keeps the first row.
                 keepBuffs_.emplace(row.text("code"), KEEP_BUFF_INFO{row.number("num"), row.text("res")});
             }) &&
        readRows("war_skill_config.xml",
                 [this](XmlRow row) {
                     const std::string code = row.text("code");
                     // Unlike this list, the two maps below take a repeated code only once, with
                     // its first row. Both share the res of the row and differ in the count.
                     skillNames_.push_back(code);
                     skillAttacks_.emplace(code, KEEP_BUFF_INFO{row.number("gong_ji"), row.text("res")});
                     skillHits_.emplace(code, KEEP_BUFF_INFO{row.number("sou_ji"), row.text("res")});
                 }) &&
        readRows("buff_tips_config.xml", [this](XmlRow row) {
            BUFF_TIP_INFO info{.isDebuff = row.text("type") == "JIAN_YI"};
            for (XmlRow tip : row) info.tips.push_back(tip.text());
            buffTips_.emplace(row.text("code"), std::move(info));
        });
}

void SpecialUtils::InitSkillAtkTeXiaoInfo() {
    readRows("skill_atk_te_xiao_config.xml", [this](XmlRow row) {
        const std::string stem = row.text("res");
        // These names are spelled out at loading, while those of skills are built at each find. A
        // second call changes nothing for codes already known.
        attackEffects_.emplace(
            row.text("code"),
            SKILL_ATTACK_TE_XIAO_INFO{.shangFrames = pictures(stem, "_shang_gj_", 1, row.number("shang_num")),
                                      .shangBegin = row.number("shang_begin"),
                                      .xiaFrames = pictures(stem, "_xia_gj_", 1, row.number("xia_num")),
                                      .xiaBegin = row.number("xia_begin")});
    });
}

engine::Ref<engine::Action> SpecialUtils::findKeepBuffAnimation(const std::string& code, float time) const {
    const KEEP_BUFF_INFO* buff = findKey(keepBuffs_, code);
    // An unknown code goes the same way as a count of 0, so the caller gets an action without
    // frames and not null.
    const Names names = buff ? pictures("keep_buff_" + buff->res, "_", 1, buff->num) : Names{};
    return animate(names, kFrameSeconds * (time == 0 ? 1 : time));
}

engine::Ref<engine::Action> SpecialUtils::findSkillGJAnimation(const std::string& code, float time, int first) const {
    const KEEP_BUFF_INFO* skill = findKey(skillAttacks_, code);
    // With 8 pictures and a first of 5, numbers 5 to 8 are shown. A first beyond the count gives
    // an empty animation, not null.
    return skill ? animate(pictures(skill->res, "_gj_", first, skill->num), kFrameSeconds * atBattleSpeed(time))
                 : nullptr;
}

engine::Ref<engine::Action> SpecialUtils::findSkillSJAnimation(const std::string& code, float time) const {
    const KEEP_BUFF_INFO* skill = findKey(skillHits_, code);
    return skill ? animate(pictures(skill->res, "_sj_", 1, skill->num), kFrameSeconds * atBattleSpeed(time)) : nullptr;
}

bool SpecialUtils::FindBuffTips(const std::string& code, BUFF_TIP_INFO& out) const {
    const BUFF_TIP_INFO* info = findKey(buffTips_, code);
    // For an unknown code out stays as it was, so only the returned value tells whether it was
    // filled.
    if (info) out = *info;
    return info;
}

engine::Ref<engine::Action> SpecialUtils::FindSkillShangAtkTeXiao(const std::string& code, int& begin) const {
    const SKILL_ATTACK_TE_XIAO_INFO* info = findKey(attackEffects_, code);
    return info ? effect(info->shangFrames, info->shangBegin, begin) : nullptr;
}

engine::Ref<engine::Action> SpecialUtils::FindSkillXiaAtkTeXiao(const std::string& code, int& begin) const {
    const SKILL_ATTACK_TE_XIAO_INFO* info = findKey(attackEffects_, code);
    return info ? effect(info->xiaFrames, info->xiaBegin, begin) : nullptr;
}
