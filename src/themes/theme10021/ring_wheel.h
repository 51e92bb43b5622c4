#pragma once
// The wheel that sets the number of free games and the number of rows.

#include "api/base_classes.h"
#include "engine/ui.h"

namespace Theme10021 {

class RingWheel : public AbstractMonoController {
 public:
  static constexpr int kGrandOnRing = 1;
  void DrawFaces();                  // prepares the rings' pictures, so that the wheel opens without delay
  Task<> Turn(int games, int rows);  // ends when both rings have stopped and the result was shown
  Task<> Leave();

 private:
  Element<Node> root{*this, "WheelRoot"}, shine{*this, "WheelShine"};
  Element<Image> outer{*this, "WheelOuter"}, inner{*this, "WheelInner"};
  Element<Text> title{*this, "WheelTitle"};
};

}  // namespace Theme10021
