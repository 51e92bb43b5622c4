#pragma once

#include "framework/ui_panel.h"

// True for panels that are always open: the lobby, a machine's bars, and their parts.
bool IsPermanentPanel(const UIPanel& panel);
// True if an open panel with NeedStopSpin covers `place`, or, without `place`, the lobby or the machine. To decide
// whether something behind a panel may continue, always use this function.
bool IsCovered(const Node* place = nullptr);
// Closes all pages. Pages with a reward stay open until the player collects it.
void CloseAllPages();
