#include "features/dream_town/messages.h"

#include "api/notify.h"
#include "api/seasonal.h"
#include "api/service_locator.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/town_books.h"
#include "features/dream_town/town_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqOpenBookNormalBox(int openType) { Ask(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = openType}); }
void ReqOpenBookWildBox(int bookID) { Ask(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = bookID}); }
void ReqColBookRanBoxReward(int bookID) { Ask(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward{.bookID = bookID}); }
void ReqColBookFreeReward(int bookID) { Ask(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = bookID}); }
void ReqGetDreamTownData() { Ask(GET_DREAM_TOWN_INFO, Req_GetDreamTownData{}); }
void ReqSetDreamTownGuide(std::int64_t guideBit, int needReward) {
  Ask(SET_DREAM_TOWN_GUIDE, Req_SetDreamTownGuide{.guideBit = guideBit, .needReward = needReward});
}

// --- Replies ---

namespace {

constexpr auto kScreen = "UIBuildDreamMain";

void TakeDreamTown(const Sub<Rsp_GetDreamTownData>& msg) {
  Model<BuildDreamModel>()->UserDreamData() = msg->userDreamTownData;
}

// Handles the reply after a box was opened. If the town's screen is closed, shows the rewards at once. Otherwise the
// screen shows them. If the box has finished the last town, crowns come after the final prize.
template <class T>
void TakeBox(const Sub<T>& msg) {
  const auto join = [](const Sub<RewardInfo>& one, const Sub<RewardInfo>& other) {
    return System<INotifySystem>()->MergeReward(one, other);
  };
  const Sub<RewardInfo> prize = msg->finalRewardInfo;
  const Sub<RewardInfo> crowns = prize && msg->rankPointAdd ? msg->rankPointAdd->rankRewardInfo : nullptr;
  const Sub<RewardInfo> grown = TownBooks::GrowthReward(msg->addPoint, msg->rankPointAdd, bool(prize));
  if (UnseenRewards::ShowIfPageClosed(kScreen, join(join(prize, grown), crowns))) return;
  UnseenRewards::Keep(TownBooks::kGrown, grown);
  UnseenRewards::Keep(TownBooks::kAllBuilt, prize);
  UnseenRewards::Keep(TownBooks::kCrowns, crowns);
}

void TakeDailyCoins(const Sub<Rsp_ColBookFreeReward>& msg) {
  Model<BuildDreamModel>()->UserDreamData() = Need(msg->userDreamTownData);
  RewardInfo all;
  for (const std::int64_t coins : msg->rewardCoin) all.coin += coins;
  if (all.coin > 0) UnseenRewards::ShowIfPageClosed(kScreen, std::move(all));
}

constexpr PlatHandler kAnswers[] = {
    {OPEN_BOOK_NORMAL_BOX, Relay<&Rsp_OpenBookNormalBoxEvent::msg, TakeBox<Rsp_OpenBookNormalBox>>, kResend},
    {OPEN_BOOK_WILD_BOX, Relay<&Rsp_OpenBookWildBoxEvent::msg, TakeBox<Rsp_OpenBookWildBox>>, kResend},
    {COLLECT_BOOK_RANDOM_BOX,
     Relay<&Rsp_ColBookRanBoxRewardEvent::msg,
           [](const auto& msg) { UnseenRewards::ShowIfPageClosed(kScreen, msg->rewardInfo); }>,
     kResend},
    {COLLECT_BOOK_FREE_AWARD, Relay<&Rsp_ColBookFreeRewardEvent::msg, TakeDailyCoins>, kResend},
    {OUT_BOOK_BOX_FROM_SPIN, Relay<&Rsp_OutBookBoxEvent::msg>},
    {GET_DREAM_TOWN_INFO, Relay<&Rsp_GetDreamTownDataEvent::msg, TakeDreamTown>},
    {SET_DREAM_TOWN_GUIDE, Relay<&Rsp_SetDreamTownGuideEvent::msg,
                                 [](const auto& msg) { Model<BuildDreamModel>()->GuideBit(msg->guideBit); }>},
};

}  // namespace

std::span<const PlatHandler> DreamTownAnswers() { return kAnswers; }
