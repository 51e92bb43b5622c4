#include "features/quest/messages.h"

#include "api/mission.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/service_locator.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_stamps.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqUnlockGoldPass(int type) { Ask(UNLOCK_GOLD_PASS, Req_UnlockGoldPass{.passType = type}); }
void ReqIslandPass() { Ask(GET_ISLAND_PASS, Req_IslandPass{}); }
void ReqNewIslandQuest(int type, int islandID, int cityIndexID) {
  Ask(GET_NEW_ISLAND_CITY_INFO,
      Req_NewIslandQuest{.type = type, .islandID = Given(islandID), .cityIndexID = Given(cityIndexID)});
}
void ReqNewIslandAward(int type, int islandID, int rewardID) {
  Ask(COLLECT_NEW_ISLAND_REWARD,
      Req_NewIslandAward{.type = type, .islandID = Given(islandID), .rewardID = Given(rewardID)});
}
void ReqNewIslandSkip(int missionID) { Ask(SKIP_NEW_ISLAND_MISSION, Req_SkipIslandMission{.missionID = missionID}); }
void ReqOpenIslandStampBag(int stampBagID, int num) {
  Ask(OPEN_ISLAND_STAMP_BAG, Req_OpenIslandStampBag{.stampBagID = stampBagID, .stampBagNum = num});
}
void ReqUseIslandWildStamp(int stampID, int num) {
  Ask(ISLAND_WILD_STAMP_EXCHANGE, Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = stampID, .num = num}});
}
void ReqPassIslandStampRound() { Ask(PASS_ISLAND_STAMP_ROUND, Req_PassIslandStampRound{}); }
void ReqSetIslandStampGuide(int step) {
  // The server doesn't reply, so the game stores the step itself.
  const auto islandStampInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<UserIslandStampInfo>();
  if (islandStampInfo) islandStampInfo->islandStampGuide = step;
  Ask(SET_ISLAND_STAMP_GUIDE, Req_SetIslandStampGuide{.stampGuide = step});
}

// --- Replies ---

namespace {

// Updates the player's stamps from a reply. If the server refuses the request, its reply has no `colReward`.
template <class T>
void TakeIslandStamps(const Sub<T>& msg) {
  if (!msg->colReward) return;
  if (msg->colReward->userIslandStampInfo) Player().islandStampInfo = msg->colReward->userIslandStampInfo;
  UnseenRewards::ShowIfPageClosed("UIQuestCollectMain", RewardInfo{.coin = QuestStamps::CoinsOf(*msg->colReward)});
}

void TakeJourney(const Sub<Rsp_NewIslandQuest>& msg) {
  Model<IQuestModel>()->QuestData(msg);
  if (!msg->missionInfo.empty()) Model<IMissionModel>()->ForgetProgress(MissionKind::Quest);
}

// Shows the reward of a chest, of a new player's box or of the wheel if its page was closed before the reply.
void ShowLateAward(const Sub<Rsp_NewIslandAward>& msg) {
  constexpr int kWheel = 2;
  if (msg->type == kWheel)
    UnseenRewards::ShowIfPageClosed("UIQuestWheel", msg->reward);
  else if (UnseenRewards::IsPageClosed("UINewQuestPlayerBox"))
    UnseenRewards::ShowIfPageClosed("UIQuestIsland", msg->reward);
}

void TakeNewJourney(const Sub<Rsp_newQuestLine>& msg) {
  Player().userIndepInfo->newQuestDeadline = *msg->deadLine;
  Journey().QuestRookieTime = msg->deadLine;
}

constexpr PlatHandler kAnswers[] = {
    {COLLECT_CHAPTER_ISLAND_CITY_AWARD, Relay<&IslandAwardEvent::msg>},
    {GET_ISLAND_PASS, Relay<&IslandPassEvent::msg>},
    {SKIP_ISLAND_MISSION, Relay<&IslandSkipEvent::msg>},
    {ISLAND_ITEM_GEAR, Relay<&Rsp_IslandGearChangeEvent::msg>},
    {OPEN_ISLAND_STAMP_BAG, Relay<&RspOpenIslandStampBagEvent::msg, TakeIslandStamps>},
    {ISLAND_WILD_STAMP_EXCHANGE, Relay<&RspUseIslandWildStampEvent::msg, TakeIslandStamps>},
    {PASS_ISLAND_STAMP_ROUND, Announce<RspPassIslandStampRoundEvent, Rsp_PassIslandStampRound,
                                       [](const auto& msg) { Player().islandStampInfo = Need(msg->islandStampInfo); }>},
    {GET_NEW_ISLAND_CITY_INFO, Relay<&RspNewNotifyIslandEvent::msg, TakeJourney>, kResend},
    {SKIP_NEW_ISLAND_MISSION, Relay<&IslandSkipEvent::msg>},
    {COLLECT_NEW_ISLAND_REWARD, Relay<&NewIslandAwardEvent::msg, ShowLateAward>, kResend},
    {GET_NEW_ISLAND_PASS, Relay<&NewIslandPassEvent::msg>},
    {UNLOCK_GOLD_PASS, Relay<&QuestUnlockGoldEvent::msg>},
    {PROMPT_USER_NEW_QUEST_LINE, Handle<TakeNewJourney>},
};

}  // namespace

std::span<const PlatHandler> QuestAnswers() { return kAnswers; }
