#pragma once
// The three pumpkins above the reels: how full each one is, and what its free games would be like at this bet.

#include "engine/element.h"
#include "rules/theme10020/candies.h"
#include "themes/theme10020/stacks.h"

namespace Theme10020 {

class Patch : public AbstractMonoController {
 public:
  void Show(const Candies::Pumpkins& now);  // at once
  // They fly in, and the pumpkins then show what is in them. `arrived`: unless he has chosen another bet meanwhile.
  void Collect(const std::vector<Special>& candies, const Candies::Pumpkins& after, std::function<void()> arrived);
  Task<> Open(Candies::Played played);  // free games begin: those that bring them dance
  void Dim(Candies::Played played);     // all others stay dark
  void Light();                         // all are there again
  const std::array<int, Candies::kColours>& Levels() const { return shown_.levels; }

 private:
  Elements<Node> pumpkins{*this, "Pumpkin{}", Candies::kColours}, boards{*this, "Board{}", Candies::kColours},
      some{*this, "Some{}", Candies::kColours}, full{*this, "Full{}", Candies::kColours},
      cuts{*this, "Cut{}", Candies::kMostCuts + 1};
  Elements<Skeleton> bodies{*this, "Body{}", Candies::kColours};
  Element<Text> spins{*this, "MoreSpins"}, more{*this, "MoreBets"};
  Candies::Pumpkins shown_;
  int times_ = 0;  // that it has shown anything: candy that arrives later belongs to another bet

  void ShowLevel(int pumpkin, int level);
  void ShowGoods(const Candies::Pumpkins& now);
};

}  // namespace Theme10020
