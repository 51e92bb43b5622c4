#pragma once
// How a reel starts and stops. Distances are in screen units, speeds in units per second (negative: down), times in
// seconds.

#include <memory>
#include <vector>

enum class ReelStatus { start = 1, running, stopping, downbounce, stop, waiting };
enum class ReelStopType { Ease, Normal, Phyical, Fast, Speed, ReSpin, SubSpeed, SlowDownSpeed };

struct ReelStartCfg {
  float delay = 0;     // seconds until the reel rises; ignored if `upBounceTime` is 0
  float upBounce = 0;  // how far the reel rises before it turns down
  float upBounceMaxSpeed = 0;
  float upBounceTime = 0;  // seconds in which the reel rises; 0: it doesn't rise
  float speedUpTime = 0;
  float maxSpeed = 0;
  float waitSpinTime = 0;
  bool locked = false;  // the reel doesn't turn in this spin
  float mulSpeed = 1;   // factor for the speed that the player has chosen
};

struct ReelStopCfg {
  bool clearAction = false;  // true: ends the reel's movement at once, so the reel stands still during `stopDelay`
  float stopDelay = 0;
  float maxSpeed = 0, minSpeed = 0;
  float speedDownTime = 0;  // seconds from the start of the stop to the landing
  float downBounce = 0;     // how far too low the reel lands, before it bounces back
  float downBounceMaxSpeed = 0, downBounceTime = 0;
  // `stopType` decides on the meaning:
  //  Phyical: speed of the shake after the landing
  //  SubSpeed: number of cells that roll by while the reel slows down
  float shakeDistance = 0;
  ReelStopType stopType = ReelStopType::Normal;
  float mulSpeed = 1;
};

// How one reel starts. Make a new object for each spin, because the spin changes it.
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
