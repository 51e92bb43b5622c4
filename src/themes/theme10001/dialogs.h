#pragma once
// The dialogs around the features. Each ends when the machine goes on: while coins cover the screen.

#include "slot/machine/feature_dialog.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

// What was won is that of the whole turn.
Task<> ShowFreeDialog(FeatureDialog::Kind kind, int spins = 0);
Task<> ShowSuperFreeDialog(FeatureDialog::Kind kind, int spins = 0);
Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won);

Task<> ShowWheel(int times);  // with the dialog before it; it wins so many average bets
Task<> ShowWheelWin(int times);

void OpenJackpotBar();

}  // namespace Theme10001
