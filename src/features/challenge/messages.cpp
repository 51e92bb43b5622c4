#include "features/challenge/messages.h"

#include "api/challenge.h"
#include "api/service_locator.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqChallengePass() { Ask(GET_CHALLENGE_PASS, Req_ChallengePass{}); }
void ReqChallengeProgress() { Ask(NOTIFY_SPIN_CHALLENGE, Req_GetProgress{}); }
void ReqGetChallengeGameInfo() { Ask(GET_CHALLENGE_GAME_INFO, Req_GetChallengeGameInfo{}); }
void ReqChallengeGetPropByGem(int gemsNum) { Ask(EXCHANGE_PROP_GEMS, Req_ExchangeProp{.gemsNum = gemsNum}); }
void ReqChallengeUseProp(int itemID) { Ask(USE_PROP, Req_UseProp{.itemID = itemID}); }
void ReqChooseChallengeMult(int mult) { Ask(SET_CHALLENGE_MULTI, Req_ChooseMulti{.multi = mult}); }
void ReqNextMult() { Ask(GET_CHALLENGE_MULTI, Req_ChallengeMulti{}); }
void ReqChallengeTreasureAward(int type, int diamond, int boxType, int keyType, int isExt) {
  Ask(OPEN_TREASURE_CHEST,
      Req_OpenTreasureChest{.type = type, .diamond = diamond, .boxType = boxType, .keyType = keyType, .isExt = isExt});
}
void ReqMergeMove(int type, int click, int to) {
  Ask(PUT_MOVE_DEGRADE_TOOL, Req_MoveTool{.type = type, .click = Given(click), .to = Given(to)});
}
void ReqMergeMoveNew(int type, const msg::Message& tool) {
  Ask(MERGE_MOVE_NEW, Req_MoveToolNew{.type = type, .data = msg::Serialize(tool)});
}
void ReqMergeMoveTool1(msg::Sub<Merge_Wheel> wheels) { ReqMergeMoveNew(1, MoveTool1{.wheels = std::move(wheels)}); }
void ReqMergeMoveTool2(std::vector<std::int64_t> disappearTS, std::vector<int> bubblePos) {
  ReqMergeMoveNew(2, MoveTool2{.disappearTS = std::move(disappearTS), .bubblePos = std::move(bubblePos)});
}
void ReqMergeMoveTool3(std::int64_t disappearTS) { ReqMergeMoveNew(3, MoveTool3{.disappearTS = {disappearTS}}); }
void ReqMergeCollect(int type, int targetID, std::vector<int> pos, int sellPos, int extPos, int lvReward, int changePos,
                     int undoPos) {
  Req_MergeCollect request{.type = type};
  switch (type) {
    case 1:
      request.targetId = targetID, request.posId = std::move(pos);
      break;
    case 2:
      request.sellPos = sellPos;
      break;
    case 3:
      request.extPos = extPos;
      break;
    case 4:
      request.lvReward = lvReward;
      break;
    case 5:
      request.changePos = changePos;
      break;
    case 6:
      request.revokePos = undoPos;
      break;
  }
  Ask(MERGE_COLLECT, request);
}
void ReqPipeStartTurn() { Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn{}); }
void ReqPipeCollectReward(int colType, int colLv) {
  Ask(PIPE_COLLECT_REWARD, Req_PipeCollectReward{.colType = colType, .colLv = colLv});
}
void ReqPipeChangeColor(int originColor, int setColor) {
  Ask(PIPE_GAME_CHANGE_COLOR, Req_PipeSetColor{.originColor = originColor, .setColor = setColor});
}
void ReqSetPipeGameMult(int mult) { Ask(SET_PIPE_GAME_MULTI, Req_SetPipeGameMulti{.multi = mult}); }
void ReqOpenPipeBox(int type, int diamond, int boxType, int keyType, int isExt, int boxMult) {
  Ask(OPEN_PIPE_GAME_BOX,
      Req_OpenPipeBox{
          .type = type, .diamond = diamond, .keyType = keyType, .isExt = isExt, .boxType = boxType, .boxMul = boxMult});
}

// --- Replies ---

namespace {

void TakeChallenge(const Sub<Rsp_GetChallengeGameInfo>& msg) {
  constexpr int kPipeGame = 1;
  const Sub<ChallengeGameInfo> game = Need(msg->gameInfo);
  const auto pipes = game->gameID == kPipeGame ? Need(msg::Parse<PipeGame>(*game->gameMsg)) : nullptr;
  Player().gameInfo = game;
  if (pipes) Model<WaterPipeModel>()->GameInfo() = pipes;
  System<IBLevelSystem>()->CacheData();
  Tell<GetChallengeGameInfoEvent>();
}

void TakeMergeMove(const Sub<Rsp_MoveToolNew>& msg) {
  constexpr int kWheel = 1, kBubbles = 2;
  const Ref<BLevelModel> board = Model<BLevelModel>();
  if (msg->type == kWheel) board->WheelData() = Need(msg::Parse<Rsp_MoveTool1>(*msg->data))->wheel;
  if (msg->type == kBubbles) board->MoveTool2Data() = Need(msg::Parse<Rsp_MoveTool2>(*msg->data));
  Tell(ChallengeMergeMoveNewEvent{msg->type});
}

// Sends the event that the merge game sends for its chests, so that both games show them in the same way.
void TakePipeBoxes(const Sub<Rsp_OpenPipeBox>& msg) {
  Rsp_OpenTreasureChest chest{.reward = msg->reward};
  for (const auto& box : msg->boxData) chest.box.push_back(box->boxType);
  Model<WaterPipeModel>()->GameInfo()->pipeBoxData = msg->boxData;
  Tell(RspOpenChestNormalEvent{std::move(chest)});
}

constexpr PlatHandler kAnswers[] = {
    {GET_CHALLENGE_PASS, Relay<&ChallengePassEvent::msg>},
    {OPEN_TREASURE_CHEST, Relay<&RspOpenChestNormalEvent::msg>},
    {USE_PROP, Relay<&ChallengePropUseEvent::msg>},
    {SET_CHALLENGE_MULTI,
     Relay<&ChallengeChooseMultEvent::msg, [](const auto& msg) { Player().gameInfo = Need(msg->gameInfo); }>},
    {NOTIFY_SPIN_CHALLENGE, Relay<&ChallengeSpinChallengeEvent::msg>},
    {CHALLENGE_GEAR, Relay<&ChallengeGearEvent::msg>},
    {OUT_CHALLENGE_BOX_KEY, Relay<&OutChanengeBoxOrKeyEvent::msg>},
    {EXCHANGE_PROP_GEMS, Relay<&ChallengeExChangeEvent::msg>},
    {GET_CHALLENGE_MULTI, Relay<&ChallengeGetMultEvent::msg>},
    {GET_CHALLENGE_GAME_INFO, Handle<TakeChallenge>, kResend},
    {MERGE_COLLECT, Relay<&ChallengeMergeAwardEvent::msg>},
    {NOTIFY_MERGE_MOVE, Relay<&ChallengeMergeMoveEvent::msg,
                              [](const auto& msg) { Model<BLevelModel>()->WheelData() = Need(msg->wheel); }>},
    {MERGE_MOVE_NEW, Handle<TakeMergeMove>},
    {PIPE_GAME_START_TURN, Relay<&RspPipeStartTurnEvent::msg>, kResend},
    {PIPE_GAME_CHANGE_COLOR, Relay<&PipeSetColorEvent::msg>},
    {PIPE_COLLECT_REWARD, Relay<&RspPipeCollectRewardEvent::msg>},
    {SET_PIPE_GAME_MULTI, Relay<&RspSetPipeGameMulti::msg>},
    {OPEN_PIPE_GAME_BOX, Handle<TakePipeBoxes>},
};

}  // namespace

std::span<const PlatHandler> ChallengeAnswers() { return kAnswers; }
