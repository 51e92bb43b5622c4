#pragma once
// The three pumpkins above the reels. They collect candies, and win free games when they open.

#include "engine/element.h"
#include "rules/theme10020/candies.h"
#include "themes/theme10020/stacks.h"

namespace Theme10020 {

class Patch : public AbstractMonoController {
 public:
  void Show(const Candies::Pumpkins& now);  // shows the pumpkins' levels and contents, without animation
  // Lets candies fly into the pumpkins. `arrived` isn't called if the player has changed the bet.
  void Collect(const std::vector<Special>& candies, Candies::Pumpkins after, std::function<void()> arrived);
  Task<> Open(Candies::Played played);  // animates the pumpkins that open, and so win free games
  void Dim(Candies::Played played);     // darkens the pumpkins that haven't won the free games
  void Light();                         // lights all pumpkins again
  const std::array<int, Candies::kColours>& Levels() const { return shown_.levels; }

 private:
  Elements<Node> pumpkins{*this, "Pumpkin{}", Candies::kColours}, boards{*this, "Board{}", Candies::kColours},
      some{*this, "Some{}", Candies::kColours}, full{*this, "Full{}", Candies::kColours},
      cuts{*this, "Cut{}", Candies::kMaxCuts + 1};
  Elements<Skeleton> bodies{*this, "Body{}", Candies::kColours};
  Element<Text> spins{*this, "MoreSpins"}, more{*this, "MoreBets"};
  Candies::Pumpkins shown_;
  // Increased by each call of `Show`. Delayed animations that began before the call then stop.
  int showCount_ = 0;

  void ShowLevel(int pumpkin, int level);
  void ShowGoods(const Candies::Pumpkins& now);
};

}  // namespace Theme10020
