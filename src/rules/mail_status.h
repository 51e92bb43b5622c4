#pragma once

#include <cstdint>

#include "base/time_units.h"

// The status of a mail is a number, in which each bit has a meaning.
namespace MailStatus {

// `kCanReceive`: the mail has rewards. `kIsReceived`: they have been collected.
enum : std::int32_t { kCanRead = 1, kIsRead = 2, kCanReceive = 4, kIsReceived = 8 };

constexpr bool IsRead(std::int32_t status) { return (status & kIsRead) != 0; }
constexpr bool CanCollect(std::int32_t status) { return (status & (kCanReceive | kIsReceived)) == kCanReceive; }
constexpr bool CanDelete(std::int32_t status) { return IsRead(status) && !CanCollect(status); }

constexpr std::int32_t kKeptFor = 30 * kDaySeconds;  // how long a mail without an expiry time is kept, in seconds

}  // namespace MailStatus
