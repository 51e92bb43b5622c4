#pragma once
// Progress through the last reply's feature, saved on the device. A new reply resets it.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "protocol/message.h"

namespace Slot2 {
struct TJpWin;
}

std::int64_t LastAnswer();  // time of the last reply to a spin, in milliseconds; 0: none

// Saves a value under a name of its own. `T`: a number, a bool, or a list of numbers.
template <class T = int>
class SavedProgress {
 public:
  explicit SavedProgress(std::string key) : key_(std::move(key)) {}
  T Get() const;
  void Set(T place);

 private:
  std::string key_;
};

// Jackpots of the last reply that the player has collected, by the server's numbers. Base game, free games and bonus
// are counted separately.
void KeepCollected(int jackpot);
bool IsCollected(int jackpot);

// Tells after re-entry which jackpots the player has already collected. A jackpot can be won several times, so call
// Next for each win, in the order in which the wins are shown.
class SeenJackpots {
 public:
  bool Next(int jackpot);  // true: the player has collected this win of the jackpot before re-entry

 private:
  std::map<int, int> asked_;
};
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won);
