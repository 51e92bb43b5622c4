#include "features/tools/ui_theme_gift_tool.h"

#include "api/gifts.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"

std::vector<ThemeTool> UIThemeGiftTool::AllowedTools() {
  order_[ToolID::FirstPayGift] = GetSystem<IFirstPayGiftSystem>()->GetFirstPayGiftState();
  std::vector<ThemeTool> tools = UIThemeTool::AllowedTools();
  std::erase_if(tools, [this](const ThemeTool& tool) { return !order_.contains(tool.id); });
  std::ranges::stable_sort(tools, {}, [this](const ThemeTool& tool) { return order_.at(tool.id); });
  return tools;
}

void UIThemeGiftTool::OnListenEvent() {
  UIThemeTool::OnListenEvent();
  Listen<NotiffyThemeGameToolOrderChangeEvent>([this](const NotiffyThemeGameToolOrderChangeEvent& event) {
    order_[event.type] = event.newOrder;
    ResetOrder();
  });
  GetSystem<ISpeedGiftSystem>()->CheckSpeedGift();
  GetSystem<IGiftSystem>()->CheckMonthCardRed();
}
