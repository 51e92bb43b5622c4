#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The three pipes of a level, each of which leads from a tap to a goal that needs water.
class PipeField : public AbstractMonoController {
 public:
  void Build(int level);
  void Show(int pipe, int laid);
  // Shows a won piece at `place`, in the shape of the next joint of `pipe`. If it was won for another pipe, the piece
  // changes its colour.
  Task<> ShowPiece(int pipe, int won, int joint, Vec3 place);
  // Lays the joints from `from` to `to` - 1. The won piece flies to the first of them.
  Task<> Lay(int pipe, int from, int to);
  Task<> ShowKey(int pipe, int laid);  // shows the key that a new joint has reached
  Task<> Flow(int pipe);               // lets water run through the finished pipe
  static Color ColorOf(int pipe);
  static const char* HappyGoal(int level);  // picture of the goal with water

 private:
  static void Paint(const Node& joint, int pipe, bool isLaid);
  void ShowCount(int pipe, int laid);
  void PlaceKey(int pipe, int joint, float scale);
  Elements<Node> lanes_{*this, "Lane{}", 3, 1};
  Elements<Image> goals_{*this, "Goal{}", 3, 1};
  Element<Node> key_{*this, "Key"};
  Prototype<Node> pbJoint{*this, "pbJoint"};
  Ref<Node> piece_;                             // the won piece, until it is laid
  std::vector<std::vector<Ref<Node>>> joints_;  // of each pipe
  int level_ = 1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
