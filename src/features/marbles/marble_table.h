#pragma once
// The layout of the marble table, for its picture, and for tools/marble_paths.cpp, which rolls balls over it. Positions
// are in units of the screen, from the table's lower left corner.

#include "features/marbles/marble_path.h"

namespace MarbleTable {

constexpr Vec2 kSize{700, 800};
constexpr float kBall = 13;       // radius
constexpr Vec2 kStart{660, 118};  // where the ball lies before the shot
constexpr int kHoles = 8;
constexpr float kLeft = 14, kRight = 624;  // the ball rolls between these
constexpr float kHoleWidth = (kRight - kLeft) / kHoles, kHoleHeight = 78;

// A round thing, or a wall with a round edge where `from` and `to` differ.
struct Thing {
  HalloweenBallEffectType type;
  Vec2 from, to;
  float radius;
};
std::vector<Thing> Pegs();
std::vector<Thing> Walls();           // also those between the holes
std::vector<Thing> DoublingPoints();  // the left one, the right one
Thing Flap();                         // lets the ball out of the spring's lane, and never back

}  // namespace MarbleTable
