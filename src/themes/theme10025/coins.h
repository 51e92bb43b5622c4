#pragma once
// What coins do on all boards: they are multiplied, and they fly into a total.

#include <span>

#include "slot/board/slot_game.h"
#include "slot/machine/flights.h"
#include "themes/theme10025/define.h"

namespace Theme10025 {

void Play(const std::string& sound);
void HearCoins(SlotGame& board, int reel);  // if there are any on it

// Shows a coin with so many times its worth, a jackpot with "X3".
void ShowTimes(const Node& symbol, int id, int times);

// The jackpots that an answer has won, in their order.
class JackpotsWon {
 public:
  // So many of one kind in one; none when the server has sent none.
  msg::Sub<Slot2::TJpWin> Next(std::span<const msg::Sub<Slot2::TJpWin>> all, int jackpot, int times = 1);

 private:
  std::map<int, int> used_;
};

constexpr float kUntilItCounts = 0.95F;  // seconds from a multiplier's hit until the coins are worth more

// Those in a board's window. The multiplier flies to each of them. When they bring a respin, jackpots stay as they are:
// it pays them once.
Task<> MultiplyCoins(SlotGame& board, const Node& multiplier, int times, bool bringRespin);
void ShowMultiplied(SlotGame& board, int times, bool bringRespin);  // as he has left them
Task<> BringRespin(SlotGame& board, int times, float seconds);      // they come forward, as multiplied as they are
struct Gathering {
  std::span<const int> order;  // of the reels
  int times = 1;
  Ref<Node> to;
  std::vector<msg::Sub<Slot2::TJpWin>> jackpots;
  const char *fly, *hit;                          // sounds
  std::function<void(std::int64_t coins)> joins;  // each jackpot, and then all coins together
};
Task<> GatherCoins(SlotGame& board, Gathering how);

}  // namespace Theme10025
