#include "themes/theme10056/parade.h"

#include "engine/resources.h"
#include "engine/time.h"
#include "engine/tween.h"

namespace Theme10056 {

// Places a drum on an ellipse. At 270 degrees, the drum is in front.
void Parade::PlaceDrum(int drum, float degrees) {
  constexpr float kRadiusX = 94, kRadiusY = 40;
  const float angle = degrees * std::numbers::pi_v<float> / 180, side = std::cos(angle), back = std::sin(angle);
  Node& node = *drums[drum]->node;
  const float size = 0.3F - (back > 0 ? 0.1F : 0.3F) * back;
  node.anchoredPosition = {kRadiusX * side, kRadiusY * back};
  node.rotation = {0, 0, 20 * side};
  node.scale = {size, size, 1};
}

void Parade::ShowAll() {
  won->node->SetActive(false);
  for (int i = 0; i < kDrums; ++i) {
    drums[i]->node->SetActive(true);
    PlaceDrum((front_ + i) % kDrums, 270 - 90.F * float(i == 2 ? -1 : i));
  }
  seconds_ = 0;
}

// After each pause, the drums move on by one place.
void Parade::OnFrame() {
  constexpr float kPause = 6, kMoveTime = 2;
  if (won->node->Active()) return;
  const float before = std::exchange(seconds_, seconds_ + float(Time::Delta())) - kPause;
  const float t = seconds_ - kPause;
  if (t < 0) return;
  const int right = (front_ + 2) % kDrums, left = (front_ + 1) % kDrums;
  const float part = std::min(t, kMoveTime);
  PlaceDrum(right, 360 - 45 * part);
  PlaceDrum(front_, 270 - 45 * part);
  PlaceDrum(left, 180 - 90 * part);
  constexpr Color kColors[] = {{0.35F, 1, 0.45F, 1}, {1, 0.4F, 0.4F, 1}, {1, 0.88F, 0.48F, 1}};
  if (before < 0 && onFront) onFront(kColors[right]);
  if (before < 1 && t >= 1) drums[right]->node->SetAsLastSibling();
  if (t < kMoveTime) return;
  front_ = right;
  seconds_ = 0;
  drums[front_]->Set(0, "play", false);
}

void Parade::ShowOnly(int level) {
  constexpr float kEntryTime = 0.2F;
  for (int i = 0; i < kDrums; ++i) drums[i]->node->SetActive(false);
  won->sprite = Resources::Load<Sprite>("theme10056/won_" + std::to_string(level));
  won->node->SetActive(true);
  won->node->scale = {0, 0, 1};
  ScaleTo(*won->node, 1, kEntryTime);
  won->Set(0, "play", true);
}

}  // namespace Theme10056
