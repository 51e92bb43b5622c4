#include "features/vip/messages.h"

#include "api/level.h"
#include "api/service_locator.h"
#include "api/vip_model.h"
#include "features/vip/vip_events.h"
#include "player/plat/plat_handlers.h"
#include "player/plat/vip_gifts.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqCollectVipDaily() { Ask(COLLECT_VIP_DAILY, Req_CollectVipDaily{}); }
void ReqCollectVipLvUp(int vipLv) { Ask(COLLECT_VIP_UP_REWARD, Req_CollectVipLvUp{.vipLv = vipLv}); }

// --- Replies ---

namespace {

void TakeVipInfo(const Sub<Rsp_NotifyVipExpAdd>& msg) {
  Model<IVipModel>()->VipInfo(Need(msg->vipInfo));
  Tell(RspVipLevelUpEvent{msg->upLevel});
}

void TakeVipDaily(const Sub<Rsp_CollectVipDaily>& msg) {
  Player().userVipInfo->weekMill = *msg->weekMill;
  UnseenRewards::ShowIfPageClosed("UINewVipInfo", msg->rewardInfo);
}
void TakeVipGift(const Sub<Rsp_CollectVipLvUp>& msg) {
  Player().userVipInfo->upLvSt = *msg->upLvSt;
  UnseenRewards::ShowIfPageClosed("UINewVipInfo", msg->rewardInfo);
}

constexpr PlatHandler kAnswers[] = {
    {NOTIFY_VIP_EXP_ADD, Handle<TakeVipInfo>},
    {COLLECT_VIP_DAILY, Relay<&RspCollectVipDailyEvent::msg, TakeVipDaily>},
    {COLLECT_VIP_UP_REWARD, Relay<&Rsp_CollectVipLvUpEvent::msg, TakeVipGift>},
};

}  // namespace

std::span<const PlatHandler> VipAnswers() { return kAnswers; }
