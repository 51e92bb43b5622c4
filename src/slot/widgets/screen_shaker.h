#pragma once

#include <functional>

#include "engine/frame.h"

// Shakes an object for a while, and then calls `callback`.
//
//   ScreenShaker::On(*node, 0.5f, [this] { AddWilds(); }).run();
class ScreenShaker : public Component {
 public:
  enum class Direction { Both, Across, UpAndDown };

  static ScreenShaker& On(Node& target, float time, std::function<void()> callback = {});
  ScreenShaker& setMaxAmplitude(float diffMax);  // in units; 0: the default, 8
  ScreenShaker& setShakerDirection(Direction direction);
  // despite its name, sets the seconds between two steps; 0: one step in each frame
  ScreenShaker& setMaxTime(float diffTime);
  void run();
  void Stop();

 private:
  void Shake();

  Vec3 home_;
  float diffMax_ = 8, totalTime_ = 0, time_ = 0, diffTime_ = 0;
  Direction direction_{};
  std::function<void()> callback_;
  TimerId timer_;
};
