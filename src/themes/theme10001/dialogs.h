#pragma once
// The dialogs before and after features. Each task ends while a wave of coins covers the screen, so that the machine
// can change the board behind it.

#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

struct Transition;

namespace Theme10001 {

// Returns a transition in which coins cover the screen. `covers`, `leaves`: names of two pauses in the configuration,
// for the time until the screen is covered and the time until it is free again.
Transition WaveOfCoins(const char* covers, const char* leaves);
void WritePiggyValue(const Node& dialog);
void ShowBoosters(const Node& dialog);
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won);

// Shows a dialog, and then the wheel, which stops at the prize. `times`: the prize as a multiple of the player's
// average bet.
Task<> ShowWheel(int times);
Task<> ShowWheelWin(int times);

void OpenJackpotBar();

}  // namespace Theme10001
