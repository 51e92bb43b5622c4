#include "rules/theme10024/ball_drop.h"

#include <algorithm>
#include <cmath>

namespace BallDrop {

// The pins are in rows, each shifted by half a step. The lowest pins are between the slots.
std::vector<Round> Pins() {
  constexpr int kRows = 8;
  constexpr float kTopHeight = 216, kRowDistance = 64, kPinRadius = 9, kMinDistance = 40;
  std::vector<Round> pins;
  for (int row = 0; row < kRows; ++row) {
    const int inRow = row % 2 == 0 ? 7 : 8;
    for (int i = 0; i < inRow; ++i) {
      const Round pin{(float(i) - float(inRow - 1) / 2) * kSlotDistance, kTopHeight - float(row) * kRowDistance,
                      kPinRadius};
      const bool isFree = std::ranges::all_of(kMirrors, [&](const Round& mirror) {
        return std::hypot(mirror.x - pin.x, mirror.y - pin.y) > mirror.radius + pin.radius + kMinDistance;
      });
      if (isFree) pins.push_back(pin);
    }
  }
  return pins;
}

}  // namespace BallDrop
