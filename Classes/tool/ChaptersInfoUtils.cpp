/*
 * Builds the dungeon by joining the chapter rows with the stage and reward tables, then lays the
 * player's records over it in setSerInfo. Until that runs, the stars are an estimate from the
 * role's chapter_opened. Stage codes are split into positions in the nested vectors, and
 * getSectionInfo checks each position before it is used. The stage it returns lives in chapters_,
 * so a change made through it shows in later look-ups.
 */
#include "tool/ChaptersInfoUtils.h"

#include "engine/base/Log.h"
#include "game/GameService.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/ReWardCfgUtils.h"

namespace {

constexpr int kFirstChapter = 11;
constexpr int kFirstStage = 110101;

/// The element at the index, or null.
template <class List>
auto at(List& list, int index) -> decltype(list.data()) {
    // The size is cast to int so that a negative index compares as negative and gives null.
    return index >= 0 && index < static_cast<int>(list.size()) ? &list[index] : nullptr;
}

SectionsInfo makeSection(const MonsterCfgInfo& stage, int chapterOpened) {
    // First guess at the stars: with chapterOpened 3, sections 1 to 3 of chapter 11 start with
    // three stars and all other stages with none.
    const bool passed = stage.chapter == kFirstChapter && chapterOpened > 0 && stage.section <= chapterOpened;
    SectionsInfo section{.code = stage.code,
                         .name = stage.name,
                         .description = stage.desc,
                         .attackMax = stage.attackMax,
                         .needMilitary = stage.needMilitary,
                         .attacksLeft = stage.attackMax,
                         .stars = passed ? 3 : 0};
    ReWardCfgUtils::shareInstance()->getRewardByCfg(stage.rewardCode, section.rewards);
    for (const MonsterItemCfgInfo& general : stage.generals) {
        section.enemies.push_back(
            {.skillCode = general.fskillcode, .position = general.postion, .level = general.level});
    }
    return section;
}

}  // namespace

ChaptersInfoUtils* ChaptersInfoUtils::shareInstance() { return shared<ChaptersInfoUtils>(); }

void ChaptersInfoUtils::initConfigFile() {
    const int opened = GameService::getInstance()->getGameRole()->chapter_opened;
    readRows("chaptersInfo.xml", [this, opened](XmlRow row) {
        // The number comes from the row's position, 11 for the first and 12 for the second, so
        // rows must stay in chapter order. The row's own chaNO serves only as the title.
        const int number = kFirstChapter + static_cast<int>(chapters_.size());
        PointInfo point;
        for (const MonsterCfgInfo& stage : *MonsterCfgUtils::shareInstance()->getMonstersByChapter(number)) {
            // Each stage overwrites the name, so the point ends up with that of its last stage.
            point.name = stage.name;
            point.sections.push_back(makeSection(stage, opened));
        }
        // Every chapter gets exactly one point, so 0 is the only point index that finds a stage.
        chapters_.push_back({.chaNO = number, .title = row.text("chaNO"), .points = {std::move(point)}});
    });
}

void ChaptersInfoUtils::setSerInfo() {
    const auto& progress = GameService::getInstance()->getBarrialList();
    for (ChaptersInfo& chapter : chapters_) {
        for (PointInfo& point : chapter.points) {
            for (SectionsInfo& section : point.sections) {
                // Reset first, so that a stage without a record loses the estimated stars and has
                // all its attacks. If several records share a code, the last one counts.
                section.stars = 0;
                section.attacksLeft = section.attackMax;
                for (const BarriaModule* record : progress) {
                    if (record->code != section.code) continue;
                    section.stars = static_cast<std::uint8_t>(record->stars);
                    section.attacksLeft = record->attackCount;
                }
            }
        }
    }
}

bool ChaptersInfoUtils::changeSecToIndex(int code, int& chapter, int& point, int& section) {
    // On failure the three outputs are left untouched.
    if (code < kFirstStage) {
        engine::log("副本编码错误,小于110101: %d", code);
        return false;
    }
    // 120305 gives chapter 1, point 2 and section 4. A pair of digits that is 00 gives -1, so
    // callers must check the range before they index.
    chapter = code / 10000 - kFirstChapter;
    point = code / 100 % 100 - 1;
    section = code % 100 - 1;
    return true;
}

int ChaptersInfoUtils::changeIndexToSec(int chapter, int section, int point) {
    // The point is used as it stands while the section gets 1 added: chapter 1, section 4, point 3
    // gives 120305. A point taken from changeSecToIndex needs 1 added before it is passed here.
    return (chapter + kFirstChapter) * 10000 + point * 100 + section + 1;
}

SectionsInfo* ChaptersInfoUtils::getSectionInfo(int code) {
    int chapterIndex, pointIndex, sectionIndex;
    if (!changeSecToIndex(code, chapterIndex, pointIndex, sectionIndex)) return nullptr;
    ChaptersInfo* chapter = at(chapters_, chapterIndex);
    PointInfo* point = chapter ? at(chapter->points, pointIndex) : nullptr;
    return point ? at(point->sections, sectionIndex) : nullptr;
}

bool ChaptersInfoUtils::getSectionInfo(int code, int& stars, std::string& name) {
    const SectionsInfo* section = getSectionInfo(code);
    if (!section) return false;
    stars = section->stars;
    name = section->name;
    return true;
}

int ChaptersInfoUtils::getStar(int code) {
    const SectionsInfo* section = getSectionInfo(code);
    // 0 stands both for an unknown code and for a stage without stars, so isPass is false for
    // either.
    return section ? section->stars : 0;
}

bool ChaptersInfoUtils::isPass(int code) { return getStar(code) > 0; }

int ChaptersInfoUtils::getSpecJunling(int code) {
    const SectionsInfo* section = getSectionInfo(code);
    return section ? section->needMilitary : 0;
}

const MonsterCfgInfo* ChaptersInfoUtils::getMonsterBySection(const SectionsInfo* section) {
    int chapter, point, index;
    if (!changeSecToIndex(section->code, chapter, point, index)) {
        engine::log("not find MonsterCfgInfo by section.No %d", section->code);
        return nullptr;
    }
    const auto& stages = *MonsterCfgUtils::shareInstance()->getMonstersByChapter(section->code);
    // Stages are listed without points, so only the single point of a chapter can match.
    return point == 0 ? at(stages, index) : nullptr;
}

void ChaptersInfoUtils::getBarrialGeneralPosition(int code, std::vector<int>& skills) {
    // The nine cells are cleared before the look-up, so an unknown code leaves an empty board and
    // not the caller's old values.
    skills.assign(9, 0);
    const SectionsInfo* section = getSectionInfo(code);
    if (!section) return;
    for (const WujiangPosition& enemy : section->enemies) {
        // Positions count from 1, so position 5 fills cell 4. One outside 1 to 9 is skipped, and a
        // later enemy in the same cell replaces the earlier one.
        if (int* cell = at(skills, enemy.position - 1)) *cell = enemy.skillCode;
    }
}
