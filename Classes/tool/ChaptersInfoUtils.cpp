#include "tool/ChaptersInfoUtils.h"

#include "game/NotBuilt.h"

ChaptersInfoUtils* ChaptersInfoUtils::shareInstance() {
    static ChaptersInfoUtils instance;
    return &instance;
}

void ChaptersInfoUtils::initConfigFile() {}

void ChaptersInfoUtils::setSerInfo() { notBuilt("setSerInfo"); }
bool ChaptersInfoUtils::changeSecToIndex(int, int&, int&, int&) {
    notBuilt("changeSecToIndex");
    return false;
}
int ChaptersInfoUtils::changeIndexToSec(int chapter, int section, int point) {
    return (chapter + 11) * 10000 + point * 100 + section + 1;
}
SectionsInfo* ChaptersInfoUtils::getSectionInfo(int) {
    notBuilt("getSectionInfo");
    return nullptr;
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
    return section ? section->stars : 0;
}
bool ChaptersInfoUtils::isPass(int code) { return getStar(code) > 0; }
int ChaptersInfoUtils::getSpecJunling(int code) {
    const SectionsInfo* section = getSectionInfo(code);
    return section ? section->needMilitary : 0;
}
const MonsterCfgInfo* ChaptersInfoUtils::getMonsterBySection(const SectionsInfo*) {
    notBuilt("getMonsterBySection");
    return nullptr;
}
void ChaptersInfoUtils::getBarrialGeneralPosition(int, std::vector<int>& skills) {
    notBuilt("getBarrialGeneralPosition");
    skills.assign(9, 0);
}
