#pragma once
// A wheel of fortune that lands on what the server has drawn.

#include <span>

#include "engine/node.h"
#include "engine/task.h"

// Of the sector with that result, seen from the pointer. They are listed counter-clockwise from there; of several alike
// it is any. One that no sector has lands on the first.
float AngleOf(std::span<const int> sectors, int result);

struct Turning {
  float seconds = 6, beyond = 0;  // degrees that it goes too far
  float back = 0.8F;              // seconds in which it comes back
  int turns = 14;
  Ref<Node> pointer = {};        // above it: each peg that passes kicks it
  std::vector<float> pegs = {};  // how far it turns until it meets them
};
Task<> TurnTo(Node& face, float degrees, Turning how = {});     // clockwise
Task<> CreepBack(Node& face, float degrees, Turning how = {});  // whoever tells himself that it has stood
void TurnSlowly(Node& face);                                    // until something else turns it, from where it stands
void StandStill(Node& face);
void Kick(Node& pointer, float degrees);  // and it falls back
