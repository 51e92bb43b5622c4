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
  static constexpr int kFruits = 5;
  Elements<Button> fruits{*this, "Fruit{}", kFruits};
  Element<Text> textSum{*this, "TextFruitSum"}, textCut{*this, "TextCut"};
  Element<Button> start{*this, "FruitStart"};

  struct Flight {
    Vec2 speed;
    float turn = 0, waits = 0;  // `turn` in degrees per second; `waits`: seconds until the fruit comes
  };
  std::array<Flight, kFruits> flights_;
  bool areFlying_ = false;

  void OnFrame() override;
  Task<> Begin();
  void Throw(int fruit, float waits);
  void Burst(const Node& fruit);
  void ShowCut(int fruit, std::int64_t value, std::int64_t sum);
};

}  // namespace Theme10008
