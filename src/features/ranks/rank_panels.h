#pragma once

#include "features/ranks/rank_model.h"
#include "framework/ui_panel.h"

// The steps in which a season's end is shown.
enum class JSType { RankJS, DanWeiJS, FrameLstJS, FrameJS };
struct UIRankJSData : UIPanelData {
  JSType type{};
};

// A player's row in the league's list; places begin at 0.
void ShowRankRow(const Node& row, int place, const PlatEvent::UserRankPointsInfo& player, int dan);
