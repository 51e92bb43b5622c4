#pragma once
// Recorded paths of balls over the table: a point for each frame, and another one for each hit.

#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "engine/math.h"

enum class HalloweenBallEffectType {
  None,
  LeftDouble,
  RightDouble,
  BottomDouble,  // not used: the table has no doubling point at the bottom
  Bot1,          // Bot1 to Bot8: the holes, from the left
  Bot2,
  Bot3,
  Bot4,
  Bot5,
  Bot6,
  Bot7,
  Bot8,
  Ball,  // a peg that the ball hits
  EndLeft,
  EndRight,
  EndRightplat,  // the flap above the spring
  point_Right,
  point_Left
};

struct HalloweenBallPointInfo {
  HalloweenBallEffectType t = HalloweenBallEffectType::None;
  Vec2 p;  // position relative to the ball's place before the shot, in tenths of a unit
};

struct HalloweenBallLaunchCfg {
  float springForce = 0;
  int bottomIndex = 0;    // the hole in which the ball ends
  int addHole = 0;        // number of holes that open while the ball rolls
  std::string pointsArr;  // a list of [type, x, y]; type: a HalloweenBallEffectType
  template <class T>
  using Members = MemberTable<&T::springForce, &T::bottomIndex, &T::addHole, &T::pointsArr>;
};

struct HalloweenBallGame {
  std::vector<HalloweenBallLaunchCfg> paths;
  template <class T>
  using Members = MemberTable<Named<"HalloweenBallLaunchCfg", &T::paths>>;
};
