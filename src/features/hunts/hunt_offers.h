#pragma once
// A hunt that runs, and in which the player doesn't take part yet, is offered to him inside machines.

#include "api/constants.h"
#include "protocol/message.h"

enum class PopScene;

namespace PlatEvent {
struct RisingFortuneCfg;
struct TreasureHuntCfg;
}  // namespace PlatEvent

namespace HuntOffers {

using Hunt = Define::C_Common::EnumCollectSys;

// Opens the question; false when it is not due. The hunt's own machine never asks.
bool Show(Hunt hunt);
// Who comes into a machine is asked, and who plays on once more when the hunt's next run was announced.
bool IsDue(Hunt hunt, PopScene at);

// What the server has set for them; none: nothing.
msg::Sub<PlatEvent::TreasureHuntCfg> WorldCfg();
msg::Sub<PlatEvent::RisingFortuneCfg> ExtraBetCfg();
int Percent(Hunt hunt);  // by which a stake rises

}  // namespace HuntOffers
