#include "features/marbles/marble_wheel.h"

#include "api/sound.h"
#include "engine/time.h"

int MarbleWheel::LightAt(float part, int target, float steps, int items) {
  constexpr float kGlidePart = 0.1F;
  const float glidesFrom = target == 0 ? 0.9F : 0.8F;
  if (part < glidesFrom) return int(part * steps) % items;
  const int from = int(glidesFrom * steps) % items, forward = (items + target - from) % items;
  const int way = forward > items / 2 ? forward - items : forward;
  const float done = std::min(1.F, (part - glidesFrom) / kGlidePart);
  return (from + int(std::nearbyint(done * float(way))) + items) % items;
}

void MarbleWheel::StartCarousel(int target, std::function<void()> finished) {
  if (target < 0 || target >= kItems) return;
  targetIndex = target;
  finished_ = std::move(finished);
  isCarouselRunning = true;
  carouselStartTime = Time::Now();
  ShowImage(kNone);
}

void MarbleWheel::OnFrame() {
  if (!isCarouselRunning) return;
  const float part = std::min(1.F, float(Time::Now() - carouselStartTime) / duration);
  const int lit = part < 1 ? LightAt(part, targetIndex, duration * initialSpeed * 0.5F) : targetIndex;
  if (lit != lstShowImgIndex) GetSystem<ISoundSystem>()->PlaySound("halloween_wheel");
  ShowImage(lit);
  if (part < 1) return;
  isCarouselRunning = false;
  GetSystem<ISoundSystem>()->PlaySound("halloween_wheel_stop");
  if (const auto finished = std::exchange(finished_, nullptr)) finished();
}

void MarbleWheel::ShowImage(int index) {
  lstShowImgIndex = index;
  for (int i = 0; i < kItems; ++i) select_[i]->SetActive(i == index);
}

AssetRef<Sprite> MarbleWheel::PictureOf(int index) {
  return index >= 0 && index < kItems ? pictures_[index]->sprite : nullptr;
}
