#pragma once
// The frame's clocks, and waiting for a time or a frame.

#include <functional>

#include "engine/waits.h"

// Game time can be slowed down or stopped by the time scale; real time can't.
namespace Time {

double Now();       // game seconds since the start
double RealNow();   // real seconds since the start
float Delta();      // game seconds of this frame
float RealDelta();  // real seconds of this frame
long Frame();       // number of frames since the start
float Scale();
void SetScale(float scale);

constexpr float kFixedStep = 0.02f;

std::int64_t WallMillis();                // the device's clock: milliseconds since 1970, UTC
void SetWallMillis(std::int64_t millis);  // sets the clock, which runs on from there

}  // namespace Time

// What a task can await. Tasks that wait for the same moment continue in the order in which they began to wait.
struct FrameWait;
FrameWait NextFrame();              // continues after the frame callbacks of the next frame
FrameWait FrameEnd();               // continues at the end of this frame, after drawing
FrameWait Seconds(double seconds);  // waits for game time, at least until the next frame
FrameWait RealSeconds(double seconds);
// waits until `holds` returns true; it is checked once per frame, and for the first time at once
FrameWait Until(std::function<bool()> holds);

struct FrameWait : Line::Place {
  enum class Kind { NextFrame, FrameEnd, GameTime, RealTime, Condition };
  FrameWait(Kind kind, double due, std::function<bool()> holds = {});
  bool await_ready() const { return kind == Kind::Condition && holds(); }
  void await_resume() const {
    if (failure) std::rethrow_exception(failure);
  }
  Kind kind;
  std::function<bool()> holds;
  std::exception_ptr failure;  // exception that `holds` has thrown
};
