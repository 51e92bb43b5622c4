#include "features/marbles/marble_spring.h"

#include "engine/time.h"

void MarbleSpring::StartCompression() {
  if (motion_ == Motion::None) motion_ = Motion::Compressing;
}

void MarbleSpring::Shoot(std::function<void()> launched) {
  motion_ = Motion::Shooting;
  launched_ = std::move(launched);
}

void MarbleSpring::Reset() {
  motion_ = Motion::None;
  SetHeight(1);
}

void MarbleSpring::OnFrame() {
  constexpr float kNearPause = 0.05F, kNearEnd = 0.01F;
  switch (motion_) {
    case Motion::None:
      return;
    case Motion::Compressing:
      if (MoveTo(maxCompression, compressionSpeed, kNearEnd)) motion_ = Motion::Releasing;
      return;
    case Motion::Releasing:
      if (MoveTo(1, compressionSpeed, kNearPause)) motion_ = Motion::Compressing;
      return;
    case Motion::Shooting:
      if (!MoveTo(1, releaseSpeed, kNearPause)) return;
      motion_ = Motion::None;
      if (const auto launched = std::exchange(launched_, nullptr)) launched();
  }
}

bool MarbleSpring::MoveTo(float height, float speed, float near) {
  const float step = speed * Time::Delta(), way = height - node->scale.y;
  const bool isThere = std::abs(way) - step <= near;
  SetHeight(isThere ? height : node->scale.y + std::copysign(step, way));
  return isThere;
}

void MarbleSpring::SetHeight(float height) {
  node->scale.y = height;
  for (const auto* const part : {&UIHalloweenBall, &thbox}) (*part)->scale = {1, 1 / height, 1};
}
