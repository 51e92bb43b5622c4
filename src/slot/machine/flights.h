#pragma once
// What flies from the reels into a meter, a box or the balance, and the walk that pays a feature's prizes one by one.

#include <functional>
#include <vector>

#include "engine/element.h"
#include "protocol/message.h"
#include "rules/cells.h"
#include "slot/machine/kept_place.h"

struct Flight {
  AssetRef<Template> what;
  Ref<Node> layer, to;
  float rest = 0.3F, way = 0.8F, apart = 0;  // seconds: it swells, flies, and the next one begins so much later
  float small = 0.4F;                        // its size at the end
  std::function<void(std::size_t which)> arrived;
};
Task<> Fly(std::vector<Vec3> from, Flight flight);  // until the last one has arrived
// A copy of something on the screen, above all panels. It may arrive when its machine has been left.
constexpr float kCopyFlies = 0.5F;  // seconds
void FlyCopy(const Node& what, Vec3 from, const Node& to, std::function<void()> arrived = {},
             float seconds = kCopyFlies);

struct WonJackpot : msg::Sub<Slot2::TJpWin> {
  bool isTold = false;  // he has collected it before he left
};
// A feature's jackpots. Those of a tier come in the order in which they are shown.
class JackpotWins {
 public:
  explicit JackpotWins(std::vector<msg::Sub<Slot2::TJpWin>> all = {}) : left_(std::move(all)) {}
  WonJackpot Next(int jackpot);                            // none when it has no more, or for a negative number
  WonJackpot NextOrAtRest(int jackpot, std::int64_t bet);  // which it pays when it has no more

 private:
  std::vector<msg::Sub<Slot2::TJpWin>> left_;
  ToldJackpots told_;
};

// What one pays that stands still, or begins anew: so many bets.
msg::Sub<Slot2::TJpWin> JackpotAtRest(int jackpot, std::int64_t bet);

struct Prize {
  Cell at;
  std::int64_t coins = 0;
  WonJackpot jackpot;  // when it is one
  std::int64_t Worth() const;
};

// Pays from cell to cell. What he has been shown before he left counts at once.
struct PrizeWalk {
  std::function<Task<>(Prize prize)> show;         // its flight, a jackpot's dialog
  std::function<void(std::int64_t coins)> pay;     // it joins what he sees of his win
  std::function<void(const Prize& prize)> passed;  // he had seen it before
  float rests = 0;                                 // seconds from there until the next one is shown
};
Task<> PayPrizes(std::vector<Prize> prizes, KeptPlace<>& paid, PrizeWalk walk);
