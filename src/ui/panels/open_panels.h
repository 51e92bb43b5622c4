#pragma once

#include "framework/ui_panel.h"

// The lobby, a machine's bars and all their parts, which are always open.
bool IsPermanentPanel(const UIPanel& panel);
// True if an open panel with NeedStopSpin covers `place` or, without a place, the lobby or the machine. Use only this
// function to decide whether something behind a panel may continue.
bool IsCovered(const Node* place = nullptr);
// Closes all pages. Awards stay until the player collects them.
void CloseAllPages();
