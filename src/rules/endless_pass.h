#pragma once
// A pass is a track of rewards for points. After its last level, the same reward comes again and again.

#include <cstdint>

struct EndlessPass {
  // `last`: points needed for the last level; `step`: further points needed for each reward after it.
  std::int32_t last = 0, step = 0;

  // The points needed for the next reward after the last level.
  std::int32_t Next(std::int32_t points) const {
    return step < 1 || points < last ? last + step : last + step * ((points - last) / step + 1);
  }
  // Returns the number of unclaimed rewards after the last level. `emptiedAt`: the player's points at the last
  // collection, or 0 before the first one.
  std::int32_t Times(std::int32_t points, std::int32_t emptiedAt) const {
    return step < 1 ? 0 : (points - (emptiedAt < 1 ? last : emptiedAt)) / step;
  }
};
