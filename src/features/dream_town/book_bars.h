#pragma once
// The progress bar of a town that already has all of its stars. Each full bar brings a wild box, whose points the
// player can give to any town.

#include <cstdint>

namespace BookBars {

struct Bar {
  float end = 0;           // how far the bar fills in this step, from 0 to 1
  std::int64_t label = 0;  // number of points shown at the end of this step
  bool isFull = false;     // true: the bar is full, and another step follows
};

struct Left {
  int wildPoint = 0;     // points that the bar shows already
  int addWildPoint = 0;  // new points that the bar hasn't shown yet
  int addRankPoint = 0;
  int afterExp = 0;  // points that the bar shows after the last step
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
