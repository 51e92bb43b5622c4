#pragma once
// A pass (a track of rewards for points) that continues after its last level: each further step brings the same reward
// again.

#include <cstdint>

struct EndlessPass {
  // `last`: points needed for the last level; `step`: further points needed for each reward after it.
  std::int32_t last = 0, step = 0;

  // The points needed for the next reward.
  std::int32_t Next(std::int32_t points) const {
    return step < 1 || points < last ? last + step : last + step * ((points - last) / step + 1);
  }
  // The number of unclaimed rewards after the last level. `emptiedAt` is the number of points at which the player last
  // collected these rewards; below 1: never.
  std::int32_t Times(std::int32_t points, std::int32_t emptiedAt) const {
    return step < 1 ? 0 : (points - (emptiedAt < 1 ? last : emptiedAt)) / step;
  }
};
