#pragma once
// The small wheel behind the frogs, which turns slowly. In the base game, it shows the sectors of the white frog's
// wheel, which improve with the frog's food. In free games, it shows the wheel that adds spins or frogs.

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
  // Shows these sectors, and turns to the one that the white frog's food has improved: it has more coins, or free games
  // with one more frog.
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
