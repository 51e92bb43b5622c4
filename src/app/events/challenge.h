#pragma once
// Challenge mini-games (merge board and pipe game).

#include "engine/node.h"
#include "protocol/message.h"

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
struct ChallengeSpinChallengeEvent {
  msg::Sub<PlatEvent::Rsp_NotifySpinChallenge> msg;
};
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
struct ChallengeMergeTargetCollectStartEvent {};
struct ChallengeMergeTargetCollectEndEvent {
  int id = 0;
};
struct SwitchNextLvEvent {};
struct OutChanengeBoxOrKeyEvent {
  msg::Sub<PlatEvent::OutChallengeBox> msg;
};
struct OutChanengeBoxEvent {
  msg::Sub<PlatEvent::OutChallengeBox> msg;
  Ref<Node> box;
};
struct RspOpenChestNormalEvent {
  msg::Sub<PlatEvent::Rsp_OpenTreasureChest> msg;
};
struct PipeSetColorEvent {
  msg::Sub<PlatEvent::Rsp_PipeSetColor> msg;
};
struct PipeChangeColorEvent {};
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
struct NotifySlideEvent {
  int index = 0;
};
struct NotifyToNextEvent {
  int index = 0;
};
struct NotifyTGoOnPipeEvent {};
struct NotifyBtnLongPressEvent {};
struct NotifyBtnPressDownEvent {};
struct NotifyBtnPressUpEvent {};
struct NotifyBtnShortClickEvent {};
