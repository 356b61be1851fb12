#pragma once

#include <algorithm>
#include <cstdint>

#include "game/Game.h"

/// As on the wire.
enum MailKind : std::int8_t { kSystemMail = 0, kPlayerMail = 1, kBattleMail = 2 };

/// Null when the mail has gone. Deleted mails are freed, so screens keep ids and look them up.
///     if (const auto* letter = findMail(game()->getFriendEmails(), id)) ...
template <class Mail>
Mail* findMail(const std::vector<Mail*>& mails, std::uint64_t id) {
    const auto found = std::ranges::find(mails, id, &Mail::id);
    return found == mails.end() ? nullptr : *found;
}

/// False when the mail has gone or was read before.
template <class Mail>
bool markRead(const std::vector<Mail*>& mails, std::uint64_t id) {
    Mail* mail = findMail(mails, id);
    return mail && std::exchange(mail->readFlag, 1) == 0;
}

/// The greater stands higher in its list: unread before read, then the newer.
template <class Mail>
std::pair<bool, int> urgencyOf(const Mail* mail) {
    return {mail->readFlag == 0, mail->time};
}
