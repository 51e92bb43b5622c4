#pragma once

#include "framework/ui_panel.h"

// The lobby, a machine's bars, and what lies in them: they are there all the time.
bool IsGround(const UIPanel& panel);
bool IsAnythingOpen();  // over the lobby or the machine
