#include "features/quest/quest_clouds.h"

#include "engine/time.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"

Ref<QuestClouds> QuestClouds::Draw(ResLoader& loader) {
  return loader.Instantiate<QuestClouds>("Effect_Quest_Change", UIKit::Root().GetTransform(UILevel::Toast));
}

void QuestClouds::OnFrame() {
  time_ += Time::RealDelta();
  const auto part = [](double from, double length, double now) {
    return float(std::clamp((now - from) / length, 0., 1.));
  };
  const float closed =
      Eased(Ease::OutQuad, part(0, kCloseTime, time_)) - Eased(Ease::InQuad, part(lifted_, kLiftTime, time_));
  const float width = node->Size().x;
  Left->anchoredPosition.x = -width * (1 - closed);
  Right->anchoredPosition.x = width * (1 - closed);
  // The plane crosses the screen from left to right, and then starts again on the left.
  const float flight = float(std::fmod(time_ / kMinTime, 1.));
  Plane->anchoredPosition = {(flight * 1.6F - 0.8F) * width, 90 * std::sin(flight * 3)};
  Plane->SetActive(closed > 0.9F);
  if (time_ > lifted_ + kLiftTime) node->DestroyLater();
}
