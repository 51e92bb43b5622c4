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

class PlayerJackpots {
 public:
  // `resets`: when the player has won each jackpot last, in Unix seconds. Jackpots grow from that time on.
  PlayerJackpots(const SlotMachine& machine, std::vector<std::int64_t>& resets, std::int64_t now)
      : machine_(machine), resets_(resets), now_(now) {}

  std::int64_t Worth(std::int32_t serveId, std::int64_t bet) const;
  // values of all jackpots, to be shown unchanged during a feature
  std::vector<msg::Sub<Slot2::TJpWin>> Shown(std::int64_t bet) const;
  Slot2::TJpWin Win(std::int32_t serveId, std::int64_t bet);  // pays the jackpot, and resets it
  // pays and resets the jackpot, and adds it to the bonus game
  void WinIn(Slot2::TBonusGame& game, std::int32_t serveId, std::int64_t bet);
  std::vector<std::int64_t> won;  // coins of the jackpots that were won
  // True if a jackpot was paid although the bet is too low for it. MachineSession then draws the spin or feature again.
  bool hasPaidClosed = false;

 private:
  std::size_t IndexOf(std::int32_t serveId) const;
  bool IsOpen(std::size_t index, std::int64_t bet) const;

  const SlotMachine& machine_;
  std::vector<std::int64_t>& resets_;
  std::int64_t now_;
};
