#pragma once
// Two rings that turn before the reels: the outer one says how many free games there are, or brings GRAND, and the
// inner one on how many rows they are played.

#include "api/bases.h"
#include "engine/ui.h"

namespace Theme10021 {

class RingWheel : public AbstractMonoController {
 public:
  static constexpr int kGrandOnRing = 1;
  void DrawFaces();                  // before it is wanted
  Task<> Turn(int games, int rows);  // until both stand
  Task<> Leave();

 private:
  Element<Node> root{*this, "WheelRoot"}, shine{*this, "WheelShine"};
  Element<Image> outer{*this, "WheelOuter"}, inner{*this, "WheelInner"};
  Element<Text> title{*this, "WheelTitle"};
};

}  // namespace Theme10021
