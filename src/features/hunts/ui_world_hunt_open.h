#pragma once

#include "framework/ui_panel.h"

struct UIWorldHuntOpenData : UIPanelData {
  std::function<void(int book)> callback;  // called if the new cards complete a book (a set of cards)
};
