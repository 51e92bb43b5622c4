#pragma once
// The bag and the hat: each snake fills one of them by a step. The server says which, and how full they are.

#include "engine/ui.h"
#include "slot/machine/machine_view.h"

namespace Theme10024 {

class Meters : public AbstractMonoController {
 public:
  enum Meter { Bag, Hat };
  static constexpr int kFull = 5;

  void Show(Meter meter, int level);
  // Lets snakes fly from the reels into the meter. If its level rises, it switches on more lights, `lights` seconds
  // after the snakes have started.
  Task<> Feed(Meter meter, std::vector<Vec3> snakes, int level, float lights);
  Task<> Shine(Meter meter);  // shows that the meter is full; ends when the light appears

 private:
  Elements<Node> bagLight{*this, "BagLight{}", kFull}, hatLight{*this, "HatLight{}", kFull};
  Elements<Node> shines{*this, "MeterShine{}", 2};
  Elements<Node> pictures{*this, "MeterPicture{}", 2};
  Element<Node> flying{*this, "FlyingSnake"};

  int shown_[2] = {};
};

}  // namespace Theme10024
