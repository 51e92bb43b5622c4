#pragma once
// A pass that goes on behind its last level: for every further step the same reward once more.

#include <cstdint>

struct EndlessPass {
  std::int32_t last = 0, step = 0;  // the points of the last level, and those of each step behind it

  // Where the next step ends.
  std::int32_t Next(std::int32_t points) const {
    return step < 1 || points < last ? last + step : last + step * ((points - last) / step + 1);
  }
  // How many rewards wait on a track that was emptied at so many points; below 1: never.
  std::int32_t Times(std::int32_t points, std::int32_t emptiedAt) const {
    return step < 1 ? 0 : (points - (emptiedAt < 1 ? last : emptiedAt)) / step;
  }
};
