#pragma once

#include <span>

#include "tool/ChaptersInfoUtils.h"

// The chapter table as the dungeon's screens read it. Chapters count from 0.

inline int chapterCount() { return static_cast<int>(ChaptersInfoUtils::shareInstance()->getData()->size()); }

/// In the order of the map; none for a chapter outside the table.
inline std::span<SectionsInfo> stagesOf(int chapter) {
    if (chapter < 0 || chapter >= chapterCount()) return {};
    auto& groups = (*ChaptersInfoUtils::shareInstance()->getData())[chapter].points;
    return groups.empty() ? std::span<SectionsInfo>() : groups.front().sections;
}

inline bool isChapterCleared(int chapter) {
    const auto stages = stagesOf(chapter);
    return !stages.empty() && stages.back().stars > 0;
}
