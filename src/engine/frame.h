#pragma once
// The engine, which runs one frame after the other.
//
// The order of a frame:
//    1. clocks advance
//    2. calls that other threads posted, oldest first (web replies, native replies)
//    3. input is delivered; nodes that it has marked with DestroyLater are destroyed
//    4. OnStart of components that run for the first time
//    5. OnFixedFrame, as often as 0.02 s of game time have passed
//    6. OnFrame, in the order in which the components began to run
//    7. timers that are due; tasks whose wait is over
//    8. tweens, then animations: OnAnimate
//    9. OnLateFrame
//   10. nodes marked with DestroyLater are destroyed
//   11. layout, OnBeforeDraw, drawing (if there is a window)
//   12. tasks that wait for the frame's end

#include <functional>
#include <memory>

#include "engine/node.h"
#include "engine/time.h"

// The moments at which functions can run that were added by Engine::At. Quit comes only once: when the engine ends,
// before its nodes are destroyed.
enum class FrameStep { Input, Animation, Layout, Picture, Quit, Count };

class Engine {
 public:
  Engine();
  ~Engine();  // destroys all nodes, scenes and tasks, with their callbacks

  void At(FrameStep step, std::function<void()> call);  // runs `call` in this step of each frame

  void RunFrame(double seconds);  // `seconds`: real time since the last frame
  void RunFor(double seconds, double frame = 1.0 / 60);

  static Engine& Current();
  static bool Exists();
  std::uint64_t Number() const { return number_; }  // unique among all engines of the program

  // Runs `call` on the main thread at the beginning of the next frame. Callable from any thread.
  static void Post(std::function<void()> call);
  // Waits up to `atMostSeconds` for calls from Post, and runs them. Doesn't run a frame.
  static void RunPosted(double atMostSeconds);

  std::size_t NodeCount() const;  // number of living nodes in all scenes
  std::size_t WaitCount() const;  // number of tasks that wait for a time or a frame

  struct State;
  State& state() { return *state_; }

 private:
  std::unique_ptr<State> state_;
  std::uint64_t number_;
};

// --- Timers. They end when `owner` is destroyed. `Every` waits for `seconds` before its first call, too. ---
enum class Clocked { Game, Real };
struct TimerId {
  std::uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
};
TimerId After(Object& owner, double seconds, std::function<void()> call, Clocked clock = Clocked::Game);
TimerId Every(Object& owner, double seconds, std::function<void()> call, Clocked clock = Clocked::Game);
void Cancel(TimerId& timer);  // may be called from within the timer's own call
std::size_t TimerCount();

// Runs a callback. If it throws, logs the exception and returns false.
bool Guarded(const char* where, const std::function<void()>& call);
