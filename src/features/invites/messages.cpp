#include "features/invites/messages.h"

#include "api/active.h"
#include "api/service_locator.h"
#include "features/invites/invite_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;

// --- Requests ---

void ReqPropClientWindow(int type) { Ask(PROP_CLIENT_WINDOW, Req_PropClientWindow{.type = type}); }
void ReqLimitLinkAward(const std::string& linkId) { Ask(LIMIT_LINK_AWARD, Req_LimitLinkAward{.linkId = linkId}); }

// --- Replies ---

namespace {

constexpr PlatHandler kAnswers[] = {
    {PROP_CLIENT_WINDOW,
     Handle<Rsp_PropClientWindow, [](const auto& msg) { System<IFBInviteSystem>()->SetWindowShowCount(msg->num); }>},
    {LINK_INVIT_AWARD, Relay<&NotifyLinkAward::msg>},
    {LIMIT_LINK_AWARD, Relay<&RspLimitLinkAwardEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> InvitesAnswers() { return kAnswers; }
