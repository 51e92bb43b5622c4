#pragma once
// Fruits fly up, and the player cuts them. Each cut wins the next value, whichever fruit it is. After the last cut, all
// fruits burst.

#include "engine/element.h"
#include "slot/machine/saved_progress.h"

namespace Theme10008 {

class FruitPick : public AbstractMonoController {
 public:
  // Lets the player cut one fruit after the other. `cuts`: number of fruits that the player has cut so far. Ends when
  // the sum of all values is shown. The page stays open, because the sum flies from there to the reels.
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
