#include "features/lobby/messages.h"

#include "api/connection.h"
#include "api/plat_net.h"
#include "api/profile_model.h"
#include "api/service_locator.h"
#include "features/lobby/lobby_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqReceiveFixedTimeAward(int type) { Ask(FIXED_TIME_AWARD, Req_ReceiveFixedTimeAward{.type = type}); }
void ReqReceiveFixedTimeAwardCollect(int type) {
  Ask(FIXED_TIME_COLLECT_AWARD, Req_ReceiveFixedTimeAwardCollect{.type = type});
}
void ReqChangeUserIpInfo(const std::string& ipLocation) {
  Ask(CHANGE_USER_IP_INFO, Req_ChangeUserIpInfo{.ipLocation = ipLocation});
}
void ReqAccountBindAward(int bindType) { Ask(RECEIVE_ACCOUNT_BIND_AWARD, Req_AccountBindAward{.bind = bindType}); }

// --- Replies ---

namespace {

// Handles the reply to a request for a timed bonus. If the server has refused the request, asks for the current state.
void TakeFixedTimeAward(const Sub<Rsp_ReceiveFixedTimeAward>& msg) {
  if (msg->ret == 0)
    Tell(RspReceiveFixedTimeAward{msg});
  else
    GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
}

// Sends the event first and updates the timed bonus afterwards, so that listeners still see the old state.
void TakeFixedTimeCollected(const Sub<Rsp_ReceiveFixedTimeAwardCollect>& msg) {
  constexpr int kSilver = 1, kGold = 2;
  const Sub<FixedTimeInfo> bonus = Need(Player().ftInfo);
  Tell(RspReceiveFixedTimeAwardCollectEvent{msg});
  if (msg->type == kSilver) bonus->nextStartTime1 = *msg->nextStartTime;
  if (msg->type == kGold) bonus->nextStartTime2 = *msg->nextStartTime;
  bonus->progress3 = *msg->progress3;
  bonus->progress4 = *msg->progress4;
}

constexpr PlatHandler kAnswers[] = {
    {RECEIVE_ACCOUNT_BIND_AWARD, Relay<&RspAccountBindAward::award>},
    {FIXED_TIME_AWARD, Handle<TakeFixedTimeAward>},
    {FIXED_TIME_COLLECT_AWARD, Handle<TakeFixedTimeCollected>},
    {CHANGE_USER_IP_INFO,
     Relay<&Rsp_ChangeUserIpInfoEvent::msg, [](const auto& msg) { Model<IProfileModel>()->Country(msg->ipLocation); }>},
};

}  // namespace

std::span<const PlatHandler> LobbyAnswers() { return kAnswers; }
