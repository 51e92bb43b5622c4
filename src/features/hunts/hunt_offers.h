#pragma once
// A hunt that runs, and in which the player doesn't take part yet, is offered to him inside machines.

#include "api/constants.h"
#include "protocol/message.h"
#include "ui/popup/offers.h"

enum class PopScene;

namespace PlatEvent {
struct RisingFortuneCfg;
struct TreasureHuntCfg;
}  // namespace PlatEvent

namespace HuntOffers {

using Hunt = Define::C_Common::EnumCollectSys;

// Whoever has declined one isn't asked again before its next run.
template <Hunt hunt>
std::int64_t EndOf();
inline constexpr Offer kWorldHunt{"world hunt", EndOf<Hunt::WorldHunt>},
    kGoldenSlot{"golden slot", EndOf<Hunt::ThreeDExtraBet>};

// Opens the question; false when it is not due, or was asked often enough today. Machines of the hunt itself never ask.
// Who has come for its sake is asked each time.
bool Show(Hunt hunt, bool comesForIt = false);
void ShowUnlessSeen(Hunt hunt);  // to who has just looked at it
// The same of who comes into a machine, and once when a feature's next run was announced.
bool IsDue(Hunt hunt, PopScene at);

// What the server has set for them; none: nothing.
msg::Sub<PlatEvent::TreasureHuntCfg> WorldCfg();
msg::Sub<PlatEvent::RisingFortuneCfg> ExtraBetCfg();
int Percent(Hunt hunt);  // by which a stake rises

}  // namespace HuntOffers
