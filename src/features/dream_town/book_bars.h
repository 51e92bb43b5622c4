#pragma once
// How a town's bar runs when its stars are lit: points of a full town bring wild boxes, those of a finished one places
// in the ranking. Each of them fills the bar once.

#include <cstdint>

namespace BookBars {

struct Bar {
  float end = 0;           // to which it fills
  std::int64_t label = 0;  // the points that it tells then
  bool isFull = false;     // and another one follows
};

struct Left {
  int wildPoint = 0;     // that the bar holds already
  int addWildPoint = 0;  // still to come, as all below
  int addRankPoint = 0;
  int afterExp = 0;  // at the very end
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
