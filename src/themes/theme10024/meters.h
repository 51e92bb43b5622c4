#pragma once
// The two meters above the reels, a bag and a hat. Landed snakes fill the meters.

#include "engine/ui.h"
#include "slot/machine/machine_view.h"

namespace Theme10024 {

class Meters : public AbstractMonoController {
 public:
  enum Meter { Bag, Hat };
  static constexpr int kFull = 5;

  void Show(Meter meter, int level);
  // Lets snakes fly from the reels into the meter.
  // - level: number of lights that are on afterwards
  // - lights: delay of the new lights, in seconds
  Task<> Feed(Meter meter, std::vector<Vec3> snakes, int level, float lights);
  Task<> Shine(Meter meter);  // highlights the full meter; ends as soon as the highlight appears

 private:
  Elements<Node> bagLight{*this, "BagLight{}", kFull}, hatLight{*this, "HatLight{}", kFull};
  Elements<Node> shines{*this, "MeterShine{}", 2};
  Elements<Node> pictures{*this, "MeterPicture{}", 2};
  Element<Node> flying{*this, "FlyingSnake"};

  int shown_[2] = {};
};

}  // namespace Theme10024
