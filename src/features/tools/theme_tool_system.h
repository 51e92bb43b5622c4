#pragma once

#include "api/base_classes.h"
#include "api/theme_tool.h"
#include "api/theme_tools.h"

class UIThemeTool;

// The tools beside the reels: which ones there are, their order, and what a press does.
class ThemeToolSystem : public AbstractSystem, public IThemeToolSystem {
 public:
  std::vector<ThemeTool> ThemeToolList();  // returns all tools, the unlocked ones first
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
  Ref<UIThemeTool> column_;  // null outside machines
};
