#pragma once
// Steps of a town's progress bar when its stars are complete. Then points bring wild boxes, and once all towns are
// finished, points in the ranking. Each of these fills the bar once.

#include <cstdint>

namespace BookBars {

struct Bar {
  float end = 0;           // how far the bar fills, 0 to 1
  std::int64_t label = 0;  // points shown at the end of this step
  bool isFull = false;     // another step follows
};

struct Left {
  int wildPoint = 0;     // points that are in the bar already
  int addWildPoint = 0;  // points toward wild boxes, still to be shown
  int addRankPoint = 0;
  int afterExp = 0;  // points in the bar after all steps
};

inline Bar Next(Left& left, int total) {
  if (total < 1) return {};
  const auto filledWith = [total](int points) { return Bar{float(points) / float(total), points, false}; };
  const Bar full{1, total, true};
  if (left.addWildPoint > 0) {
    const int points = left.wildPoint + left.addWildPoint;
    left.wildPoint = 0;
    left.addWildPoint = points > total ? points - total : 0;
    return points > total ? full : filledWith(points);
  }
  if (left.addRankPoint > 0) {
    --left.addRankPoint;
    return full;
  }
  return filledWith(left.afterExp);
}

}  // namespace BookBars
