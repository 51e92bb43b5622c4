#pragma once
// A tool: a feature's button in the column beside the reels.

#include <vector>

#include "api/lobby_button.h"

struct ThemeTool {
  LobbyButton::Id id{};
  std::string_view name;  // name of the tool's layout
  int place = 0;          // place in the column; the smallest number is at the top
  // returns the number in the tool's red point; if null, the tool shows the same number as the lobby's button
  int (*badgeCount)() = nullptr;
  LobbyButton::Gate gate = LobbyButton::Gate::Open;
  void (*open)() = nullptr;  // called when the tool is pressed; if null, the tool does the same as the lobby button
  // Returns true if the tool is shown. If null, the tool is shown whenever the lobby shows the feature's button.
  bool (*isThere)() = nullptr;
};

inline bool Always() { return true; }

void AddThemeTool(const ThemeTool& tool);
std::vector<ThemeTool> ThemeTools();  // sorted by ThemeTool::place
