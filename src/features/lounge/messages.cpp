#include "features/lounge/messages.h"

#include "api/active.h"
#include "api/plat.h"
#include "api/service_locator.h"
#include "features/lounge/lounge_events.h"
#include "features/lounge/lounge_system.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqGetUserLoungeInfo() { Ask(GET_USER_LOUNGE_INFO, Req_GetUserLoungeInfo{}); }
void ReqCheckClientHall() { Ask(CHECK_CLIENT_HALL, Req_CheckClientHall{}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {GET_USER_LOUNGE_INFO, Announce<NotifyGetUserLoungeInfo, Rsp_GetUserLoungeInfo,
                                    [](const auto& msg) {
                                      // `user` is null until the login's data has arrived.
                                      const auto user = Model<IPlatModel>()->UserInfo();
                                      if (user) user->userLoungeInfo = Need(msg->userLoungeInfo);
                                    }>},
    {CHECK_CLIENT_HALL,
     Handle<Rsp_CheckClientHall, [](const auto& msg) { LoungeModel::Instance().NewLoungePassInfo = msg; }>},
};

}  // namespace

std::span<const PlatHandler> LoungeAnswers() { return kAnswers; }
