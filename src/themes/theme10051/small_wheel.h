#pragma once
// The wheel behind the frogs, which turns slowly. In the base game it is the white frog's, in free games another one.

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
  Task<> Improve(std::vector<int> sectors);  // turns to the last sector that has become better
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
