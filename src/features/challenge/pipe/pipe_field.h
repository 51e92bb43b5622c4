#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The three pipes of a level. Each pipe leads from a tap to a goal that needs water. The player wins the pipes' pieces,
// which are called joints. One joint of a level has a key that opens a chest.
class PipeField : public AbstractMonoController {
 public:
  void Build(int level);
  void Show(int pipe, int laid);
  // Shows a won joint at `place`, before it is added to `pipe` at the position `joint`. `won`: the pipe for which it
  // was won. If the player has chosen another pipe, the joint changes from the colour of `won` to that of `pipe`.
  Task<> ShowPiece(int pipe, int won, int joint, Vec3 place);
  // Adds the joints `from` to `to` - 1 to the pipe. The won piece flies to the first of them.
  Task<> Lay(int pipe, int from, int to);
  Task<> ShowKey(int pipe, int laid);  // shows the key to a chest, which the newest joint has reached
  Task<> Flow(int pipe);               // shows how water runs through the finished pipe
  static Color ColorOf(int pipe);
  static const char* HappyGoal(int level);  // picture of the level's goal once it has water

 private:
  static void Paint(const Node& joint, int pipe, bool isLaid);
  void ShowCount(int pipe, int laid);
  void PlaceKey(int pipe, int joint, float scale);
  Elements<Node> lanes_{*this, "Lane{}", 3, 1};
  Elements<Image> goals_{*this, "Goal{}", 3, 1};
  Element<Node> key_{*this, "Key"};
  Prototype<Node> pbJoint{*this, "pbJoint"};
  Ref<Node> piece_;                             // the won piece, until it has become a joint of a pipe; null: none
  std::vector<std::vector<Ref<Node>>> joints_;  // the joints of each of the three pipes
  int level_ = 1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
