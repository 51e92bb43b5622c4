#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/board/slot_game.h"
#include "themes/theme10011/define.h"

namespace Theme10011 {

// Frames around the tall scatters. Each cell in a frame wins free spins.
class Frames : public AbstractMonoController {
 public:
  static constexpr float kPointTime = 1.18F;  // duration of ShowDirection, in seconds
  Task<> Count(SlotGame& board, float seen);  // counts up the free spins; `seen`: seconds for which the sum stays
  Task<> ShowDirection(SlotGame& board, bool isDown);  // an arrow shows in which direction the first reel will move on
  void Clear();

 private:
  Element<Node> layer{*this, "FrameLayer"}, banner{*this, "FreeBan"}, arrow{*this, "NudgeArrow"},
      tableMeter{*this, "TableMeter"};
  Element<Text> textSpins{*this, "FreeTimes"};
};

}  // namespace Theme10011
