#include "features/tools/ui_theme_gift_tool.h"

#include "api/lobby.h"
#include "api/shop.h"

std::vector<ThemeToolModule> UIThemeGiftTool::AllowedTools() {
  order_[ToolID::FirstPayGift] = GetSystem<IFirstPayGiftSystem>()->GetFirstPayGiftState();
  std::vector<ThemeToolModule> tools = UIThemeTool::AllowedTools();
  std::erase_if(tools, [this](const ThemeToolModule& tool) { return !order_.contains(tool.ItemID); });
  std::ranges::stable_sort(tools, {}, [this](const ThemeToolModule& tool) { return order_.at(tool.ItemID); });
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
