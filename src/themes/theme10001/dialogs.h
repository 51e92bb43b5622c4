#pragma once
// The dialogs before and after features. Each task ends when the machine goes on, which is while coins cover the
// screen.

#include "themes/theme10001/define.h"

namespace Slot2 {
struct TJpWin;
}

struct Transition;

namespace Theme10001 {

// The parameters name pauses in the configuration: until the coins cover the screen, and from then until it is free
// again.
Transition WaveOfCoins(const char* covers, const char* leaves);
void WritePiggyValue(const Node& dialog);
void ShowBoosters(const Node& dialog);
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won);

Task<> ShowWheel(int times);  // shows the wheel, with the dialog before it; `times`: the prize, in average bets
Task<> ShowWheelWin(int times);

void OpenJackpotBar();

}  // namespace Theme10001
