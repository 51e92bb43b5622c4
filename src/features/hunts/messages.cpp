#include "features/hunts/messages.h"

#include "api/constants.h"
#include "api/hunts.h"
#include "api/plat_system.h"
#include "api/service_locator.h"
#include "features/hunts/hunt_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace PlatMessages;
using Define::C_Common::EnumCollectSys;
using msg::Sub;

// --- Requests ---

void ReqChangeHuntSwitch(int type, int huntID) {
  Ask(CHANGE_HUNT_SWITCH, Req_ChangeHuntSwitch{.select = type, .huntID = huntID});
  // Stores the choice at once, so that the next spin is shown with the new price.
  System<IPlatSystem>()->GetCollectSys(huntID)->open = type;
  Tell<HuntStakeEvent>();
}
void ReqCheckOpenHuntLuck() { Ask(CHECK_OPEN_HUNT_LUCK, Req_CheckOpenHuntLuck{}); }
void ReqOpenHuntTreasure(int use) { Ask(OPEN_HUNT_TREASURE, Req_OpenHuntTreasure{.use = use}); }
void ReqRisingFortuneSpin() { Ask(RISING_FORTUNE_SPIN, Req_RisingFortuneSpin{}); }
void ReqCollectRising() { Ask(COLLECT_RISING_SPIN, Req_CollectRisingSpin{}); }

// --- Replies ---

namespace {

void TakeHuntSwitch(const Sub<Rsp_ChangeHuntSwitch>& msg) {
  const Sub<HuntInfo> hunt = System<IPlatSystem>()->GetCollectSys(msg->huntID);
  const bool isOther = hunt->open != msg->select;  // true: the server's state differs from the player's choice
  hunt->open = *msg->select;
  if (isOther) Tell<HuntStakeEvent>();
  Tell(RspChangeHuntSwitchEvent{.open = msg->select, .type = msg->huntID});
}

void AddHuntPoint(const Sub<Rsp_HuntPtAddNew>& msg) {
  if (msg->huntID == int(EnumCollectSys::WorldHunt)) System<IWorldHuntSystem>()->AddHuntPoint(msg);
  if (msg->huntID == int(EnumCollectSys::ThreeDExtraBet)) System<IThreeDExtraBetSystem>()->AddHuntPoint(msg);
}

constexpr PlatHandler kAnswers[] = {
    {CHANGE_HUNT_SWITCH, Handle<TakeHuntSwitch>},
    {CHECK_OPEN_HUNT_LUCK,
     Handle<Rsp_CheckOpenHuntLuck, [](const auto& msg) { Tell(RspCheckOpenHuntLuckEvent{msg->extraCost}); }>},
    {OPEN_HUNT_TREASURE, Relay<&RspOpenHuntTreasureEvent::msg,
                               [](const auto& msg) { Model<IWorldHuntModel>()->TreaHuntInfo(Need(msg->treaInfo)); }>},
    {NOTIFY_HUNT_PT_ADD_NEW, Relay<&RspHuntPointAddEvent::msg, AddHuntPoint>},
    {RISING_FORTUNE_SPIN, Relay<&ThreeDExtraBetSlotEvent::msg>},
    {COLLECT_RISING_SPIN, Relay<&ThreeDExtraBetCollectEvent::msg>},
};

}  // namespace

std::span<const PlatHandler> HuntsAnswers() { return kAnswers; }
