#pragma once

#include "framework/ui_panel.h"

struct UIWorldHuntOpenData : UIPanelData {
  std::function<void(int book)> callback;  // that book is full, and its game waits
};
