#pragma once
// A member's progress on the club's pass.

#include <array>
#include <cstdint>
#include <span>

namespace ClubPass {

// Positions of the pass's steps on its bar, from 0 to 1. Members reach the steps with points.
inline constexpr std::array<float, 6> kPlaces{0, 0.24F, 0.42F, 0.6F, 0.782F, 1};

// The index of the last step reached; 0 also if none is reached.
inline int StepAt(std::int64_t points, std::span<const std::int64_t> steps) {
  int reached = 0;
  for (int i = 0; i < int(steps.size()); ++i)
    if (points >= steps[std::size_t(i)]) reached = i;
  return reached;
}

// The filled part of the bar, from 0 to 1.
inline float FillAt(std::int64_t points, std::span<const std::int64_t> steps) {
  if (steps.empty() || points < steps.front()) return 0;
  const auto step = std::size_t(StepAt(points, steps)), last = std::min(steps.size(), kPlaces.size()) - 1;
  if (step >= last) return kPlaces[last];
  const float part = float(double(points - steps[step]) / double(steps[step + 1] - steps[step]));
  return kPlaces[step] + part * (kPlaces[step + 1] - kPlaces[step]);
}

}  // namespace ClubPass
