#pragma once

#include "api/bases.h"
#include "api/theme_tool.h"
#include "api/theme_tools.h"

class UIThemeTool;

// Which tools there are, in which order they stand, and what a press does.
class ThemeToolSystem : public AbstractSystem, public IThemeToolSystem {
 public:
  std::vector<ThemeTool> ThemeToolList();  // those that the player can use first
  void Press(ToolID id, const Node* pressed);

  void OpenThemeTool() override;
  void ShowThemeTool(bool show) override;
  void GoToGuide(ToolID id) override { Press(id, GetItemByID(id)); }
  void ResetOrder() override;
  void ControlScroll(bool canScroll) override;
  void ResetPos() override;
  Node* GetItemByID(ToolID id) override;
  bool GetToolVisible(ToolID id) override;
  Node* NodeTip() override;
  Node* GetRankFlyArea() override;

 private:
  void OnInit() override {}
  Ref<UIThemeTool> column_;  // none outside of machines
};
