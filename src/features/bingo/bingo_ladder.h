#pragma once
// The prizes for one to ten lines, as steps, with a mark on the step that the player has reached.

#include "engine/element.h"
#include "engine/ui.h"
#include "features/bingo/bingo_panels.h"

class BingoLadder : public Component {
 public:
  static constexpr int kSteps = 10;

  void Show(const BingoPrizes& prizes);
  // Lets the amounts count from one set of prizes to the other.
  void Raise(const BingoPrizes& from, const BingoPrizes& to);
  void Reach(int lines);         // moves the mark at once
  void Climb(int from, int to);  // lights up the new steps, then moves the mark

 private:
  void Mark(int step);
  void Stop();
  Task<> ShowClimb(int from, int to);
  static void LightUp(Node& step);

  Elements<Node> steps_{*this, "line_{}", kSteps};
  Element<Node> mark_{*this, "Level_LOOP"}, star_{*this, "Level_TW"}, burst_{*this, "Level_Unlock"};
  RoutineId climb_;
};
