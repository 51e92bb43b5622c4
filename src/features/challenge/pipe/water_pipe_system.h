#pragma once

#include "api/game_app.h"
#include "rules/pipe_board.h"

enum class PopScene;
namespace PlatEvent {
struct PipeGame;
struct RewardInfo;
struct Rsp_PipeStartTurn;
}  // namespace PlatEvent

class WaterPipeModel : public AbstractModel {
 public:
  static WaterPipeModel& Instance();
  msg::Sub<PlatEvent::PipeGame>& GameInfo() { return gameInfo_; }

  // Returns how many pieces ("joints") of a pipe the player has won in the current level. Pipes are numbered from 1.
  int Laid(int pipe) const;
  // Adds the pieces that a turn has won to `pipe`: as many as the multiplier that the player has set.
  void Lay(int pipe);
  int FullPipe() const;  // number of the finished pipe, counted from 1; 0: no pipe is finished
  static msg::Sub<PlatEvent::RewardInfo> PaidBy(const PlatEvent::Rsp_PipeStartTurn& turn);

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::PipeGame> gameInfo_;
};

// Invites the player to the pipe game at login, once a week.
class WaterPipeSystem : public AbstractSystem {
 public:
  bool ShowPop(PopScene at);  // returns true if the invitation opens

 private:
  void OnInit() override {}
  bool Poped();
};
