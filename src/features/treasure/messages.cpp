#include "features/treasure/messages.h"

#include "api/notify.h"
#include "api/service_locator.h"
#include "api/treasure.h"
#include "features/treasure/treasure_events.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqOpenCorTreasureChest(int keyType, int index) {
  Ask(OPEN_COR_TREASURE_CHEST, Req_OpenCorTreasureChest{.keyType = keyType, .index = index});
}
void ReqGetTreasureUserInfo() { Ask(GET_TREASURE_USER_INFO, Req_GetTreasureUserInfo{}); }

// --- Replies ---

namespace {

void TakeTreasureKey(const Sub<Rsp_TreasureOutCorKey>& msg) {
  Model<ITreasureModel>()->UpdateTreasureStatus(Need(msg->userStatus));
  if (msg->keyType == 1 || msg->keyType == 2) Treasures().MarkTipKeyWon();
  Tell(RspTreasureOutCorKeyEvent{msg->keyType});
}

// Stores the state of all keys. If only today's key is new, the notice about it was lost, so the key is shown now.
void TakeStanding(const Sub<Rsp_GetTreasureUserInfo>& msg) {
  std::vector<int> before[TreasureKeys::kKinds];
  for (int kind = 0; kind < TreasureKeys::kKinds; ++kind) before[kind] = Treasures().Keys(kind);
  Treasures().TreasureInfo(msg);
  const auto today = std::size_t(Treasures().Today());
  for (int kind = 0; kind < TreasureKeys::kKinds; ++kind) {
    std::vector<int>& keys = before[kind];
    if (today >= keys.size() || std::exchange(keys[today], TreasureKeys::kUntried) != TreasureKeys::kNone) continue;
    if (keys == Treasures().Keys(kind)) Tell(RspTreasureOutCorKeyEvent{kind});
  }
}

void TakeChest(const Sub<Rsp_OpenCorTreasureChest>& msg) {
  Model<ITreasureModel>()->UpdateTreasureStatus(Need(msg->userStatus));
  if (const ChestReply reply{*msg->returnType}; reply != ChestReply::Opens && reply != ChestReply::Fails) return;
  const auto all = System<INotifySystem>()->MergeReward(msg->chestReward, RewardInfo{.coin = *msg->keySellCoin});
  if (!UnseenRewards::ShowIfPageClosed("UITreasureOpen", all)) UnseenRewards::Keep(TreasureViews::kRewardTitle, all);
}

constexpr PlatHandler kAnswers[] = {
    {OPEN_COR_TREASURE_CHEST, Relay<&RspOpenCorTreasureChestEvent::msg, TakeChest>},
    {GET_TREASURE_USER_INFO, Announce<RspGetTreasureUserInfoEvent, Rsp_GetTreasureUserInfo, TakeStanding>},
    {TREASURE_OUT_COR_KEY, Handle<TakeTreasureKey>},
};

}  // namespace

std::span<const PlatHandler> TreasureAnswers() { return kAnswers; }
