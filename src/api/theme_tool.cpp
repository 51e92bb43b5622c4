#include "api/theme_tool.h"

#include <algorithm>
#include <map>

static std::map<LobbyButton::Id, ThemeTool>& Tools() {
  static std::map<LobbyButton::Id, ThemeTool> tools;
  return tools;
}

void AddThemeTool(const ThemeTool& tool) { Tools().insert_or_assign(tool.id, tool); }

std::vector<ThemeTool> ThemeTools() {
  std::vector<ThemeTool> tools;
  for (const auto& [id, tool] : Tools()) tools.push_back(tool);
  std::ranges::sort(tools, {}, &ThemeTool::place);
  return tools;
}
