#include "ui/panels/open_panels.h"

#include "framework/ui_kit.h"

bool IsGround(const UIPanel& panel) {
  constexpr std::string_view kGround[] = {"UILobby", "UITop_Normal", "UIBottomNormalNode", "UIQuestTool"};
  for (const Node* node = panel.node; node; node = node->Parent())
    if (std::ranges::count(kGround, node->name) > 0) return true;
  return false;
}

bool IsAnythingOpen() {
  return std::ranges::any_of(UIKit::Table(), [](const UIPanel* panel) {
    return panel->node->Active() && panel->Info() && panel->Info()->Level >= UILevel::PopUI && !IsGround(*panel);
  });
}
