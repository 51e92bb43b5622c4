#pragma once
// How far he has come in what one answer brought. The device keeps it; for another answer it begins anew.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "protocol/message.h"

namespace Slot2 {
struct TJpWin;
}

std::int64_t LastAnswer();  // its time; 0: none

// Of a number, a bool, or a list of numbers.
template <class T = int>
class KeptPlace {
 public:
  explicit KeptPlace(std::string key) : key_(std::move(key)) {}
  T Get() const;
  void Set(T place);

 private:
  std::string key_;
};

// Which of its jackpots he has collected, by the server's numbers. Reels, free games and bonus each count their own.
void KeepCollected(int jackpot);
bool IsCollected(int jackpot);

// Who leaves after a jackpot and comes back isn't told of it again. A tier may come several times, so they are asked
// for one by one, in the order in which he is told of them.
class ToldJackpots {
 public:
  bool Next(int jackpot);  // he has collected it before he left

 private:
  std::map<int, int> asked_;
};
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won);
