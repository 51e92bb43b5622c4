#pragma once
// A wheel of fortune that stops at the server's result.

#include <span>

#include "engine/node.h"
#include "engine/task.h"

// Returns the angle at which a sector with this result is at the pointer. `sectors`: the results of all sectors,
// counter-clockwise.
float AngleOf(std::span<const int> sectors, int result);

struct WheelSpinSettings {
  float seconds = 6, overshootAngle = 0;  // overshootAngle: degrees that the wheel turns too far
  float back = 0.8F;                      // seconds in which the wheel turns back after it has turned too far
  int turns = 14;
  Ref<Node> pointer = {};        // the pointer above the wheel; each peg that passes kicks it
  std::vector<float> pegs = {};  // for each peg: degrees until the peg is at the pointer
};
// turns the wheel clockwise, until its angle is `degrees`
Task<> SpinWheelTo(Node& face, float degrees, WheelSpinSettings how = {});
// Turns the wheel slowly back, after it has turned too far.
Task<> SettleWheel(Node& face, float degrees, WheelSpinSettings how = {});
void SpinWheelSlowly(Node& face);  // turns the wheel until something else turns or stops it
void StandStill(Node& face);
// Lets the wheel's pegs kick the pointer aside. `from`, `to`: the wheel's angles before and after this frame.
void Kick(Node& pointer, float from, float to);
