#pragma once
// The frame's clocks and the waits that stand on them.

#include <functional>

#include "engine/waits.h"

// Game time follows the time scale (0 stops it), real time does not. In a run without a window both advance as fast as
// the frames do, and the wall clock goes along with real time.
namespace Time {

double Now();       // game seconds since the start
double RealNow();   // real seconds since the start
float Delta();      // game seconds of this frame
float RealDelta();  // real seconds of this frame
long Frame();       // frames since the start
float Scale();
void SetScale(float scale);

constexpr float kFixedStep = 0.02f;

std::int64_t WallMillis();                // the device's clock: milliseconds since 1970, UTC
void SetWallMillis(std::int64_t millis);  // from now on it shows this time and runs on

}  // namespace Time

// What a task can wait for. Each returns in a later frame than the one that asked, unless said otherwise.
// Tasks that wait for the same moment go on in the order in which they asked.
struct FrameWait;
FrameWait NextFrame();              // goes on after the frame callbacks of the next frame
FrameWait FrameEnd();               // goes on at the end of this frame, after it was drawn
FrameWait Seconds(double seconds);  // game time; at least one frame
FrameWait RealSeconds(double seconds);
FrameWait Until(std::function<bool()> holds);  // asked once a frame; at once when it holds already

struct FrameWait : Line::Place {
  enum class Kind { NextFrame, FrameEnd, GameTime, RealTime, Condition };
  FrameWait(Kind kind, double due, std::function<bool()> holds = {});
  bool await_ready() const { return kind == Kind::Condition && holds(); }
  void await_resume() const {
    if (failure) std::rethrow_exception(failure);
  }
  Kind kind;
  std::function<bool()> holds;
  std::exception_ptr failure;  // of the condition
};
