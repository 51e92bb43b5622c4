#pragma once
// The small wheel behind the frogs, which shows the prizes of the wheel game.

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
  // Turns to the prize that has just improved, and shows the new prize.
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
