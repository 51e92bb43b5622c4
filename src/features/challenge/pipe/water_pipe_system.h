#pragma once

#include "api/challenge.h"
#include "api/game_app.h"
#include "rules/pipe_board.h"

enum class PopScene;
namespace PlatEvent {
struct RewardInfo;
}

class WaterPipeModel : public AbstractModel, public IWaterPipeModel {
 public:
  static WaterPipeModel& Instance();
  msg::Sub<PlatEvent::PipeGame>& GameInfo() override { return gameInfo_; }

  // The current level's pipes, from 1 on.
  int Laid(int pipe) const;
  void Lay(int pipe);    // as many joints as one symbol brings
  int FullPipe() const;  // 0: none is whole yet
  static msg::Sub<PlatEvent::RewardInfo> PaidBy(const PlatEvent::Rsp_PipeStartTurn& turn);

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::PipeGame> gameInfo_;
};

// Once a week it invites the player to the pipes when he logs in.
class WaterPipeSystem : public AbstractSystem, public IWaterPipeSystem {
 public:
  bool ShowPop(PopScene at);  // tells of the pipes, once

 private:
  void OnInit() override {}
  bool Poped();
};
