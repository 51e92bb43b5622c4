#pragma once
// Events between the panels of the rankings.

#include <vector>

#include "engine/math.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct RankGoodsPopEvent {
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> goods;
  Vec3 pos;
};
struct RankChangeContentEvent {};
struct RankShowGuide {
  bool showRank = false;
};
struct RankJSEnd {};
struct RankJSShowFrame {};
struct RankJSShowLstFrame {};
struct ChangeLastRankEvent {};
