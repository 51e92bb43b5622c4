#pragma once
// A feature's tool: its button in the column beside the reels. The feature brings it along with its other parts
// (ui/feature.h); what such a button is made of: slot/tools/theme_tool_item.h.

#include <vector>

#include "api/lobby_button.h"

struct ThemeTool {
  LobbyButton::Id id{};
  std::string_view name;       // of its layout
  int place = 0;               // in the column, from the top
  int (*waiting)() = nullptr;  // none: what the lobby's button says
  LobbyButton::Gate gate = LobbyButton::Gate::Open;
  void (*open)() = nullptr;     // none: what the lobby's button does
  bool (*isThere)() = nullptr;  // else than while the lobby has its button
};

inline bool Always() { return true; }

void AddThemeTool(const ThemeTool& tool);
std::vector<ThemeTool> ThemeTools();  // by their places
