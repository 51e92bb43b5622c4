#pragma once

#include "player/red_point/red_point_tips.h"

// A red dot, without a number, at that distance from the part's middle.
inline void AddRedDot(Node& part, PointID id, Vec2 corner, int index = 0, int deep = 0) {
  auto* const point = part.GetOrAdd<RedPointTips>();
  point->id = id, point->index = index, point->deep = deep;
  point->offset = corner;
  point->pointType = RedPointTips::PointType::NoNum;
  point->InitView();
}
