#pragma once
// A game in which the player cuts flying fruits. Each cut wins the next prize, whichever fruit it is.

#include "engine/element.h"
#include "slot/machine/saved_progress.h"

namespace Theme10008 {

class FruitPick : public AbstractMonoController {
 public:
  // Lets the player cut fruits until all prizes are won. `cuts`: number of fruits already cut.
  Task<> Play(std::vector<std::int64_t> values, SavedProgress<>& cuts);

 private:
  static constexpr int kFruits = 12;  // enough for all that are in the air at the same time
  Elements<Button> fruits{*this, "Fruit{}", kFruits};
  Element<Text> textSum{*this, "TextFruitSum"}, textCut{*this, "TextCut"};
  Element<Button> start{*this, "FruitStart"};

  struct Flight {
    Vec2 speed;
    float turn = 0;  // in degrees per second
  };
  std::array<Flight, kFruits> flights_;
  TimerId throws_;

  void OnFrame() override;
  Task<> Begin();
  void Throw();  // throws any fruit that isn't in the air
  void Burst(const Node& fruit);
  void ShowCut(int fruit, std::int64_t value, std::int64_t sum);
};

}  // namespace Theme10008
