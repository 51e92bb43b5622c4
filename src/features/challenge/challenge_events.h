#pragma once
// Events of the merge game and the pipe game.

#include "engine/node.h"
#include "protocol/message.h"

namespace PlatEvent {
struct MergeGame;
struct OutChallengeBox;
struct Rsp_ChallengeGear;
struct Rsp_ChallengeMulti;
struct Rsp_ChallengePass;
struct Rsp_ChooseMulti;
struct Rsp_ExchangeProp;
struct Rsp_MergeReward;
struct Rsp_OpenTreasureChest;
struct Rsp_PipeCollectReward;
struct Rsp_PipeSetColor;
struct Rsp_PipeStartTurn;
struct Rsp_SetPipeGameMulti;
struct Rsp_UseProp;
}  // namespace PlatEvent

struct BLevelGameChangeEvent {};
struct GetChallengeGameInfoEvent {};
struct ChallengeGearEvent {
  msg::Sub<PlatEvent::Rsp_ChallengeGear> msg;
};
struct ChallengeGetMultEvent {
  msg::Sub<PlatEvent::Rsp_ChallengeMulti> msg;
};
struct ChallengeChooseMultEvent {
  msg::Sub<PlatEvent::Rsp_ChooseMulti> msg;
};
struct ChallengePropUseEvent {
  msg::Sub<PlatEvent::Rsp_UseProp> msg;
};
struct ChallengeExChangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeProp> msg;
};
struct ChallengePassEvent {
  msg::Sub<PlatEvent::Rsp_ChallengePass> msg;
};
struct ChallengePassReset {};
struct ChallengeAnimEvent {
  bool open = false;
};
struct ChallengeMergeMoveEvent {
  msg::Sub<PlatEvent::MergeGame> msg;
};
struct ChallengeMergeMoveNewEvent {
  int type = 0;
};
struct ChallengeMergeAwardEvent {
  msg::Sub<PlatEvent::Rsp_MergeReward> msg;
};
struct SwitchNextLvEvent {};
struct OutChanengeBoxOrKeyEvent {
  msg::Sub<PlatEvent::OutChallengeBox> msg;
  int multi = 0;  // the chest's multiplier; 0: the multiplier that is set in the current game
  Ref<Node> box;  // node from which the chest flies; if null, the chest starts above the place where it lands
};
struct RspOpenChestNormalEvent {
  msg::Sub<PlatEvent::Rsp_OpenTreasureChest> msg;
};
struct PipeSetColorEvent {
  msg::Sub<PlatEvent::Rsp_PipeSetColor> msg;
};
struct PipeStartClickEvent {};
struct RspPipeStartTurnEvent {
  msg::Sub<PlatEvent::Rsp_PipeStartTurn> msg;
};
struct RspPipeCollectRewardEvent {
  msg::Sub<PlatEvent::Rsp_PipeCollectReward> msg;
};
struct RspSetPipeGameMulti {
  msg::Sub<PlatEvent::Rsp_SetPipeGameMulti> msg;
};
struct ShowPipeMultEvent {};
