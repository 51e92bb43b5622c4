#pragma once

#include <map>

#include "api/lobby_modules.h"
#include "features/tools/ui_theme_tool.h"

// A column with gifts only. Gifts that can be collected, or expire soon, come first.
class UIThemeGiftTool : public UIThemeTool {
  std::vector<ThemeTool> AllowedTools() override;
  void OnListenEvent() override;

  std::map<ToolID, int> order_{{ToolID::LimitGift, 0},
                               {ToolID::SpeedGift, 1},
                               {ToolID::MonthCard, 2},
                               {ToolID::FirstPayGift, 3},
                               {ToolID::NormalGift, 1003}};
};
