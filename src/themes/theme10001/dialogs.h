#pragma once
// The dialogs before and after features. Each task ends while coins cover the screen, so that the board can change
// unseen.

#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

struct Transition;

namespace Theme10001 {

// Returns a transition in which coins cover the screen. `covers`, `leaves`: names of two pauses in the configuration.
Transition WaveOfCoins(const char* covers, const char* leaves);
void WritePiggyValue(const Node& dialog);
void ShowBoosters(const Node& dialog);
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won);

// Shows a dialog, and then the wheel. `times`: the prize, as a multiple of the player's average bet.
Task<> ShowWheel(int times);
Task<> ShowWheelWin(int times);

void OpenJackpotBar();

}  // namespace Theme10001
