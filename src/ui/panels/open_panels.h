#pragma once

#include "framework/ui_panel.h"

// True for panels that are always open: the lobby, a machine's bars, and their parts.
bool IsPermanentPanel(const UIPanel& panel);
// True if a panel that pauses the game covers `place`. Null stands for the lobby or the machine.
bool IsCovered(const Node* place = nullptr);
// Closes all pages. Pages with a reward stay open until the player collects it.
void CloseAllPages();
