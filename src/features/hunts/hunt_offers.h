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

// Opens the offer if the hunt is running and the player doesn't take part yet. Returns true if the offer has opened.
bool Show(Hunt hunt);
// Returns true at the moments at which the hunt is offered:
// - when the player enters a machine
// - after a spin, but only once in each season
bool IsDue(Hunt hunt, PopScene at);

// The server's configuration of the hunts; null: none.
msg::Sub<PlatEvent::TreasureHuntCfg> WorldCfg();
msg::Sub<PlatEvent::RisingFortuneCfg> ExtraBetCfg();
int Percent(Hunt hunt);  // the extra stake, in percent of the bet

}  // namespace HuntOffers
