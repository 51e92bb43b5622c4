#pragma once
// The steps from one line to ten, each with what it pays, and a mark on the one that the player has reached.

#include "engine/element.h"
#include "engine/ui.h"
#include "features/bingo/bingo_panels.h"

class BingoLadder : public Component {
 public:
  static constexpr int kSteps = 10;

  void Show(const BingoPrizes& prizes);
  void Raise(const BingoPrizes& from, const BingoPrizes& to);  // the amounts roll
  void Reach(int lines);                                       // at once
  void Climb(int from, int to);                                // step by step

 private:
  void Mark(int step);
  void StandStill();

  Elements<Node> steps_{*this, "line_{}", kSteps};
  Element<Node> mark_{*this, "Level_LOOP"}, star_{*this, "Level_TW"}, burst_{*this, "Level_Unlock"};
  Ref<Tween> climb_;
};
