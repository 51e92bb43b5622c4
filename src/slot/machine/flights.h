#pragma once
// Fly and FlyCopy let symbols fly from the reels into a meter, a box or the balance. PayPrizes pays a feature's prizes
// one by one.

#include <functional>
#include <vector>

#include "engine/element.h"
#include "protocol/message.h"
#include "rules/cells.h"
#include "slot/machine/saved_progress.h"

struct Flight {
  AssetRef<Template> what;
  Ref<Node> layer, to;
  // Times in seconds. `rest`: how long a symbol swells before its flight. `flightTime`: how long it flies. `apart`:
  // from the start of one symbol's flight to the start of the next symbol's.
  float rest = 0.3F, flightTime = 0.8F, apart = 0;
  float small = 0.4F;  // size at the end of the flight
  std::function<void(std::size_t which)> arrived;
};
Task<> Fly(std::vector<Vec3> from, Flight flight);  // ends when the last one has arrived
// FlyCopy lets a copy of a node fly across the screen, above all panels. The copy flies on if the player leaves the
// machine.
constexpr float kCopyFlies = 0.5F;  // seconds for which the copy flies
void FlyCopy(const Node& what, Vec3 from, const Node& to, std::function<void()> arrived = {},
             float seconds = kCopyFlies);

struct WonJackpot : msg::Sub<Slot2::TJpWin> {
  bool isTold = false;  // true: the player collected this jackpot before re-entry
};
// A feature's jackpots. If one was won several times, its wins come in the order in which they are shown.
class JackpotWins {
 public:
  explicit JackpotWins(std::vector<msg::Sub<Slot2::TJpWin>> all = {}) : left_(std::move(all)) {}
  // Returns the next win of this jackpot. Returns none if all its wins were returned already, or if `jackpot` is -1.
  WonJackpot Next(int jackpot);
  // like Next, but the jackpot's lowest amount if there are no more wins
  WonJackpot NextOrReset(int jackpot, std::int64_t bet);

 private:
  std::vector<msg::Sub<Slot2::TJpWin>> left_;
  SeenJackpots told_;
};

// Returns the lowest amount of a jackpot, a multiple of the bet.
msg::Sub<Slot2::TJpWin> JackpotResetValue(int jackpot, std::int64_t bet);

struct Prize {
  Cell at;
  std::int64_t coins = 0;
  WonJackpot jackpot;  // none: the prize is coins
  std::int64_t Worth() const;
};

// Shows a feature's prizes for PayPrizes. Prizes that the player saw before re-entry are only counted.
struct PrizeSequence {
  std::function<Task<>(Prize prize)> show;         // shows a prize: its flight, or a jackpot's dialog
  std::function<void(std::int64_t coins)> pay;     // adds a prize to the win that is shown
  std::function<void(const Prize& prize)> passed;  // replaces `show` for a prize seen before re-entry
  float pauseTime = 0;                             // seconds between two prizes
};
Task<> PayPrizes(std::vector<Prize> prizes, SavedProgress<>& paid, PrizeSequence walk);
