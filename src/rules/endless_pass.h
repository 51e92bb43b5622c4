#pragma once
// A pass that continues after its last level: each further step brings the same reward again.

#include <cstdint>

struct EndlessPass {
  std::int32_t last = 0, step = 0;  // points for the last level, and for each step after it

  // The points at which the next step ends.
  std::int32_t Next(std::int32_t points) const {
    return step < 1 || points < last ? last + step : last + step * ((points - last) / step + 1);
  }
  // The number of unclaimed rewards on a track that was last collected at `emptiedAt` points; below 1: never collected.
  std::int32_t Times(std::int32_t points, std::int32_t emptiedAt) const {
    return step < 1 ? 0 : (points - (emptiedAt < 1 ? last : emptiedAt)) / step;
  }
};
