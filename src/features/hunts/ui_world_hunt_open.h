#pragma once

#include "framework/ui_panel.h"

struct UIWorldHuntOpenData : UIPanelData {
  std::function<void(int book)> callback;  // called if this book is complete and has won free games
};
