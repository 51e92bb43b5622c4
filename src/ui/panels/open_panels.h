#pragma once

#include "framework/ui_panel.h"

// The lobby, a machine's bars and all their parts, which are always open.
bool IsPermanentPanel(const UIPanel& panel);
// Is there an open panel with NeedStopSpin above `place`, or, without a place, above the lobby or the machine? Ask
// this, and nothing else, before anything goes on behind a panel.
bool IsCovered(const Node* place = nullptr);
// Closes all pages. Awards stay until the player collects them.
void CloseAllPages();
