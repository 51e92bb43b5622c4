#pragma once
// Lets symbols fly from the reels to a meter or a total, and pays a feature's prizes one by one.

#include <functional>
#include <vector>

#include "engine/element.h"
#include "protocol/message.h"
#include "rules/cells.h"
#include "slot/machine/saved_progress.h"

struct Flight {
  AssetRef<Template> what;
  Ref<Node> layer, to;
  // In seconds:
  //  rest: how long a symbol swells before its flight
  //  flightTime: how long it flies
  //  apart: from one symbol's start to the next one's
  float rest = 0.3F, flightTime = 0.8F, apart = 0;
  float small = 0.4F;  // size at the end of the flight
  std::function<void(std::size_t which)> arrived;
};
Task<> Fly(std::vector<Vec3> from, Flight flight);  // ends when the last symbol has arrived
constexpr float kCopyFlies = 0.5F;                  // seconds for which FlyCopy lets a copy of a node fly
void FlyCopy(const Node& what, Vec3 from, const Node& to, std::function<void()> arrived = {},
             float seconds = kCopyFlies);

struct WonJackpot : msg::Sub<Slot2::TJpWin> {
  bool isTold = false;  // true: the player collected this jackpot before re-entry
};
// The jackpots that a feature has won, in the order in which they are shown.
class JackpotWins {
 public:
  explicit JackpotWins(std::vector<msg::Sub<Slot2::TJpWin>> all = {}) : left_(std::move(all)) {}
  // Returns the next win of this jackpot; none if no win is left.
  WonJackpot Next(int jackpot);
  // Like Next, but returns the jackpot's lowest amount if no win is left.
  WonJackpot NextOrReset(int jackpot, std::int64_t bet);

 private:
  std::vector<msg::Sub<Slot2::TJpWin>> left_;
  SeenJackpots told_;
};

// Returns a jackpot's lowest amount, which depends on the bet.
msg::Sub<Slot2::TJpWin> JackpotResetValue(int jackpot, std::int64_t bet);

struct Prize {
  Cell at;
  std::int64_t coins = 0;
  WonJackpot jackpot;  // none: the prize is coins
  std::int64_t Worth() const;
};

// How PayPrizes shows a feature's prizes.
struct PrizeSequence {
  std::function<Task<>(Prize prize)> show;         // shows a prize: its flight, or a jackpot's dialog
  std::function<void(std::int64_t coins)> pay;     // adds a prize to the win that is shown
  std::function<void(const Prize& prize)> passed;  // replaces `show` for a prize seen before re-entry
  float pauseTime = 0;                             // seconds between two prizes
};
Task<> PayPrizes(std::vector<Prize> prizes, SavedProgress<>& paid, PrizeSequence walk);
