#pragma once
// Multiplies the coins on the reels, and lets coins fly into a total.

#include <span>

#include "slot/board/slot_game.h"
#include "slot/machine/flights.h"
#include "themes/theme10025/define.h"

namespace Theme10025 {

void Play(const std::string& sound);
void HearCoins(SlotGame& board, int reel);  // plays the coins' landing sound if coins have landed on this reel

// Shows the multiplied value on a coin. A jackpot shows the multiplier instead: "3X".
void ShowTimes(const Node& symbol, int id, int times);

// Hands out the jackpots of a server reply one by one.
class JackpotsWon {
 public:
  // Returns the sum of the next `times` wins of this jackpot, or null if no wins are left.
  msg::Sub<Slot2::TJpWin> Next(std::span<const msg::Sub<Slot2::TJpWin>> all, int jackpot, int times = 1);

 private:
  std::map<int, int> used_;
};

constexpr float kValueDelay = 0.95F;  // seconds from a multiplier's hit until the coins show their multiplied value

// Lets the multiplier fly to each coin. If `isRespinWon` is true, leaves out jackpots, because the respin pays them.
Task<> MultiplyCoins(SlotGame& board, const Node& multiplier, int times, bool isRespinWon);
// shows the coins' multiplied values without animation, for re-entry
void ShowMultiplied(SlotGame& board, int times, bool isRespinWon);
Task<> BringRespin(SlotGame& board, int times, float seconds);  // highlights the coins that start the respin
struct Gathering {
  std::span<const int> order;  // the reels, in the order in which their coins fly
  int times = 1;
  Ref<Node> to;
  std::vector<msg::Sub<Slot2::TJpWin>> jackpots;
  const char *fly, *hit;  // the sounds of coins that fly, and of coins that arrive
  // adds coins to a total: called for each jackpot, then once for all coins
  std::function<void(std::int64_t coins)> joins;
};
Task<> GatherCoins(SlotGame& board, Gathering how);

}  // namespace Theme10025
