#pragma once

#include "data/ChaptersInfo.h"
#include "tool/XmlUtils.h"

struct MonsterCfgInfo;

/// The dungeon: chapters, their stages and how far the player is ("chaptersInfo.xml" and the tables of stages and
/// rewards). The first call comes after the role is loaded. Screens change stages in place.
///
/// Stages go by their six-digit code. For a code that names none the answers are null, false or 0.
class ChaptersInfoUtils : public XmlUtils {
public:
    ChaptersInfoUtils() { initConfigFile(); }
    static ChaptersInfoUtils* shareInstance();
    std::vector<ChaptersInfo>* getData() { return &chapters_; }
    /// Takes the player's progress over from the data store.
    void setSerInfo();

    /// Between a code and positions, which count from 0. The point of a code counts from 1.
    static bool changeSecToIndex(int code, int& chapter, int& point, int& section);
    static int changeIndexToSec(int chapter, int section, int point);

    SectionsInfo* getSectionInfo(int code);
    bool getSectionInfo(int code, int& stars, std::string& name);
    int getStar(int code);
    bool isPass(int code);
    /// Military orders that an attack costs.
    int getSpecJunling(int code);
    const MonsterCfgInfo* getMonsterBySection(const SectionsInfo* section);
    /// The skill codes of the enemies, by cell: nine numbers.
    void getBarrialGeneralPosition(int code, std::vector<int>& skills);

private:
    void initConfigFile();

    std::vector<ChaptersInfo> chapters_;
};
