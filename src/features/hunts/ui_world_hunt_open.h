#pragma once

#include "framework/ui_panel.h"

struct UIWorldHuntOpenData : UIPanelData {
  std::function<void(int book)> callback;  // called if the new cards have filled this book, which wins free games
};
