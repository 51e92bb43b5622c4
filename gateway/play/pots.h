#pragma once
// A player's jackpots at one machine.

#include <cstdint>
#include <vector>

#include "protocol/message.h"

class SlotMachine;

namespace Slot2 {
struct TBonusGame;
struct TJpWin;
}  // namespace Slot2

class Pots {
 public:
  // resets: when each was won last, in Unix seconds. One that a bet does not open stands still at its base there. A
  // feature that is played at another bet than the last spin names that one, and the bar shows the same.
  Pots(const SlotMachine& machine, std::vector<std::int64_t>& resets, std::int64_t now)
      : machine_(machine), resets_(resets), now_(now) {}

  std::int64_t Worth(std::int32_t serveId, std::int64_t bet) const;
  std::vector<msg::Sub<Slot2::TJpWin>> Shown(std::int64_t bet) const;  // all of them, as a feature freezes them
  Slot2::TJpWin Win(std::int32_t serveId, std::int64_t bet);           // and it begins anew
  void WinIn(Slot2::TBonusGame& game, std::int32_t serveId, std::int64_t bet);  // it counts to the bonus
  std::vector<std::int64_t> won;                                                // coins of each that was won
  bool hasPaidClosed = false;                                                   // one that its bet doesn't open

 private:
  std::size_t IndexOf(std::int32_t serveId) const;
  bool IsOpen(std::size_t index, std::int64_t bet) const;

  const SlotMachine& machine_;
  std::vector<std::int64_t>& resets_;
  std::int64_t now_;
};
