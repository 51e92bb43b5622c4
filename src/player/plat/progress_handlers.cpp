// Missions, passes, the island journey, challenge games and ranks.

#include "api/challenge.h"
#include "api/mission.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/user.h"
#include "base/texts.h"
#include "player/plat/plat_handlers.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

namespace {

// ---- Missions and passes of new machines ----

void TakeNewbieMission(const Sub<Rsp_CollectNewbieMF>& msg) {
  const Sub<MissionInfo> mission = Need(msg->missionInfo);
  for (const auto& day : Player().userNewbieTaskInfo->dayMissionInfo) {
    if (day->day != msg->colDay) continue;
    auto& missions = day->missionInfo;
    const auto known =
        std::ranges::find_if(missions, [&](const auto& each) { return each->missionID == msg->missionID; });
    if (known != missions.end()) *known = mission;
  }
}

void TakeNewMachine(const Sub<Rsp_GetNewThemeMission>& msg) {
  const int theme = msg->newThemeID;
  const Ref<INewSlotsPassModel> passes = Model<INewSlotsPassModel>();
  Need(msg->ntPassCfg), Need(msg->passInfo), Need(msg->userNewThemeInfo), Need(msg->ntPubCfg);
  passes->PassCfgs()[theme] = msg->ntPassCfg;
  passes->PassInfos()[msg->passInfo->themeID] = msg->passInfo;
  passes->NewSlotsInfos()[theme] = msg->userNewThemeInfo;
  passes->PubCfgs()[theme] = msg->ntPubCfg;
  passes->SaveLastOpenPassInfo();
  Tell<RspGetNewSlotsPassNotifyEvent>();
}

void ResetNewMachine(const Sub<Rsp_ResetNewThemePass>& msg) {
  const int theme = msg->userNewThemeInfo->themeID;
  auto& missions = Model<INewSlotsPassModel>()->NewSlotsInfos();
  auto& passes = Model<INewSlotsPassModel>()->PassInfos();
  if (!missions.contains(theme) || !passes.contains(theme)) return LogError("找不到" + std::to_string(theme));
  passes[theme] = Need(msg->themePassInfo);
  missions[theme] = msg->userNewThemeInfo;
  Tell<RspNewSlotsResetEvent>();
}

void TakeNewMachinePass(const Sub<Rsp_NoticeUserNewThemePassInfo>& msg) {
  auto& passes = Model<INewSlotsPassModel>()->PassInfos();
  const auto found = passes.find(msg->themeID);
  if (found == passes.end()) return LogWarning("找不到" + std::to_string(msg->themeID));
  NewThemePassInfo& pass = *found->second;
  const std::size_t round = std::size_t(msg->themeOrder - 1);
  if (round >= pass.passInfo.size() || round >= pass.up20Status.size())
    return LogWarning(FormatText("pass {0} has no round {1}", *msg->themeID, *msg->themeOrder));
  pass.passInfo[round] = Need(msg->userPassInfo);
  pass.up20Status[round] = msg->up20Status;
  Tell(RspNewSlotsPassNotify{msg});
}

// ---- The island journey ----

// A refusal comes without the player's stamps.
template <class T>
void TakeIslandStamps(const Sub<T>& msg) {
  if (msg->colReward && msg->colReward->userIslandStampInfo)
    Player().islandStampInfo = msg->colReward->userIslandStampInfo;
}

void TakeNewJourney(const Sub<Rsp_newQuestLine>& msg) {
  Player().userIndepInfo->newQuestDeadline = *msg->deadLine;
  Model<IQuestModel>()->QuestRookieTime() = msg->deadLine;
}

// ---- Challenge games ----

void TakeChallenge(const Sub<Rsp_GetChallengeGameInfo>& msg) {
  constexpr int kPipeGame = 1;
  const Sub<ChallengeGameInfo> game = Need(msg->gameInfo);
  const auto pipes = game->gameID == kPipeGame ? Need(msg::Parse<PipeGame>(*game->gameMsg)) : nullptr;
  Player().gameInfo = game;
  if (pipes) Model<IWaterPipeModel>()->GameInfo() = pipes;
  System<IBLevelSystem>()->CacheData();
  Tell<GetChallengeGameInfoEvent>();
}

void TakeMergeMove(const Sub<Rsp_MoveToolNew>& msg) {
  constexpr int kWheel = 1, kBubbles = 2;
  const Ref<IBLevelModel> board = Model<IBLevelModel>();
  if (msg->type == kWheel) board->WheelData() = Need(msg::Parse<Rsp_MoveTool1>(*msg->data))->wheel;
  if (msg->type == kBubbles) board->MoveTool2Data() = Need(msg::Parse<Rsp_MoveTool2>(*msg->data));
  Tell(ChallengeMergeMoveNewEvent{msg->type});
}

// To those who listen, the boxes of the pipe game open like all others.
void TakePipeBoxes(const Sub<Rsp_OpenPipeBox>& msg) {
  Rsp_OpenTreasureChest chest{.reward = msg->reward};
  for (const auto& box : msg->boxData) chest.box.push_back(box->boxType);
  Model<IWaterPipeModel>()->GameInfo()->pipeBoxData = msg->boxData;
  Tell(RspOpenChestNormalEvent{std::move(chest)});
}

// ---- Ranks ----

void TakeRankList(const Sub<Rsp_GetRankList>& msg) {
  Model<IRankModel>()->SetRankLst(msg);
  Tell(RspGetRankListEvent{.type = msg->rankType, .msg = msg});
}
void TakeRankPoint(const Sub<RankMachineOutPoint>& msg) {
  Model<IRankModel>()->UpdateRankScore(int(Define::C_Common::RankType::Rank), Model<IUserModel>()->UserID(), msg);
  Tell<RankMachineOutPointEvent>();
}

// ---- The table ----

constexpr PlatHandler kHandlers[] = {
    {GET_MISSION_INFO, Relay<&RspMissionInfoEvent::msg>},
    {COLLECT_MISSION_AWARD, Relay<&RspCollectMissionEvent::msg>},
    {MISSION_UPDATE,
     Handle<Update_UserMissionInfo, [](const auto& msg) { Model<IMissionModel>()->SaveMissionInfo(msg); }>},
    {MISSION_GEAR,
     Relay<&MisssionGearEvent::msg, [](const auto& msg) { Model<IMissionModel>()->MissionGear() = msg; }>},
    {COLLECT_PASS_AWARD, Relay<&RspCollectPassAwardEvent::Msg>},
    {GOLD_EXCHANGE_PASS, Relay<&RspGoldExchangePassEvent::Msg,
                               [](const auto& msg) { Model<IMissionModel>()->UserPassInfo(Need(msg->userPassInfo)); }>},
    {OPEN_PASS_TREASURE_CHEST,
     Handle<Rsp_OpenPassTreasureChest, [](const auto& msg) { Tell(RspOpenPassChestNormalEvent{Need(msg->rewards)}); }>},
    {COLLECT_ONT_TIME_PASS_REWARD, Announce<RspCollectOneTimePassRewardEvent, Rsp_CollectOneTimePassReward>},
    {NOTIFY_USER_OT_PASS_INFO, Announce<RspNotifyUserOTPassInfoEvent, Rsp_NotifyUserOTPassInfo>},
    {COLLECT_NEWBIE_AWARD, Relay<&RspCollectNewbieMFEvent::msg, TakeNewbieMission>},

    {GET_NEW_THEME_MISSION, Handle<TakeNewMachine>},
    {COLLECT_NEW_THEME_CARD_REWARD, Relay<&ColNMCardRewardEvent::msg>},
    {NEW_THEME_PUB_RESET_PASS, Handle<ResetNewMachine>},
    {OUT_NEW_THEME_PUT_CARD, Relay<&RspOutNewThemeCardEvent::rsp>},
    {NOTICE_USER_NT_PASS_INFO, Handle<TakeNewMachinePass>},
    {COLLECT_NT_PASS_REWARD, Relay<&RspNewSlotsPassReward::msg>},
    {UNLOCK_NEW_THEME_PASS, Relay<&RspUnlockNewThemePass::msg>},
    {CACHE_NEW_THEME_ID, Relay<&RspBuyNewThemeRsp::msg>},

    {COLLECT_CHAPTER_ISLAND_CITY_AWARD, Relay<&IslandAwardEvent::msg>},
    {GET_ISLAND_PASS, Relay<&IslandPassEvent::msg>},
    {SKIP_ISLAND_MISSION, Relay<&IslandSkipEvent::msg>},
    {ISLAND_ITEM_GEAR, Relay<&Rsp_IslandGearChangeEvent::msg>},
    {OPEN_ISLAND_STAMP_BAG, Relay<&RspOpenIslandStampBagEvent::msg, TakeIslandStamps>},
    {ISLAND_WILD_STAMP_EXCHANGE, Relay<&RspUseIslandWildStampEvent::msg, TakeIslandStamps>},
    {PASS_ISLAND_STAMP_ROUND, Announce<RspPassIslandStampRoundEvent, Rsp_PassIslandStampRound,
                                       [](const auto& msg) { Player().islandStampInfo = Need(msg->islandStampInfo); }>},
    {GET_NEW_ISLAND_CITY_INFO,
     Relay<&RspNewNotifyIslandEvent::msg, [](const auto& msg) { Model<IQuestModel>()->QuestData(msg); }>},
    {SKIP_NEW_ISLAND_MISSION, Relay<&IslandSkipEvent::msg>},
    {COLLECT_NEW_ISLAND_REWARD, Relay<&NewIslandAwardEvent::msg>},
    {GET_NEW_ISLAND_PASS, Relay<&NewIslandPassEvent::msg>},
    {UNLOCK_GOLD_PASS, Relay<&QuestUnlockGoldEvent::msg>},
    {PROMPT_USER_NEW_QUEST_LINE, Handle<TakeNewJourney>},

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
    {GET_CHALLENGE_GAME_INFO, Handle<TakeChallenge>},
    {MERGE_COLLECT, Relay<&ChallengeMergeAwardEvent::msg>},
    {NOTIFY_MERGE_MOVE, Relay<&ChallengeMergeMoveEvent::msg,
                              [](const auto& msg) { Model<IBLevelModel>()->WheelData() = Need(msg->wheel); }>},
    {MERGE_MOVE_NEW, Handle<TakeMergeMove>},
    {PIPE_GAME_START_TURN, Relay<&RspPipeStartTurnEvent::msg>},
    {PIPE_GAME_CHANGE_COLOR, Relay<&PipeSetColorEvent::msg>},
    {PIPE_COLLECT_REWARD, Relay<&RspPipeCollectRewardEvent::msg>},
    {SET_PIPE_GAME_MULTI, Relay<&RspSetPipeGameMulti::msg>},
    {OPEN_PIPE_GAME_BOX, Handle<TakePipeBoxes>},

    {GET_RANK_LIST, Handle<TakeRankList>},
    {RANK_END, Relay<&RankMachineEndEvent::msg, [](const auto& msg) { Model<IRankModel>()->EndInfo() = msg; }>},
    {RANK_POINT_OUT, Handle<TakeRankPoint>},
    {RANK_COMMON_END, Relay<&QuestRankEndEvent::msg>},
    {RANK_COMMON_POINT_OUT, Relay<&RankCommonAddPointEvent::msg>},
    {USER_RANK_REWARD_CHANGE, Relay<&UserRankDataInfoChangeEvent::msg>},
    {COLLECT_RANK_REWARD, Relay<&RspCollectRankRewardEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> ProgressHandlers() { return kHandlers; }
