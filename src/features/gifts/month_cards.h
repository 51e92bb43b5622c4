#pragma once
// Two kinds of card: while one runs, each day brings a reward.

#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct MonthCardInfo;
struct MonthCardRewardCfg;
}  // namespace PlatEvent

namespace MonthCards {

constexpr int kKinds = 2;

msg::Sub<PlatEvent::MonthCardInfo> Of(int kind);            // none: the server has said nothing of it
msg::Sub<PlatEvent::MonthCardRewardCfg> DailyOf(int kind);  // the same
bool HasAward();  // today's reward of one of them waits, also that of a card that has just run out

// What the player can do while a card runs, shown as goods.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Privileges();

}  // namespace MonthCards
