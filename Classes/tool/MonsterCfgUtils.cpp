#include "tool/MonsterCfgUtils.h"

#include "game/NotBuilt.h"

MonsterCfgUtils* MonsterCfgUtils::shareInstance() {
    static MonsterCfgUtils instance;
    return &instance;
}

void MonsterCfgUtils::initConfigFile() {}

const std::vector<MonsterCfgInfo>* MonsterCfgUtils::getMonstersByChapter(int chapter) {
    return &chapters_[chapter > 10000 ? chapter / 10000 : chapter];
}
MonsterItemCfgInfo MonsterCfgUtils::getMonstersItem(int, int) {
    notBuilt("getMonstersItem");
    return {};
}
void MonsterCfgUtils::getBarrialGeneralPosition(std::uint64_t, std::vector<LOAD_GENERALS::DOWN_DATA>& generals) {
    notBuilt("getBarrialGeneralPosition");
    generals.resize(generals.size() + 9);
}
