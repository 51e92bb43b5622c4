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

// Opens the offer if it is due; false: it isn't due, or the player is in the hunt's own machine.
bool Show(Hunt hunt);
// True if the hunt should be offered now: on entering a machine, or after a spin, once for each new season.
bool IsDue(Hunt hunt, PopScene at);

// The server's configuration of the hunts; null: none.
msg::Sub<PlatEvent::TreasureHuntCfg> WorldCfg();
msg::Sub<PlatEvent::RisingFortuneCfg> ExtraBetCfg();
int Percent(Hunt hunt);  // the extra stake, in percent of the bet

}  // namespace HuntOffers
