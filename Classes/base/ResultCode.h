#pragma once

/// Statuses of replies that code asks for. `GlobalFunction::getMsgCode` has the texts of all of them.
namespace ResultCode {
inline constexpr int kSendFailed = 998;  // made here: the request never left
inline constexpr int kTimedOut = 999;    // made here: no reply came
inline constexpr int kSuccess = 1000;
inline constexpr int kLoggedInElsewhere = 1024;  // push with command 0
}  // namespace ResultCode
