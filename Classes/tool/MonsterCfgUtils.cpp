/*
 * Parses dungeon stages with their enemies on construction and answers lookups by chapter, stage
 * code and cell. Each row passes through readStage, which reads its child rows with readGeneral,
 * and initConfigFile then files it under its chapter. Lookups by stage code share generalsOf,
 * whose empty list for an unknown code spares its callers a null check.
 */
#include "tool/MonsterCfgUtils.h"

#include "engine/base/Log.h"

namespace {

// The cell number is taken over as it stands; getBarrialGeneralPosition checks its range before
// using it as an index.
MonsterItemCfgInfo readGeneral(XmlRow row) {
    return {.name = row.text("name"),
            .fskillcode = row.number("fskillcode"),
            .agility = row.number("agility"),
            .attack = row.number("attack"),
            .blood = row.number("blood"),
            .crit = row.number("crit"),
            .defense = row.number("defense"),
            .dodge = row.number("dodge"),
            .generalsCode = row.number("generalsCode"),
            .health = row.number("health"),
            .level = row.number("level"),
            .hierarchy = row.number("hierarchy"),
            .postion = row.number("postion"),
            .power = row.number("power"),
            .speed = row.number("speed"),
            .sSkillCode = row.number("sSkillCode")};
}

MonsterCfgInfo readStage(XmlRow row) {
    // The code is split by its decimal digits: 110203 gives chapter 110203 / 10000 = 11, point
    // 1102 % 100 = 2 and section 3.
    const int code = row.number("code");
    MonsterCfgInfo stage{.name = row.text("name"),
                         .desc = row.text("desc"),
                         .code = code,
                         .chapter = code / 10000,
                         .point = code / 100 % 100,
                         .section = code % 100,
                         .attackMax = row.number("attackMax"),
                         .gameroleExp = row.number("gameroleExp"),
                         .needMilitary = row.number("needMilitary"),
                         .rewardCode = row.number("rewardCode"),
                         .vCurrency = row.number("vCurrency"),
                         .resetCost = row.number("resetCost"),
                         .targetTitles = {row.text("targetTitle1"), row.text("targetTitle2"), row.text("targetTitle3")},
                         .oneTarget = row.text("oneTarget"),
                         .twoTarget = row.text("twoTarget"),
                         .threeTarget = row.text("threeTarget")};
    for (XmlRow general : row) stage.generals.push_back(readGeneral(general));
    return stage;
}

}  // namespace

MonsterCfgUtils* MonsterCfgUtils::shareInstance() { return shared<MonsterCfgUtils>(); }

void MonsterCfgUtils::initConfigFile() {
    // No stage code of six digits yields chapter -1, so the first row always counts as the start
    // of a chapter.
    int chapter = -1;
    bool takes = true;
    readRows("monsterCfg.xml", [&](XmlRow row) {
        MonsterCfgInfo stage = readStage(row);
        if (stage.chapter != chapter) {
            chapter = stage.chapter;
            // Decided once for each run of equal chapters. With rows of chapters 11, 11, 12, 11,
            // the last finds 11 already in the map and is dropped, as is the rest of its run.
            takes = !chapters_.contains(chapter);  // a chapter's stages stand together; stragglers don't count
        }
        if (takes) chapters_[chapter].push_back(std::move(stage));
    });
}

const std::vector<MonsterCfgInfo>* MonsterCfgUtils::getMonstersByChapter(int chapter) {
    // A value above 10000 is taken for a stage code, so 110203 and 11 lead to the same list. The
    // operator adds an empty list for an unknown chapter, which is why the method isn't const.
    // Later insertions into a std::map leave the returned pointer valid.
    return &chapters_[chapter > 10000 ? chapter / 10000 : chapter];
}

// Searches the stages of all chapters, as the map is keyed by chapter and not by stage.
const std::vector<MonsterItemCfgInfo>& MonsterCfgUtils::generalsOf(std::uint64_t sectionCode) const {
    // Static, so that the returned reference outlives the call.
    static const std::vector<MonsterItemCfgInfo> kNobody;
    for (const auto& [chapter, stages] : chapters_) {
        for (const MonsterCfgInfo& stage : stages) {
            if (static_cast<std::uint64_t>(stage.code) == sectionCode) return stage.generals;
        }
    }
    return kNobody;
}

MonsterItemCfgInfo MonsterCfgUtils::getMonstersItem(int sectionCode, int position) const {
    const auto* general = findRow(generalsOf(sectionCode), &MonsterItemCfgInfo::postion, position);
    return general ? *general : MonsterItemCfgInfo();
}

void MonsterCfgUtils::getBarrialGeneralPosition(std::uint64_t sectionCode,
                                                std::vector<LOAD_GENERALS::DOWN_DATA>& generals) const {
    // Records already in the vector stay untouched. If it holds 9, the new ones take indexes 9 to
    // 17, and an enemy in cell 5 goes to 9 + 5 - 1 = 13.
    const std::size_t first = generals.size();
    generals.resize(first + 9);
    for (const MonsterItemCfgInfo& general : generalsOf(sectionCode)) {
        // A cell outside 1 to 9 would write over earlier records or past the end, so that enemy is
        // logged and left out.
        if (general.postion < 1 || general.postion > 9) {
            engine::log("stage %llu: no cell %d", static_cast<unsigned long long>(sectionCode), general.postion);
            continue;
        }
        // If two enemies name the same cell, the later one replaces the earlier.
        generals[first + general.postion - 1] = {.generalCode = general.generalsCode,
                                                 .level = general.level,
                                                 .hierarchy = general.hierarchy,
                                                 .assistSkillCode = general.sSkillCode};
    }
}
