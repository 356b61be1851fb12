#pragma once

// The skills that change how a record of the report is played.

constexpr int kBorrowSkill = 1005;  // uses the skill of his target
constexpr int kShield = 1006;       // raised before a blow
constexpr int kBarrier = 1012;      // before his whole side
constexpr int kCharm = 1018;
constexpr int kLastWish = 1019;      // played before he falls; also the joint skill
constexpr int kLifeTransfer = 1031;  // he rises with what his friends give
constexpr int kStance = 1033;
constexpr int kTalisman = 1039;  // jumps from one fighter to the next

constexpr int kStanceBuff = 19;

/// The same skill as the enemies of the dungeon have it.
constexpr int enemyForm(int skill) { return skill + 5000; }
constexpr bool isEither(int code, int skill) { return code == skill || code == enemyForm(skill); }
