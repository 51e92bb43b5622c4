#pragma once
// A feature's tool: its button in the column beside the reels. The feature adds it (ui/feature_registry.h). Base class:
// slot/tools/theme_tool_item.h.

#include <vector>

#include "api/lobby_button.h"

struct ThemeTool {
  LobbyButton::Id id{};
  std::string_view name;          // of its layout
  int place = 0;                  // in the column, from the top
  int (*badgeCount)() = nullptr;  // the number on its red point; none: the lobby button's number
  LobbyButton::Gate gate = LobbyButton::Gate::Open;
  void (*open)() = nullptr;     // none: does the same as the lobby button
  bool (*isThere)() = nullptr;  // true: the tool is shown; none: shown if the lobby shows the feature's button
};

inline bool Always() { return true; }

void AddThemeTool(const ThemeTool& tool);
std::vector<ThemeTool> ThemeTools();  // sorted by place
