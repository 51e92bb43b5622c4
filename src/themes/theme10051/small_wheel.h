#pragma once
// The small wheel behind the frogs, which turns slowly. It shows what the player can win when the wheel comes to the
// front. In the base game, this is the white frog's wheel, and its prizes get better when this frog eats. In free
// games, it is a wheel that adds spins or frogs.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/wheels/wheel_face.h"

namespace Theme10051 {

struct Wheel {
  AssetRef<Sprite> face;
  std::vector<float> angles, pegs;  // positions of the sectors, and of the pegs between them, in degrees
};
Wheel WhitesWheel(const std::vector<int>& sectors, std::int64_t bet);
Wheel FreeWheel(const std::vector<int>& sectors);

class SmallWheel : public AbstractMonoController {
 public:
  void Show(const std::vector<int>& sectors);
  void ShowFree(const std::vector<int>& sectors);
  // Shows that a prize on the white frog's wheel has improved, because this frog has eaten. Turns to the prize's
  // sector, which now has more coins, or free games with one more frog.
  Task<> Improve(std::vector<int> sectors);
  void SetVisible(bool isSeen);
  const std::vector<int>& Sectors() const { return sectors_; }

 private:
  Element<Image> face{*this, "SmallFace"};
  Element<Text> more{*this, "More"};
  void Put(Wheel wheel);
  std::vector<int> sectors_;
  std::int64_t bet_ = 0;
};

}  // namespace Theme10051
