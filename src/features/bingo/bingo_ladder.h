#pragma once
// A ladder with the prizes for one to ten lines. A mark shows the step that the player has reached.

#include "engine/element.h"
#include "engine/ui.h"
#include "features/bingo/bingo_panels.h"

class BingoLadder : public Component {
 public:
  static constexpr int kSteps = 10;

  void Show(const BingoPrizes& prizes);
  // Replaces the prizes, and lets the numbers count up or down to the new amounts.
  void Raise(const BingoPrizes& from, const BingoPrizes& to);
  void Reach(int lines);         // moves the mark to the step for this number of lines, without an animation
  void Climb(int from, int to);  // lights up the new steps one by one, then moves the mark to the last one

 private:
  void Mark(int step);
  void Stop();
  Task<> ShowClimb(int from, int to);
  static void LightUp(Node& step);

  Elements<Node> steps_{*this, "line_{}", kSteps};
  Element<Node> mark_{*this, "Level_LOOP"}, star_{*this, "Level_TW"}, burst_{*this, "Level_Unlock"};
  RoutineId climb_;
};
