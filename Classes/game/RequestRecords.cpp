/*
 * Defines how request and reply records lie on the wire. Each write and its read name the same
 * fields in the same order, and that order is the format, so a change to one must be made in the
 * other and agreed with the server. Gaps are filler bytes that pad short fields, and texts have a
 * fixed width. Lists come last, behind a count.
 */
#include "game/RequestRecords.h"

#include "base/MemWR.h"

using wire::gap;
using wire::text;

// 8 + 1 + 1 bytes and a gap of 2 make the 12.
void LOAD_CHALLENGE_REWARD::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, chapter, chest, gap<2>); }
bool LOAD_CHALLENGE_REWARD::UP_DATA::read(MemWR& in) { return in.readFields(roleId, chapter, chest, gap<2>); }

// 8 bytes, the size of one entry in the list that GENERAL_TRAIN::UP_DATA sends.
void GENERAL_TRAIN::UP_DATA_SUB::write(MemWR& out) const { out.writeFields(propCode, count); }
bool GENERAL_TRAIN::UP_DATA_SUB::read(MemWR& in) { return in.readFields(propCode, count); }

// Recruiting uses this record through an alias, so a change here alters that request as well.
void GENERAL_BREAK::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, generalCode, fragments, spare); }
bool GENERAL_BREAK::UP_DATA::read(MemWR& in) { return in.readFields(roleId, generalCode, fragments, spare); }

// 63 bytes of text and the gap fill 64, which with the role id makes 72.
void ROLE_MESSAGE::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, text<63>(message), gap<1>); }
bool ROLE_MESSAGE::UP_DATA::read(MemWR& in) { return in.readFields(roleId, text<63>(message), gap<1>); }

void bussinessInfo::write(MemWR& out) const { out.writeFields(values); }
bool bussinessInfo::read(MemWR& in) { return in.readFields(values); }

void PLAYER_GENERAL::write(MemWR& out) const { out.writeFields(generalCode, level, hierarchy); }
bool PLAYER_GENERAL::read(MemWR& in) { return in.readFields(generalCode, level, hierarchy); }

// 8 + 16 + 1 + 3 and six numbers of 4 bytes make 52. The generals are left out, so whoever handles
// a finalist must process their list separately, straight after this.
void THE_FINAL_8::write(MemWR& out) const {
    out.writeFields(roleId, text<16>(name), sex, gap<3>, level, prestige, rank, championCount, finalFourCount,
                    finalEightCount);
}
bool THE_FINAL_8::read(MemWR& in) {
    return in.readFields(roleId, text<16>(name), sex, gap<3>, level, prestige, rank, championCount, finalFourCount,
                         finalEightCount);
}

// Also the layout of THE_FINAL_2, which is an alias.
void THE_FINAL_4::write(MemWR& out) const { out.writeFields(winnerId, reportId); }
bool THE_FINAL_4::read(MemWR& in) { return in.readFields(winnerId, reportId); }

void LoadTavernModule::write(MemWR& out) const { out.writeFields(refreshTime, generalCode); }
bool LoadTavernModule::read(MemWR& in) { return in.readFields(refreshTime, generalCode); }

// The gap puts the price at offset 4: 1 + 3 + 4 = 8 bytes.
void SiliverExchangeNumModule::write(MemWR& out) const { out.writeFields(count, gap<3>, price); }
bool SiliverExchangeNumModule::read(MemWR& in) { return in.readFields(count, gap<3>, price); }

void LOAD_MOBILT_PRICE::DOWN_DATA::write(MemWR& out) const { out.writeFields(count, gap<3>, price); }
bool LOAD_MOBILT_PRICE::DOWN_DATA::read(MemWR& in) { return in.readFields(count, gap<3>, price); }

// The same count, gap and price as in LOAD_MOBILT_PRICE::DOWN_DATA, behind the role id: 8 + 8 = 16
// bytes.
void BUY_MOBILT::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, count, gap<3>, price); }
bool BUY_MOBILT::UP_DATA::read(MemWR& in) { return in.readFields(roleId, count, gap<3>, price); }

// The first 28 bytes are change, gap, id and name. Sex, flag, level and the last gap share the
// remaining 4, so the level takes one byte here, not four as in THE_FINAL_8.
void FriendChange::write(MemWR& out) const {
    out.writeFields(change, gap<3>, player.roleId, text<16>(player.name), player.sex, player.flag, player.level,
                    gap<1>);
}
bool FriendChange::read(MemWR& in) {
    return in.readFields(change, gap<3>, player.roleId, text<16>(player.name), player.sex, player.flag, player.level,
                         gap<1>);
}

// 8 + 16 + 8 + 32 + 256 = 320 bytes. A pushed mail is laid out differently: it has an id and a
// time, and no receiver.
void SmsSendModule::write(MemWR& out) const {
    out.writeFields(senderId, text<16>(senderName), receiverId, text<32>(title), text<256>(content));
}
bool SmsSendModule::read(MemWR& in) {
    return in.readFields(senderId, text<16>(senderName), receiverId, text<32>(title), text<256>(content));
}

// Kind and text fill 256 bytes together. With the role id and the gap that makes 268.
void FEED_BACK_DATA::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, kind, text<255>(content), gap<4>); }
bool FEED_BACK_DATA::UP_DATA::read(MemWR& in) { return in.readFields(roleId, kind, text<255>(content), gap<4>); }

// 4 + 1 + 1 + 2 = 8 bytes.
void SevenDaysModule::write(MemWR& out) const { out.writeFields(nextDayTime, dayIndex, taken, gap<2>); }
bool SevenDaysModule::read(MemWR& in) { return in.readFields(nextDayTime, dayIndex, taken, gap<2>); }

void EXCHANGE_CODE::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, text<16>(code)); }
bool EXCHANGE_CODE::UP_DATA::read(MemWR& in) { return in.readFields(roleId, text<16>(code)); }

// The level is written for every type, though only types 1 and 2 use it, so the size stays at 12.
void GET_VIP_JIANGLI::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, type, level, gap<2>); }
bool GET_VIP_JIANGLI::UP_DATA::read(MemWR& in) { return in.readFields(roleId, type, level, gap<2>); }

void AchievementReward::UP_DATA::write(MemWR& out) const { out.writeFields(roleId, code, times); }
bool AchievementReward::UP_DATA::read(MemWR& in) { return in.readFields(roleId, code, times); }

// 8 + 4 bytes, one for the count, then 8 for each entry: three kinds of prop take 13 + 24 = 37.
// The unsigned count can express at most 255 entries.
void GENERAL_TRAIN::UP_DATA::write(MemWR& out) const {
    out.writeFields(roleId, generalCode);
    out.writeList<std::uint8_t>(items);
}
bool GENERAL_TRAIN::UP_DATA::read(MemWR& in) {
    // The list is not tried when the fixed part fails, as the reader would not stand at the count.
    return in.readFields(roleId, generalCode) && in.readList<std::uint8_t>(items);
}

// No gap before the count: 8 + 1 + 1 + 1 = 11 bytes, and ten items of 12 bytes bring it to 131.
// The count is signed here, so it reaches only 127.
void OPEN_JINNANG::UP_DATA::write(MemWR& out) const {
    out.writeFields(roleId, kind, paid);
    out.writeList<std::int8_t>(items);
}
bool OPEN_JINNANG::UP_DATA::read(MemWR& in) {
    return in.readFields(roleId, kind, paid) && in.readList<std::int8_t>(items);
}
