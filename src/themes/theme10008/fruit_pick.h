#pragma once
// Fruits fly up, and the player cuts them. Each cut wins the next value, whichever fruit it is. After the last cut, all
// fruits burst.

#include "engine/element.h"
#include "slot/machine/saved_progress.h"

namespace Theme10008 {

class FruitPick : public AbstractMonoController {
 public:
  // `cuts`: number of cuts so far. Ends when the sum can fly to the reels; the page stays open.
  Task<> Play(std::vector<std::int64_t> values, SavedProgress<>& cuts);

 private:
  static constexpr int kFruits = 5;
  Elements<Button> fruits{*this, "Fruit{}", kFruits};
  Element<Text> textSum{*this, "TextFruitSum"}, textCut{*this, "TextCut"};
  Element<Button> start{*this, "FruitStart"};

  struct Flight {
    Vec2 speed;
    float turn = 0, waits = 0;  // degrees per second; seconds until the fruit comes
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
