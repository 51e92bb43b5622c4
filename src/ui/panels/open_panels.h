#pragma once

#include "framework/ui_panel.h"

// The lobby, a machine's bars, and what lies in them: they are there all the time.
bool IsGround(const UIPanel& panel);
// By a panel that stops the game (NeedStopSpin), on whichever level: one that is drawn over that place, or without a
// place over the lobby or the machine. Whoever may not go on behind a panel asks this, and nothing else.
bool IsCovered(const Node* place = nullptr);
// What he was at is over. What he has won or bought stays until he collects it.
void CloseAllPages();
