#pragma once

#include "engine/element.h"
#include "framework/res_loader.h"

// Clouds that hide the screen while the next page loads. They disappear after 9 seconds if nobody calls Lift.
class QuestClouds : public Component {
 public:
  static Ref<QuestClouds> Draw(ResLoader& loader);
  void Lift() { lifted_ = std::min(lifted_, std::max(time_, kMinTime)); }

  void OnFrame() override;

 private:
  static constexpr double kCloseTime = 0.5, kMinTime = 1.6, kMaxTime = 9, kLiftTime = 0.6;
  Element<Node> Left{*this, "Left"}, Right{*this, "Right"}, Plane{*this, "Plane"};
  double time_ = 0, lifted_ = kMaxTime;
};
