#include "features/missions/messages.h"

#include "api/mission.h"
#include "api/plat_net.h"
#include "api/service_locator.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_model.h"
#include "player/plat/plat_handlers.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqMissionInfo() { Ask(GET_MISSION_INFO, Req_GetMissionInfo{}); }
void ReqCollectMissionAward(int type, int order) {
  Ask(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = type, .order = order});
}
void ReqMissionGear() { Ask(MISSION_GEAR, Req_MissionGear{}); }
void RsqGoldExchangePass(int level) { AskOnce(GOLD_EXCHANGE_PASS, Req_GoldExchangePass{.lv = level}); }
void ReqOpenPassChest() { Ask(OPEN_PASS_TREASURE_CHEST, Req_OpenPassTreasureChest{}); }

// --- Replies ---

namespace {

void NamePass(const msg::Sub<Rsp_CollectPassAward>& msg) {
  if (msg->type < 1) msg->type = GameApp::Interface().GetNet<IPlatNet>()->askedPass;
}

constexpr PlatHandler kAnswers[] = {
    {GET_MISSION_INFO, Relay<&RspMissionInfoEvent::msg>},
    {COLLECT_MISSION_AWARD, Relay<&RspCollectMissionEvent::msg>},
    {MISSION_UPDATE,
     Handle<Update_UserMissionInfo, [](const auto& msg) { Model<IMissionModel>()->SaveMissionInfo(msg); }>},
    {MISSION_GEAR, Relay<&MisssionGearEvent::msg, [](const auto& msg) { MissionModel::Instance().MissionGear = msg; }>},
    {COLLECT_PASS_AWARD, Relay<&RspCollectPassAwardEvent::Msg, NamePass>, kResend},
    {GOLD_EXCHANGE_PASS, Relay<&RspGoldExchangePassEvent::Msg,
                               [](const auto& msg) { Model<IMissionModel>()->UserPassInfo(Need(msg->userPassInfo)); }>},
    {OPEN_PASS_TREASURE_CHEST,
     Handle<Rsp_OpenPassTreasureChest, [](const auto& msg) { Tell(RspOpenPassChestNormalEvent{Need(msg->rewards)}); }>},
    {COLLECT_ONT_TIME_PASS_REWARD, Announce<RspCollectOneTimePassRewardEvent, Rsp_CollectOneTimePassReward>},
    {NOTIFY_USER_OT_PASS_INFO, Announce<RspNotifyUserOTPassInfoEvent, Rsp_NotifyUserOTPassInfo>},
};

}  // namespace

std::span<const PlatHandler> MissionsAnswers() { return kAnswers; }
