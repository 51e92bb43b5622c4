#pragma once

#include "api/lobby.h"
#include "slot/tools/theme_tool_item.h"

// Beside the reels as long as the lobby has its button.
class ToolGrowthFund : public ThemeToolItem {
  void InitUI() override { Refresh(); }
  void OnListenEvent() override {
    Listen<ShowGrowthFundChangeEvent>([this](const ShowGrowthFundChangeEvent&) { Refresh(); });
  }
  void Refresh() { node->SetActive(GetModel<ILobbyModel>()->IsShowGrowthFund()); }
};
