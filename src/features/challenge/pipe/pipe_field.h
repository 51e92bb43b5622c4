#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The three pipes of a level: winding ways from a tap to what waits for the water.
class PipeField : public AbstractMonoController {
 public:
  void Build(int level);
  void Show(int pipe, int laid);
  // The piece for the joint of that number shows itself there. One that was won for another pipe changes its colour.
  Task<> Bring(int pipe, int won, int joint, Vec3 place);
  Task<> Lay(int pipe, int from, int to);  // it flies to the first of these joints, and the others follow
  Task<> ShowKey(int pipe, int laid);      // it came with one of the last joints
  Task<> Flow(int pipe);                   // it is whole
  static Color ColorOf(int pipe);
  static const char* HappyGoal(int level);  // the picture of what the water has reached

 private:
  static void Paint(const Node& joint, int pipe, bool isLaid);
  void Count(int pipe, int laid);
  void PlaceKey(int pipe, int joint, float scale);
  Elements<Node> lanes_{*this, "Lane{}", 3, 1};
  Elements<Image> goals_{*this, "Goal{}", 3, 1};
  Element<Node> key_{*this, "Key"};
  Prototype<Node> pbJoint{*this, "pbJoint"};
  Ref<Node> piece_;                             // that is on its way
  std::vector<std::vector<Ref<Node>>> joints_;  // of each pipe
  int level_ = 1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
