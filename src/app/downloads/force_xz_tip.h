#pragma once

#include <functional>

#include "framework/ui_panel.h"

struct UIForceXZTipData : UIPanelData {
  std::function<void()> closeBack;
};
