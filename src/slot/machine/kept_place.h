#pragma once
// How far he has come in what one answer brought. The device keeps it; for another answer it begins anew.

#include <cstdint>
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

// Which of its jackpots he has collected, by the server's numbers.
void KeepCollected(int jackpot);
bool IsCollected(int jackpot);
int TimesCollected(int jackpot);  // it may have brought the same one several times
void ForgetCollected();           // what follows counts its own anew
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won);  // a tier may come twice
