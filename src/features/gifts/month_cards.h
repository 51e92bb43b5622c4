#pragma once
// Two kinds of month cards. The player can collect a reward on each day on which a card is valid.

#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct MonthCardInfo;
struct MonthCardRewardCfg;
}  // namespace PlatEvent

namespace MonthCards {

constexpr int kKinds = 2;

msg::Sub<PlatEvent::MonthCardInfo> Of(int kind);            // the player's card of this kind; null: not known yet
msg::Sub<PlatEvent::MonthCardRewardCfg> DailyOf(int kind);  // the card's daily reward; null: not known yet
bool HasAward();  // true if a card has an unclaimed reward for today, even if the card has just expired

// Returns the privileges of a valid card, such as automatic spins, as goods that a panel can show.
std::vector<msg::Sub<PlatEvent::GoodsCfg>> Privileges();

}  // namespace MonthCards
