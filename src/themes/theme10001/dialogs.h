#pragma once
// The dialogs around the features. Each ends when the machine goes on: while coins cover the screen.

#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

struct Transition;

namespace Theme10001 {

// Pauses are named in the configuration: until the machine goes on, and from there until the screen is free.
Transition WaveOfCoins(const char* covers, const char* leaves);
void WritePiggyValue(const Node& dialog);
void ShowBoosters(const Node& dialog);
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won);

Task<> ShowWheel(int times);  // with the dialog before it; it wins so many average bets
Task<> ShowWheelWin(int times);

void OpenJackpotBar();

}  // namespace Theme10001
