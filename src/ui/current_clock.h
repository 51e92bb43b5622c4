#pragma once
// The clock for everything that moves on the screen. While all players at a table play a game together, game time
// stands still, and what the player sees meanwhile follows real time:
//
//   After(*this, 2, [this] { CloseSelf(); }, CurrentClock());

#include "api/constants.h"
#include "engine/frame.h"

inline Clocked CurrentClock() { return Define::C_Common::IsEnterSocial ? Clocked::Real : Clocked::Game; }
