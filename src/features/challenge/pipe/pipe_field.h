#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The three pipes of a level. The player wins their pieces ("joints") one by one. One piece has a key to a chest.
class PipeField : public AbstractMonoController {
 public:
  void Build(int level);
  void Show(int pipe, int laid);
  void ShowPiece(int pipe, int joint, Vec3 place);  // shows a new piece for this joint of the pipe at `place`
  Task<> ChangePiece(int pipe, int joint);          // changes the new piece into one for another pipe
  // Adds pieces to the pipe, at the positions `from` to `to` - 1. The piece that ShowPiece has shown flies to the first
  // position.
  Task<> Lay(int pipe, int from, int to);
  Task<> ShowKey(int pipe, int laid);  // shows that the player gets the key at the pipe's newest piece
  Task<> Flow(int pipe);               // shows how water runs through the finished pipe
  static Color ColorOf(int pipe);
  static const char* HappyGoal(int level);  // picture of what the pipe leads to, such as a flower, once it has water

 private:
  static void Paint(const Node& joint, int pipe, bool isLaid);
  void ShowCount(int pipe, int laid);
  void PlaceKey(int pipe, int joint, float scale);
  Elements<Node> lanes_{*this, "Lane{}", 3, 1};
  Elements<Image> goals_{*this, "Goal{}", 3, 1};
  Element<Node> key_{*this, "Key"};
  Prototype<Node> pbJoint{*this, "pbJoint"};
  Ref<Node> piece_;  // the piece that ShowPiece shows, until it is part of a pipe; null: none
  void ShapePiece(int pipe, int joint);
  std::vector<std::vector<Ref<Node>>> joints_;  // the pieces of each of the three pipes
  int level_ = 1;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
