#pragma once

#include "features/ranks/rank_model.h"
#include "framework/ui_panel.h"

// The steps that show a season's end: rank, new division, lost picture frame, new picture frame.
enum class JSType { RankJS, DanWeiJS, FrameLstJS, FrameJS };
struct UIRankJSData : UIPanelData {
  JSType type{};
};

// Fills a player's row in the league's list. `place` counts from 0. `dan`: the league's division.
void ShowRankRow(const Node& row, int place, const PlatEvent::UserRankPointsInfo& player, int dan);
