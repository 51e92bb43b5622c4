#pragma once
// The layout of the marble table. Positions are in units of the screen, from the table's lower left corner.

#include "features/marbles/marble_path.h"

namespace MarbleTable {

constexpr Vec2 kSize{700, 800};
constexpr float kBall = 13;       // the ball's radius
constexpr Vec2 kStart{660, 118};  // the ball's position before the shot
constexpr int kHoles = 8;
constexpr float kLeft = 14, kRight = 624;  // x of the walls beside the pegs
constexpr float kHoleWidth = (kRight - kLeft) / kHoles, kHoleHeight = 78;

// A disc, or a wall with round ends if `from` and `to` differ.
struct Thing {
  HalloweenBallEffectType type;
  Vec2 from, to;
  float radius;
};
std::vector<Thing> Pegs();
std::vector<Thing> Walls();           // the table's outer walls, and the walls between the holes
std::vector<Thing> DoublingPoints();  // the left and the right target for the ball
Thing Flap();                         // lets the ball out of the spring's lane, but not back into it

}  // namespace MarbleTable
