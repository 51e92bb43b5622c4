#pragma once
// Jackpots of the base game that the player hasn't collected yet. The machine doesn't show them after re-entry, so they
// are announced at the next login.

#include <cstdint>

namespace UnseenJackpots {

// Saves the jackpots of a new reply. Does nothing if the machine keeps its turn open: then it shows them itself after
// re-entry.
void Keep(std::int64_t coins);
void MarkSeen(std::int64_t coins);  // the player has collected a jackpot of this amount
void SawAll();                      // the turn is over, and all its jackpots were shown
void HandOver();                    // passes the jackpots that are left to UnseenRewards, which announces them

}  // namespace UnseenJackpots
