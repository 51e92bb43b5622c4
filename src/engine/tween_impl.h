#pragma once
// The implementation of a tween. It changes a single value, or runs the steps of a sequence, once or in loops.

#include "engine/course.h"
#include "engine/engine_state.h"

struct Tween::Impl {
  enum When { kStart, kUpdate, kStep, kComplete, kKill, kWhens };

  // Ends the tween when another object is destroyed.
  struct Bond final : Follower {
    Bond(Object& other, Tween& tween) : Follower(other), other(&other), tween(tween) {}
    void OwnerDestroyed() override { tween.impl().End(false); }
    Object* other;
    Tween& tween;
  };
  struct Moment {
    double at;
    Tween* tween = nullptr;  // null for a callback, or when this step has ended
    Call call;
  };

  explicit Impl(Tween& self) : self(self) {}

  void Advance(double seconds);
  bool Begin();
  void Seek(double position, bool tell);
  void Show(double inLoop, bool tell);
  void Play(double to, bool tell);
  void TurnTo(long next);
  void Rewind();
  void Shift(float by);
  void Tell(When when);
  void End(bool completed);
  void Add(double at, Tween* tween, Call call = {});
  void Adopt(Tween& step);
  void Forget(Tween& step);

  double Total() const { return loops < 0 ? std::numeric_limits<double>::infinity() : duration * loops; }
  float Curved(double part) const { return curve ? curve(float(part)) : Eased(ease, float(part), overshoot); }

  Tween& self;
  std::unique_ptr<Course> course;                // the value that changes; null for a sequence
  std::vector<std::unique_ptr<Moment>> moments;  // steps of a sequence, in order of time
  Tween* parent = nullptr;

  double duration = 0, delay = 0;  // length of one loop, and the pause before the first one, in seconds
  double clock = 0;                // seconds since the tween was made, including `delay`
  double inParent = -1;  // for a step of a sequence: how many seconds of the step were played; below 0: not started yet
  double played = -1;    // for a sequence: how many seconds of the current loop were played
  double lastAt = 0;  // for a sequence: when the step that was added last begins, in seconds from the sequence's start
  float base = 0;     // for Loop::Incremental: the value that earlier loops have reached
  long turn = 0, bornIn = 0;
  int loops = 1;
  Loop loop = Loop::Restart;
  Ease ease = Ease::OutQuad;
  float overshoot = 1.70158f;
  std::function<float(float)> curve;
  bool realTime = false, relative = false, speedBased = false, paused = false;
  bool begun = false, completed = false, over = false;

  TweenKey id;
  std::optional<Bond> target, owner;
  // the target's node; if the node ignores pauses of the game (SetRealTime), the tween does, too
  Node* place = nullptr;
  Call calls[kWhens];
  std::optional<Promised<bool>> finished;
};
