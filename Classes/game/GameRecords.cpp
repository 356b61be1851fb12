/*
 * Turns each record into its wire bytes and back, field by field, so the layout follows from the
 * order in these lists and not from how the structs lie in memory. The `write` and `read` of a
 * record must name the same fields, gaps and text widths in the same order; a change to one alone
 * shifts everything after it. A gap stands for reserved bytes that have no member. The widths must
 * add up to the size given in the header, because in a list the next record starts right there.
 */
#include "game/GameRecords.h"

#include "base/MemWR.h"

using wire::gap;
using wire::text;

void AchievementReward::VecData::write(MemWR& out) const { out.writeFields(type, subType, gap<2>, code, count); }
bool AchievementReward::VecData::read(MemWR& in) { return in.readFields(type, subType, gap<2>, code, count); }

// No gap here: 8 bytes of id, 16 of name, three single bytes and 65 of message make the 92.
void LOAD_ROLE_BASE::DOWN_DATA::write(MemWR& out) const {
    out.writeFields(roleId, text<16>(name), sex, figure, kindC, text<65>(message));
}
bool LOAD_ROLE_BASE::DOWN_DATA::read(MemWR& in) {
    return in.readFields(roleId, text<16>(name), sex, figure, kindC, text<65>(message));
}

// The eight numbers before the gap fill bytes 0 to 31, so the skill codes start at 36.
// GUARD_GENERAL inherits this pair and has the same 52 bytes on the wire.
void LOAD_GENERALS::DOWN_DATA::write(MemWR& out) const {
    out.writeFields(generalCode, level, hierarchy, freePoints, powerPoints, healthPoints, agilityPoints, exp, gap<4>,
                    assistSkillCode, refineSkillCode, promoteLevel, sortValue);
}
bool LOAD_GENERALS::DOWN_DATA::read(MemWR& in) {
    return in.readFields(generalCode, level, hierarchy, freePoints, powerPoints, healthPoints, agilityPoints, exp,
                         gap<4>, assistSkillCode, refineSkillCode, promoteLevel, sortValue);
}

// `exp` starts at byte 36, which is no multiple of 8, so the struct can't simply be copied as a
// block. `robScore` starts at 72, after `direction` and its three reserved bytes.
void LOAD_GAME_ROLE::DOWN_DATA::write(MemWR& out) const {
    out.writeFields(gold, spareValue, estateLimit, streetId, gap<2>, tileX, tileY, prestige, activity, mobility,
                    military, exp, level, silver, mobilityTime, militaryTime, protectTime, guideStep, direction, gap<3>,
                    robScore, freeJinnangCount, gap<3>, freeJinnangTime, secondJinnangTime, turntableCount,
                    limitRewardTime, blackMarketTime);
}
bool LOAD_GAME_ROLE::DOWN_DATA::read(MemWR& in) {
    return in.readFields(gold, spareValue, estateLimit, streetId, gap<2>, tileX, tileY, prestige, activity, mobility,
                         military, exp, level, silver, mobilityTime, militaryTime, protectTime, guideStep, direction,
                         gap<3>, robScore, freeJinnangCount, gap<3>, freeJinnangTime, secondJinnangTime, turntableCount,
                         limitRewardTime, blackMarketTime);
}

void LOAD_BUFF::DOWN_DATA::write(MemWR& out) const { out.writeFields(code, count, kind, gap<2>); }
bool LOAD_BUFF::DOWN_DATA::read(MemWR& in) { return in.readFields(code, count, kind, gap<2>); }

void LOAD_PROP::DOWN_DATA::write(MemWR& out) const { out.writeFields(id, code, count, type, gap<3>, extra); }
bool LOAD_PROP::DOWN_DATA::read(MemWR& in) { return in.readFields(id, code, count, type, gap<3>, extra); }

// Id and code take 12 bytes, the flag with its gap 4 and the five numbers 20, together 36. Nothing
// rounds this up to a multiple of 8.
void LOAD_ESTATE::DOWN_DATA::write(MemWR& out) const {
    out.writeFields(estateId, buildingCode, flag, gap<3>, earnRate, valueB, earnCountdown, secondCountdown, occupyTime);
}
bool LOAD_ESTATE::DOWN_DATA::read(MemWR& in) {
    return in.readFields(estateId, buildingCode, flag, gap<3>, earnRate, valueB, earnCountdown, secondCountdown,
                         occupyTime);
}

void FriendsModule::write(MemWR& out) const { out.writeFields(roleId, text<16>(name), sex, flag, level, gap<1>); }
bool FriendsModule::read(MemWR& in) { return in.readFields(roleId, text<16>(name), sex, flag, level, gap<1>); }

void LOAD_BARRIAL::BARRIAL_INFO::write(MemWR& out) const { out.writeFields(code, state, stars, gap<2>, attackCount); }
bool LOAD_BARRIAL::BARRIAL_INFO::read(MemWR& in) { return in.readFields(code, state, stars, gap<2>, attackCount); }

// The chapter and the three chests take one byte each, so another chest would change the record's
// size.
void LOAD_BARRIAL::CHALLENGE_REWARD_STATUS::write(MemWR& out) const { out.writeFields(chapter, levels); }
bool LOAD_BARRIAL::CHALLENGE_REWARD_STATUS::read(MemWR& in) { return in.readFields(chapter, levels); }

// The two single bytes and the two of `valueC` fill bytes 16 to 19, so `fightId` follows at 20
// without a gap.
void QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA::write(MemWR& out) const {
    out.writeFields(text<16>(name), valueA, valueB, valueC, fightId);
}
bool QUERY_BARRIER_THROUGH_RECORDS::DOWN_DATA::read(MemWR& in) {
    return in.readFields(text<16>(name), valueA, valueB, valueC, fightId);
}

// Title and content keep their full width however short they are, which puts `senderId` at byte
// 296 and `time` at 320.
void SMS_LOAD::UP_DATA::write(MemWR& out) const {
    out.writeFields(id, text<32>(title), text<256>(content), senderId, text<16>(senderName), time, readFlag, gap<3>);
}
bool SMS_LOAD::UP_DATA::read(MemWR& in) {
    return in.readFields(id, text<32>(title), text<256>(content), senderId, text<16>(senderName), time, readFlag,
                         gap<3>);
}

// There is no sender, so `time` comes straight after the content at byte 296. `read` stops before
// the attachments; the caller takes them from the same buffer.
void SMS_LOAD::UP_DATA_SYS::write(MemWR& out) const {
    out.writeFields(id, text<32>(title), text<256>(content), time, readFlag, takenFlag, gap<2>);
}
bool SMS_LOAD::UP_DATA_SYS::read(MemWR& in) {
    return in.readFields(id, text<32>(title), text<256>(content), time, readFlag, takenFlag, gap<2>);
}

// Each of the three flags is followed by three reserved bytes and so takes 4, which puts `silver`
// at byte 40 and `battleRecordId` at 56.
void SMS_LOAD::UP_DATA_COMBAT::write(MemWR& out) const {
    out.writeFields(id, time, rivalId, text<16>(rivalName), readFlag, gap<3>, silver, reportType, gap<3>, prestige,
                    succeeded, gap<3>, battleRecordId);
}
bool SMS_LOAD::UP_DATA_COMBAT::read(MemWR& in) {
    return in.readFields(id, time, rivalId, text<16>(rivalName), readFlag, gap<3>, silver, reportType, gap<3>, prestige,
                         succeeded, gap<3>, battleRecordId);
}

void LOAD_TOP::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, marks); }
bool LOAD_TOP::UP_DATA::read(MemWR& in) { return in.readFields(roleId, marks); }

// `level` has two bytes and two reserved ones, so the 8 bytes of `value` start at 20.
void LOAD_TOP::DOWN_DATA::write(MemWR& out) const { out.writeFields(text<16>(name), level, gap<2>, value); }
bool LOAD_TOP::DOWN_DATA::read(MemWR& in) { return in.readFields(text<16>(name), level, gap<2>, value); }

void STORE_DATA::PAYMENT::write(MemWR& out) const { out.writeFields(currency, discount, gap<2>, listPrice, price); }
bool STORE_DATA::PAYMENT::read(MemWR& in) { return in.readFields(currency, discount, gap<2>, listPrice, price); }

void VipLvRewardModule::write(MemWR& out) const { out.writeFields(level, state, gap<2>, value); }
bool VipLvRewardModule::read(MemWR& in) { return in.readFields(level, state, gap<2>, value); }

void ActivityModule::write(MemWR& out) const { out.writeFields(id, gap<3>, value); }
bool ActivityModule::read(MemWR& in) { return in.readFields(id, gap<3>, value); }
