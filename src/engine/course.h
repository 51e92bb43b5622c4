#pragma once
// How a tween changes a value, such as a node's position. The tween calls Write in each frame.

#include "engine/tween.h"

struct Course {
  virtual ~Course() = default;
  // reads the start value; `relative`: the tween's end value is added to the start value
  virtual void Begin(bool relative) = 0;
  virtual void Swap(bool relative) = 0;  // makes the end value the start, and the current value the end
  // sets the value for the progress `t`: 0 is the start, 1 the end; `t` can leave this range if the curve overshoots
  virtual void Write(float t) = 0;
  virtual float Distance() const = 0;
};

inline float Distance(float from, float to) { return std::abs(to - from); }
inline float Distance(double from, double to) { return float(std::abs(to - from)); }
inline float Distance(Vec2 from, Vec2 to) { return (to - from).Length(); }
inline float Distance(Vec3 from, Vec3 to) { return (to - from).Length(); }
inline float Distance(Color from, Color to) {
  return std::hypot(std::hypot(to.r - from.r, to.g - from.g), std::hypot(to.b - from.b, to.a - from.a));
}
inline double Lerp(double from, double to, float t) { return from + (to - from) * double(t); }
inline Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }

template <class T, class Get, class Set>
class ValueCourse final : public Course {
 public:
  ValueCourse(Get get, Set set, T to) : get_(std::move(get)), set_(std::move(set)), to_(to) {}
  void Begin(bool relative) override {
    if (swapped_) return;
    from_ = get_();
    if (relative) to_ = from_ + to_;
  }
  void Swap(bool relative) override {
    from_ = to_;
    to_ = get_();
    if (relative) from_ = from_ + to_;
    swapped_ = true;
    set_(from_);
  }
  void Write(float t) override { set_(t == 1 ? to_ : Lerp(from_, to_, t)); }
  float Distance() const override { return ::Distance(from_, to_); }

 private:
  Get get_;
  Set set_;
  T from_{}, to_;
  bool swapped_ = false;
};

Tween* Start(std::unique_ptr<Course> course, float seconds);

template <class T, class Get, class Set>
Tween* StartValue(Get get, Set set, T to, float seconds) {
  return Start(std::make_unique<ValueCourse<T, Get, Set>>(std::move(get), std::move(set), to), seconds);
}
