#include "features/marbles/marble_table.h"

#include <numbers>

namespace MarbleTable {

using enum HalloweenBallEffectType;

constexpr float kLaneWall = 632, kOuterWall = 688, kCeiling = 788, kLaneTop = 560;

std::vector<Thing> DoublingPoints() {
  constexpr float kRadius = 36, kHeight = 470, kDistanceFromWall = kHoleWidth * 2;
  return {{LeftDouble, {kLeft + kDistanceFromWall, kHeight}, {kLeft + kDistanceFromWall, kHeight}, kRadius},
          {RightDouble, {kRight - kDistanceFromWall, kHeight}, {kRight - kDistanceFromWall, kHeight}, kRadius}};
}

// Rows of pegs, each shifted by half a hole's width. There are no pegs around the two large targets (DoublingPoints).
std::vector<Thing> Pegs() {
  constexpr float kRadius = 7, kLowestRow = 150, kRowDistance = 64, kSpaceForBall = 2 * kBall + 8;
  constexpr int kRows = 8;
  std::vector<Thing> pegs;
  const auto isFree = [](Vec2 at) {
    return std::ranges::none_of(DoublingPoints(), [&](const Thing& point) {
      return (point.from - at).Length() < point.radius + kRadius + kSpaceForBall;
    });
  };
  for (int row = 0; row < kRows; ++row)
    for (int i = 0; i < kHoles; ++i) {
      const float place = float(i) + (row % 2 == 0 ? 0.5F : 1);
      const Vec2 at{kLeft + kHoleWidth * place, kLowestRow + kRowDistance * float(row)};
      if (at.x < kRight - kBall && isFree(at)) pegs.push_back({Ball, at, at, kRadius});
    }
  return pegs;
}

static void AddArc(std::vector<Thing>& walls, HalloweenBallEffectType type, Vec2 middle, float radius, float from) {
  constexpr int kParts = 24;
  constexpr float kQuarter = std::numbers::pi_v<float> / 2;
  const auto at = [&](int part) {
    const float angle = from + kQuarter * float(part) / kParts;
    return middle + Vec2{std::cos(angle), std::sin(angle)} * radius;
  };
  for (int part = 0; part < kParts; ++part) walls.push_back({type, at(part), at(part + 1), 1});
}

std::vector<Thing> Walls() {
  constexpr float kArc = 190, kEdge = 4, kSlope = 26;
  std::vector<Thing> walls = {
      {EndLeft, {kLeft, 0}, {kLeft, kCeiling - kArc}, 1},
      {EndRight, {(kRight + kLaneWall) / 2, 0}, {(kRight + kLaneWall) / 2, kLaneTop}, (kLaneWall - kRight) / 2},
      {EndRight, {kOuterWall, 0}, {kOuterWall, kCeiling - kArc}, 1},
      {Ball, {kLeft + kArc, kCeiling}, {kOuterWall - kArc, kCeiling}, 1},
      // Wedges lead balls from the walls back to the pegs.
      {point_Left, {kLeft, 372}, {kLeft + kSlope, 342}, 1},
      {point_Left, {kLeft + kSlope, 342}, {kLeft, 312}, 1},
      {point_Right, {kRight, 372}, {kRight - kSlope, 342}, 1},
      {point_Right, {kRight - kSlope, 342}, {kRight, 312}, 1}};
  for (int i = 1; i < kHoles; ++i) {
    const float x = kLeft + kHoleWidth * float(i);
    walls.push_back({Ball, {x, 0}, {x, kHoleHeight}, kEdge});
  }
  AddArc(walls, point_Right, {kOuterWall - kArc, kCeiling - kArc}, kArc, 0);
  AddArc(walls, point_Left, {kLeft + kArc, kCeiling - kArc}, kArc, std::numbers::pi_v<float> / 2);
  return walls;
}

Thing Flap() { return {EndRightplat, {(kRight + kLaneWall) / 2, kLaneTop}, {kOuterWall, kLaneTop + 40}, 3}; }

}  // namespace MarbleTable
