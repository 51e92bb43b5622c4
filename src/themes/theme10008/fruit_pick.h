#pragma once
// Fruits fly up, and he cuts them. Each cut brings the next value, whichever fruit it was. With the last one all burst.

#include "engine/element.h"
#include "slot/machine/kept_place.h"

namespace Theme10008 {

class FruitPick : public AbstractMonoController {
 public:
  // `cuts`: how many he has made. Ends when their sum may leave; the page stays.
  Task<> Play(std::vector<std::int64_t> values, KeptPlace<>& cuts);

 private:
  static constexpr int kFruits = 5;
  Elements<Button> fruits{*this, "Fruit{}", kFruits};
  Element<Text> textSum{*this, "TextFruitSum"}, textCut{*this, "TextCut"};
  Element<Button> start{*this, "FruitStart"};

  struct Flight {
    Vec2 speed;
    float turn = 0, waits = 0;  // degrees a second; seconds before it comes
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
