/*
 * Keeps the friend, friend request and recommendation lists, and three mail lists that share one
 * set of templates. Additions look for the id first and leave a known entry untouched; removals
 * take the pointer off its list while the record stays in records_. Mail calls that carry a kind
 * go through withMails, which picks the list. The player being answered is held in file-level
 * variables, apart from the store.
 */
#include <algorithm>
#include <optional>

#include "data/DataService.h"

namespace {

int g_friend_type = 0;
// Empty until the first setFriendInfo. Together with the kind above it is untouched by
// DataService::reset.
std::optional<FriendsModule> g_friend_msg;

// The values are the kind numbers callers pass in, so they must not be renumbered.
enum MailKind : std::int8_t { kSystem = 0, kPlayer = 1, kCombat = 2 };

template <class Mail>
auto findMail(std::vector<Mail*>& mails, std::uint64_t id) {
    return std::find_if(mails.begin(), mails.end(), [id](const Mail* mail) { return mail->id == id; });
}

}  // namespace

// --- Friends ---

void DataService::addFriend(const LOAD_FRIENDS::DOWN_DATA& data) {
    // The first record for an id wins and is not refreshed. Checking before own keeps a repeated
    // reply from piling up unused records.
    if (!friends_.contains(data.roleId)) friends_[data.roleId] = own(data);
}

void DataService::deleFriend(std::uint64_t id) { friends_.erase(id); }

void DataService::addNeedConfirmFriend(const LOAD_FRIENDS::DOWN_DATA& data) {
    if (!needConfirmFriends_.contains(data.roleId)) needConfirmFriends_[data.roleId] = own(data);
}

void DataService::deleNeedConfirmFriend(std::uint64_t id) { needConfirmFriends_.erase(id); }

bool DataService::delReFriModule(std::uint64_t id) {
    const auto found = std::find_if(recommended_.begin(), recommended_.end(),
                                    [id](const FriendsModule& player) { return player.roleId == id; });
    // This list holds players by value, so erasing one shifts those behind it and invalidates
    // pointers to them.
    if (found != recommended_.end()) recommended_.erase(found);
    return recommended_.empty();
}

void DataService::setFriendInfo(int kind, const FriendsModule& player) {
    g_friend_type = kind;
    g_friend_msg = player;
}

const FriendsModule* DataService::getFriendInfo(int& kind) {
    // The kind is written even when the result is null; it is then 0. The returned pointer leads
    // to the shared slot, so a later setFriendInfo changes what it shows.
    kind = g_friend_type;
    return g_friend_msg ? &*g_friend_msg : nullptr;
}

// --- Mail ---

template <class Mail>
bool DataService::addMail(std::vector<Mail*>& mails, Mail mail, bool atHead) {
    if (findMail(mails, mail.id) != mails.end()) return false;
    // Mails added one by one at the head end up reversed: 1, 2, 3 becomes 3, 2, 1.
    mails.insert(atHead ? mails.begin() : mails.end(), own(std::move(mail)));
    return true;
}

void DataService::addFriendEmail(const SMS_LOAD::UP_DATA& data, bool atHead) { addMail(friendEmails_, data, atHead); }

bool DataService::addCombatEmail(const SMS_LOAD::UP_DATA_COMBAT& data, bool atHead) {
    // The report is rebuilt field by field, with the rival's name cut to its first 15 characters;
    // a shorter one is kept whole.
    return addMail(combatEmails_,
                   SmsLoadCombatEmailModule{.id = data.id,
                                            .time = data.time,
                                            .rivalId = data.rivalId,
                                            .rivalName = data.rivalName.substr(0, 15),
                                            .readFlag = static_cast<std::int8_t>(data.readFlag),
                                            .silver = data.silver,
                                            .reportType = data.reportType,
                                            .prestige = data.prestige,
                                            .succeeded = data.succeeded,
                                            .battleRecordId = data.battleRecordId},
                   atHead);
}

void DataService::addSysEmail(const SMS_LOAD::UP_DATA_SYS& data,
                              const std::vector<AchievementReward::VecData>& attachments, bool atHead) {
    addMail(sysEmails_, SmsLoadSysEmailModule{data, attachments}, atHead);
}

// The three lists have different element types, so the visitor must be generic. An unknown kind
// visits nothing, which makes deleting or clearing with it a no-op.
template <class Visitor>
void DataService::withMails(std::int8_t kind, Visitor visit) {
    switch (kind) {
        case kSystem:
            visit(sysEmails_);
            break;
        case kPlayer:
            visit(friendEmails_);
            break;
        case kCombat:
            visit(combatEmails_);
            break;
        default:
            break;
    }
}

void DataService::deleEmail(std::uint64_t id, std::int8_t kind) {
    withMails(kind, [id](auto& mails) {
        const auto found = findMail(mails, id);
        if (found != mails.end()) mails.erase(found);
    });
}

void DataService::clearEmail(std::int8_t kind) {
    withMails(kind, [](auto& mails) { mails.clear(); });
}
