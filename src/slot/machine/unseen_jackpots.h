#pragma once
// Jackpots of the base game that the player hasn't collected yet. They are announced at the next login.

#include <cstdint>

namespace UnseenJackpots {

// Saves the jackpots of a new reply, unless the machine shows them itself after re-entry.
void Keep(std::int64_t coins);
void MarkSeen(std::int64_t coins);  // the player has collected a jackpot of this amount
void SawAll();                      // all jackpots of the turn were shown
void HandOver();                    // lets UnseenRewards announce the remaining jackpots

}  // namespace UnseenJackpots
