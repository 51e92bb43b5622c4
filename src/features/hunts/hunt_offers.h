#pragma once
// Offers a running hunt to players in machines who don't take part yet.

#include "api/constants.h"
#include "protocol/message.h"

enum class PopScene;

namespace PlatEvent {
struct RisingFortuneCfg;
struct TreasureHuntCfg;
}  // namespace PlatEvent

namespace HuntOffers {

using Hunt = Define::C_Common::EnumCollectSys;

// Opens the offer. False if it isn't due, as always in the hunt's own machine.
bool Show(Hunt hunt);
// True on entering a machine, and once after a spin when the hunt's next run has been announced.
bool IsDue(Hunt hunt, PopScene at);

// The server's configuration of the hunts; null: none.
msg::Sub<PlatEvent::TreasureHuntCfg> WorldCfg();
msg::Sub<PlatEvent::RisingFortuneCfg> ExtraBetCfg();
int Percent(Hunt hunt);  // by which the stake rises

}  // namespace HuntOffers
