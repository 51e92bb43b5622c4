#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The three pipes of a level: winding ways from a tap to what waits for the water.
class PipeField : public AbstractMonoController {
 public:
  void Build(int level);
  void Show(int pipe, int laid);
  Task<> Lay(int pipe, int from, int to);  // the joints from the number `from` on, one after the other
  Task<> Flow(int pipe);                   // it is whole
  Vec3 EndOf(int pipe, int laid) const;    // where its next joint will be
  static Color ColorOf(int pipe);
  static const char* HappyGoal(int level);  // the picture of what the water has reached

 private:
  static void Paint(const Node& joint, int pipe, bool isLaid);
  Elements<Node> lanes_{*this, "Lane{}", 3, 1};
  Elements<Image> goals_{*this, "Goal{}", 3, 1};
  Prototype<Node> pbJoint{*this, "pbJoint"};
  std::vector<std::vector<Ref<Node>>> joints_;  // of each pipe
  int level_ = 1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
