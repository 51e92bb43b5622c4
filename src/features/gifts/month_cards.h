#pragma once
// Month cards, of two kinds. While a card is valid, each day brings a reward.

#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct MonthCardInfo;
struct MonthCardRewardCfg;
}  // namespace PlatEvent

namespace MonthCards {

constexpr int kKinds = 2;

msg::Sub<PlatEvent::MonthCardInfo> Of(int kind);            // null: unknown
msg::Sub<PlatEvent::MonthCardRewardCfg> DailyOf(int kind);  // null: unknown
bool HasAward();  // today's reward is unclaimed on a card, even on one that has just expired

// What a valid card allows the player to do, as goods to be shown.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Privileges();

}  // namespace MonthCards
