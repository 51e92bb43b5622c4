#include "features/tools/theme_tool_system.h"

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "features/tools/ui_theme_tool.h"
#include "slot/board/slot_game.h"

std::vector<ThemeTool> ThemeToolSystem::ThemeToolList() {
  std::vector<ThemeTool> tools = ThemeTools();
  // Once all missions are complete, the button of the challenge moves to the better place of the missions' button.
  if (GetModel<IMissionModel>()->IsFinishDailyMission())
    std::iter_swap(std::ranges::find(tools, ToolID::Mission, &ThemeTool::id),
                   std::ranges::find(tools, ToolID::Challenge_Merge, &ThemeTool::id));
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  std::ranges::stable_partition(tools, [&](const ThemeTool& tool) { return !lobby->GetIsLock(tool.id); });
  return tools;
}

void ThemeToolSystem::Press(ToolID id, const Node* pressed) {
  const std::vector<ThemeTool> tools = ThemeTools();
  const auto tool = std::ranges::find(tools, id, &ThemeTool::id);
  if (tool == tools.end()) return;
  if (!tool->open) return GetSystem<ILobbySystem>()->GoToGuide(id, pressed);
  const auto open = [id, open = tool->open] {
    MarkNewsSeen(id);
    open();
  };
  tool->gate == LobbyButton::Gate::Open ? open() : GetSystem<ILobbySystem>()->OpenChecked(id, pressed, open);
}

// --- The column in the current machine ---

void ThemeToolSystem::OpenThemeTool() { column_ = UIKit::OpenPanel<UIThemeTool>(UILevel::PopUI); }
void ThemeToolSystem::ShowThemeTool(bool show) {
  if (column_) column_->ControlShow(show);
}
void ThemeToolSystem::ResetOrder() {
  if (column_) column_->ResetOrder();
}
void ThemeToolSystem::ControlScroll(bool canScroll) {
  if (column_) column_->ControlScroll(canScroll);
}
void ThemeToolSystem::ResetPos() {
  if (column_) column_->ResetPos();
}
Node* ThemeToolSystem::GetItemByID(ToolID id) { return column_ ? column_->GetItemByID(id) : nullptr; }
bool ThemeToolSystem::GetToolVisible(ToolID id) { return column_ && column_->GetToolVisible(id); }
Node* ThemeToolSystem::NodeTip() { return column_ ? column_->NodeTip.Get() : nullptr; }

Node* ThemeToolSystem::GetRankFlyArea() {
  const Ref<SlotGame> board = SlotGame::instance;
  if (!column_ || !board) return nullptr;
  Node* const reels = board->node->Find("ReelsParent");
  return reels ? reels : board->node;  // machines whose cells spin one by one have no "ReelsParent"
}
