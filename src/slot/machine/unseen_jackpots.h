#pragma once
// Jackpots of the base game that the player hasn't collected yet, and large wins that weren't celebrated. They are
// announced at the next login.

#include <cstdint>

namespace UnseenJackpots {

// Saves the jackpots of a new reply, unless the machine shows them itself after re-entry.
void Keep(std::int64_t coins);
// Saves a large win until it is celebrated. Only for wins that re-entry doesn't show, because the server has ended the
// turn.
void KeepLargeWin(std::int64_t coins);
void MarkSeen(std::int64_t coins);  // the player has collected a jackpot of this amount
void SawAll();                      // all wins of the turn were shown
void HandOver();                    // lets UnseenRewards announce what is left

}  // namespace UnseenJackpots
