#pragma once
// The fifteen prizes above the reels: nine amounts and six jackpots, each with its multiplier.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/theme10062/zombie_lab.h"

namespace Theme10062 {

class Prizes : public AbstractMonoController {
 public:
  void Show(std::int64_t bet, const std::vector<int>& times);
  // raises a prize's multiplier to `times`; `from`: position of the symbol that does this
  Task<> Raise(int prize, int times, Vec3 from);
  // Lightning from a symbol at `from` strikes the prize, which then stays enlarged for `seen` seconds.
  Task<> Take(int prize, Vec3 from, float seen);

 private:
  Elements<Node> prizes{*this, "Prize{}", ZombieLab::kPrizes}, badges{*this, "Badge{}", ZombieLab::kPrizes};
  Elements<Text> amounts{*this, "Amount{}", ZombieLab::kAmounts}, times{*this, "Times{}", ZombieLab::kPrizes};
  Element<Node> glow{*this, "PrizeGlow"};
  Prototype<Node> bolt{*this, "Bolt"};

  void ShowTimes(int prize, int count);
  void Swell(int prize, float seconds);
  void Shrink(int prize);
  void Strike(Vec3 from, int prize);
};

}  // namespace Theme10062
