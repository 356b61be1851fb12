/*
 * Handles what players do with one another: friendships, mail and the rankings. A friendship
 * stands as an id in the sets of both roles, while an open request stands only with the one who
 * was asked. Changes travel as numbers, 1 for asked, 2 for befriended, 3 for declined and 4 for
 * dropped; writeChange() answers the caller, and World::changeFriend() is called for the other
 * side. Mail lies in three lists on the role, and MailKind selects one of them. kRows ties the
 * handlers to their message codes.
 */
#include <algorithm>

#include "game/RequestRecords.h"
#include "server/Call.h"

namespace loopback {

namespace {

FriendsModule cardOf(const Role& role) {
    FriendsModule card;
    card.roleId = role.id;
    card.name = role.name;
    card.sex = static_cast<std::uint8_t>(role.sex);
    card.level = static_cast<std::uint8_t>(role.base.level);
    return card;
}

// Collects the cards first, so that the count sent matches what follows. Ids without a role are
// left out: three ids with one unknown send a count of 2.
void writeCards(Call& call, const std::set<std::uint64_t>& ids) {
    std::vector<FriendsModule> cards;
    for (const auto id : ids)
        if (const Role* role = call.world.role(id)) cards.push_back(cardOf(*role));
    call.out.writeList<std::uint8_t>(cards);
}

// Two lists in a row, friends and then open requests. Only their order tells them apart.
void loadFriends(Call& call) {
    writeCards(call, call.role().friends);
    writeCards(call, call.role().requests);
}

void recommend(Call& call) {
    const Role& self = call.role();
    std::vector<const Role*> found;
    for (const auto& [id, role] : call.world.roles)
        if (&role != &self && !self.friends.contains(id)) found.push_back(&role);
    std::shuffle(found.begin(), found.end(), call.world.random);
    // The minimum is needed because resize() would otherwise fill a shorter list with null
    // pointers, which the loop below would follow.
    found.resize(std::min<std::size_t>(found.size(), 6));
    std::vector<FriendsModule> cards;
    for (const Role* role : found) cards.push_back(cardOf(*role));
    call.out.writeList<std::uint8_t>(cards);
}

// Clears the requests in both directions, since two players may have asked each other. The ids are
// kept in sets, so befriending twice changes nothing more.
void befriend(World& world, Role& a, Role& b) {
    a.requests.erase(b.id);
    b.requests.erase(a.id);
    a.friends.insert(b.id);
    b.friends.insert(a.id);
    world.touch();
}

void askFriend(Call& call) {
    std::string name;
    call.in.readFields(wire::text<16>(name));
    Role& self = call.role();
    Role* other = call.world.role(name);
    const auto most = static_cast<std::size_t>(call.world.rules.system("friend_count_max"));
    // The checks go from the name to the lists: 1010 for an unknown name or one's own, 1017 for a
    // request or friendship that already stands, 1030 when the own list is full and 1031 when the
    // other's is.
    if (!other || other == &self) return call.refuse(1010);
    if (other->requests.contains(self.id) || self.friends.contains(other->id)) return call.refuse(1017);
    if (self.friends.size() >= most) return call.refuse(1030);
    if (other->friends.size() >= most) return call.refuse(1031);
    if (other->bot) {  // the neighbours are friendly people
        befriend(call.world, self, *other);
        // The first argument is the one who gets the news and the second the one it is about. Here
        // the player hears of the bot; below, the one who was asked hears of the player.
        call.world.changeFriend(self.id, *other, 2);
    } else {
        other->requests.insert(self.id);
        call.world.changeFriend(other->id, self, 1);
    }
}

// Sends the full card while the role exists and otherwise just the id, which still tells the
// client whose entry changed.
void writeChange(Call& call, std::uint64_t id, int change) {
    FriendChange answer;
    answer.change = static_cast<std::int8_t>(change);
    answer.player.roleId = id;
    if (const Role* other = call.world.role(id)) answer.player = cardOf(*other);
    answer.write(call.out);
}

// The request is erased as part of the check, so it is gone even when the other role no longer
// exists and the call is refused. A decline is answered to the caller alone; the other side gets
// no news of it.
void answerFriend(Call& call) {
    const auto id = call.in.readType<std::uint64_t>();
    const bool agreed = call.in.readType<std::int8_t>() == 1;
    Role& self = call.role();
    Role* other = call.world.role(id);
    // Who has become a friend meanwhile may still stand among the requests that the player sees.
    if ((!self.requests.erase(id) && !self.friends.contains(id)) || !other) return call.refuse();
    if (agreed) {
        befriend(call.world, self, *other);
        call.world.changeFriend(id, self, 2);
    }
    writeChange(call, id, agreed ? 2 : 3);
}

// Ends the friendship on both sides. If the friend's role is gone, the own entry is still removed
// and the answer carries the id alone.
void dropFriend(Call& call) {
    const auto id = call.in.readType<std::uint64_t>();
    Role& self = call.role();
    if (!self.friends.erase(id)) return call.refuse();
    if (Role* other = call.world.role(id)) {
        other->friends.erase(self.id);
        call.world.changeFriend(id, self, 4);
    }
    writeChange(call, id, 4);
}

// --- Mail ---

enum MailKind { kSystem, kPlayer, kCombat };

void loadMails(Call& call) {
    Role& role = call.role();
    // Shortens the stored lists themselves, not just the answer: entries behind the first
    // kMostMails are gone afterwards. The minimum keeps a short list from being filled up with
    // blank mails.
    role.systemMails.resize(std::min(role.systemMails.size(), kMostMails));
    role.playerMails.resize(std::min(role.playerMails.size(), kMostMails));
    role.combatMails.resize(std::min(role.combatMails.size(), kMostMails));
    // System mails are written by hand because each is followed by its own list of items.
    call.out.writeType(static_cast<std::int32_t>(role.systemMails.size()));
    for (const auto& mail : role.systemMails) {
        mail.mail.write(call.out);
        call.out.writeList<std::int8_t>(mail.items);
    }
    call.out.writeList<std::int32_t>(role.playerMails);
    call.out.writeList<std::int32_t>(role.combatMails);
}

// Looks only in the list of the given kind. An id that is not there changes nothing and is not
// refused.
void markRead(Call& call) {
    const auto id = call.in.readType<std::uint64_t>();
    const int kind = call.in.readType<std::int8_t>();
    Role& role = call.role();
    if (kind == kSystem)
        for (auto& mail : role.systemMails)
            if (mail.mail.id == id) mail.mail.readFlag = 1;
    if (kind == kPlayer)
        for (auto& mail : role.playerMails)
            if (mail.id == id) mail.readFlag = 1;
    if (kind == kCombat)
        for (auto& mail : role.combatMails)
            if (mail.id == id) mail.readFlag = 1;
}

void deleteMail(Call& call) {
    const auto id = call.in.readType<std::uint64_t>();  // 0: all of the kind
    const int kind = call.in.readType<std::int8_t>();
    Role& role = call.role();
    if (kind == kSystem) std::erase_if(role.systemMails, [&](auto& m) { return !id || m.mail.id == id; });
    if (kind == kPlayer) std::erase_if(role.playerMails, [&](auto& m) { return !id || m.id == id; });
    if (kind == kCombat)
        std::erase_if(role.combatMails, [&](auto& m) {
            // Comes first so that mails which stay pay nothing. The next line books silver from
            // inside the predicate, which works because erase_if() asks once for each mail.
            if (id && m.id != id) return false;
            if (m.reportType == 0) add(role.base.silver, std::max(0, m.silver));  // a toll is taken out of its mail
            return true;
        });
}

void takeAttachment(Call& call) {
    const auto id = call.in.readType<std::uint64_t>();
    for (auto& mail : call.role().systemMails) {
        if (mail.mail.id != id || mail.mail.takenFlag) continue;
        // The mark is set before the items are granted, so a second request skips this mail and
        // reaches the refusal below.
        mail.mail.takenFlag = mail.mail.readFlag = 1;
        call.out.writeList<std::uint8_t>(mail.items);
        call.book().grant(mail.items);
        return;
    }
    call.refuse();
}

void sendMail(Call& call) {
    // The sender's name has to be read to reach the fields behind it, but it is not used: the mail
    // is sent under the caller's own role.
    SmsSendModule mail;
    call.in.readFields(wire::text<16>(mail.senderName), mail.receiverId, wire::text<32>(mail.title),
                       wire::text<256>(mail.content));
    Role* to = call.world.role(mail.receiverId);
    if (!to) return call.refuse(1010);
    call.world.sendPlayerMail(*to, call.role(), mail.title, mail.content);
}

void feedback(Call&) {}

// --- Rankings ---

void rankings(Call& call) {
    struct List {
        int kind;
        // A plain function pointer, so a lambda has to return exactly std::int64_t. That is why
        // the values below are wrapped before they are returned.
        std::int64_t (*value)(const Role&);
    };
    static constexpr List kLists[] = {
        {1, [](const Role& r) { return std::int64_t{r.base.silver}; }},
        {2, [](const Role& r) { return std::int64_t{r.base.activity}; }},
        {3, [](const Role& r) { return std::int64_t{r.base.prestige}; }},
        {4, [](const Role& r) { return r.base.robScore; }},
    };
    // The stable sort keeps roles with equal values in the order of the world's map, so the place
    // sent first agrees with the list sent after it.
    const auto ranked = [&](const List& list) {
        std::vector<const Role*> all;
        for (const auto& [id, role] : call.world.roles) all.push_back(&role);
        std::stable_sort(all.begin(), all.end(),
                         [&](const Role* a, const Role* b) { return list.value(*a) > list.value(*b); });
        return all;
    };
    call.out.writeType(static_cast<std::uint8_t>(std::size(kLists)));
    for (const List& list : kLists) {
        if (list.kind == 2) continue;  // the client computes no place of its own there
        const auto all = ranked(list);
        // The place counts from 1 and is taken from the full ranking, so it can lie beyond the 50
        // rows that are sent below.
        call.out.writeType(static_cast<std::int32_t>(std::find(all.begin(), all.end(), call.self) - all.begin() + 1));
    }
    for (const List& list : kLists) {
        auto all = ranked(list);
        all.resize(std::min<std::size_t>(all.size(), 50));
        call.out.writeFields(static_cast<std::int8_t>(list.kind), static_cast<std::int32_t>(call.world.now()));
        call.out.writeType(static_cast<std::int32_t>(all.size()));
        for (const Role* role : all) {
            LOAD_TOP::DOWN_DATA row;
            row.name = role->name;
            row.level = static_cast<std::uint16_t>(role->base.level);
            row.value = list.value(*role);
            row.write(call.out);
        }
    }
}

constexpr Row kRows[] = {
    {3009, loadFriends, 8},   {3011, recommend, 8},       {3401, askFriend, 24}, {3402, answerFriend, 20},
    {3403, dropFriend, 16},   {3506, takeAttachment, 20}, {4001, rankings, 20},  {6001, loadMails, 8},
    {6002, markRead, 12, -1}, {6003, deleteMail, 20},     {6004, sendMail, 320}, {6005, feedback, 268},
};

}  // namespace

std::span<const Row> socialRows() { return kRows; }

}  // namespace loopback
