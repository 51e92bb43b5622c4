#pragma once
// Saves on the device what the player has already seen of a feature. The next spin resets it.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "protocol/message.h"

namespace Slot2 {
struct TJpWin;
}

std::int64_t LastAnswer();  // time of the last reply to a spin, in milliseconds; 0: none

// Saves a value on the device, under the name `key`. `T`: a number, a bool, or a list of numbers.
template <class T = int>
class SavedProgress {
 public:
  explicit SavedProgress(std::string key) : key_(std::move(key)) {}
  T Get() const;
  void Set(T place);

 private:
  std::string key_;
};

// Jackpots of the last spin that the player has already collected. `jackpot`: the server's number.
void KeepCollected(int jackpot);
bool IsCollected(int jackpot);

// After re-entry: tells which jackpots the player has already collected. Call Next once for each win.
class SeenJackpots {
 public:
  bool Next(int jackpot);  // true: this win was already collected

 private:
  std::map<int, int> asked_;
};
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won);
