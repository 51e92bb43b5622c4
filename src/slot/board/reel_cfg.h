#pragma once
// How a reel starts and how it stops. Distances are in units of the screen, speeds in units a second, negative ones
// down; times in seconds.

#include <memory>
#include <vector>

enum class ReelStatus { start = 1, running, stopping, downbounce, stop, waiting };
enum class ReelStopType { Ease, Normal, Phyical, Fast, Speed, ReSpin, SubSpeed, SlowDownSpeed };

struct ReelStartCfg {
  float delay = 0;     // before the bounce; without one, waitSpinTime counts
  float upBounce = 0;  // how far the reel rises first
  float upBounceMaxSpeed = 0;
  float upBounceTime = 0;  // 0: no bounce
  float speedUpTime = 0;
  float maxSpeed = 0;
  float waitSpinTime = 0;
  bool locked = false;  // the reel stays as it is this time
  float mulSpeed = 1;   // the player's speed that the values were made for
};

struct ReelStopCfg {
  bool clearAction = false;  // stands still until it begins to stop
  float stopDelay = 0;
  float maxSpeed = 0, minSpeed = 0;
  float speedDownTime = 0;  // from the beginning of the stop to its landing
  float downBounce = 0;     // how far it lands too low
  float downBounceMaxSpeed = 0, downBounceTime = 0;
  float shakeDistance = 0;  // Phyical: speed of the shake; SubSpeed: cells of the slowing run
  ReelStopType stopType = ReelStopType::Normal;
  float mulSpeed = 1;
};

// One for each reel of a board, in their order. Each spin gets records of its own.
struct SlotStartSpinCfg {
  int col = 0;
  float delay = 0;
  std::shared_ptr<ReelStartCfg> action;
};
struct SlotStopSpinCfg {
  int col = 0;
  float delay = 0;
  std::shared_ptr<ReelStopCfg> action;
};
