#pragma once
// The engine's heart: one frame after the other.
//
// The order of a frame:
//    1. clocks advance
//    2. what other threads posted runs, oldest first (web answers, native answers)
//    3. input is delivered
//    4. OnStart of components that run for the first time
//    5. OnFixedFrame, as often as 0.02 s of game time have passed
//    6. OnFrame, in the order in which the components began to run
//    7. timers that are due; tasks whose wait is over
//    8. tweens, then animations: OnAnimate
//    9. OnLateFrame
//   10. nodes destroyed "later" end
//   11. layout, OnBeforeDraw, the picture (when somebody looks)
//   12. tasks that wait for the frame's end

#include <functional>
#include <memory>

#include "engine/node.h"
#include "engine/time.h"

// Where the engine's other parts take part in the frame: 3; 8, after the tweens; 11, before and after OnBeforeDraw; and
// when the engine ends, before the nodes do.
enum class FrameStep { Input, Animation, Layout, Picture, Quit, Count };

class Engine {
 public:
  Engine();
  ~Engine();  // ends all nodes, scenes and tasks, with their callbacks

  void At(FrameStep step, std::function<void()> call);  // as long as the engine lives

  void RunFrame(double seconds);  // real seconds since the last one
  void RunFor(double seconds, double frame = 1.0 / 60);

  static Engine& Current();
  static bool Exists();
  std::uint64_t Number() const { return number_; }  // no two engines of a program share it

  // From any thread: runs on the main thread at the beginning of the next frame.
  static void Post(std::function<void()> call);
  // Blocks until posted calls came and ran them; for the few places that wait without frames.
  static void RunPosted(double atMostSeconds);

  std::size_t NodeCount() const;  // alive, in all scenes
  std::size_t WaitCount() const;  // tasks that wait for a time or a frame

  struct State;
  State& state() { return *state_; }

 private:
  std::unique_ptr<State> state_;
  std::uint64_t number_;
};

// --- Timers: they end with their owner. The first call comes after `seconds`, then every `seconds`. ---
enum class Clocked { Game, Real };
struct TimerId {
  std::uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
};
TimerId After(Object& owner, double seconds, std::function<void()> call, Clocked clock = Clocked::Game);
TimerId Every(Object& owner, double seconds, std::function<void()> call, Clocked clock = Clocked::Game);
void Cancel(TimerId& timer);  // also from inside its own call
std::size_t TimerCount();

// Runs a callback and logs its failure; false when it failed.
bool Guarded(const char* where, const std::function<void()>& call);
