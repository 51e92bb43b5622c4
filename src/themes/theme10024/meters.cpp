#include "themes/theme10024/meters.h"

#include "engine/frame.h"
#include "slot/machine/flights.h"
#include "themes/theme10024/define.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10024 {

void Meters::Show(Meter meter, int level) {
  Elements<Node>& lights = meter == Bag ? bagLight : hatLight;
  for (int i = 0; i < kFull; ++i) lights[i]->SetActive(i < level);
  shown_[meter] = level;
}

Task<> Meters::Feed(Meter meter, std::vector<Vec3> snakes, int level, float lights) {
  constexpr float kFlightTime = 0.2F, kBurstTime = 0.4F, kSoundDelay = 0.5F;
  Play("scatter_fly");
  for (const Vec3 from : snakes) FlyCopy(*flying, from, *pictures[meter], {}, kFlightTime);
  After(*this, kFlightTime, [this, meter] { PunchScale(*pictures[meter], {0.4F, 0.4F, 0}, kBurstTime, 2); });
  if (level <= shown_[meter]) co_return;
  co_await WaitTimeAsync(lights);
  After(*this, kSoundDelay, [] { Play("snake_break"); });
  const int before = std::exchange(shown_[meter], level);
  Show(meter, level);
  for (int i = before; i < std::min(level, kFull); ++i)
    PunchScale(*(meter == Bag ? bagLight : hatLight)[i], {0.8F, 0.8F, 0}, kBurstTime, 2);
}

Task<> Meters::Shine(Meter meter) {
  constexpr float kStartDelay = 1, kShowTime = 1.5F;
  co_await WaitTimeAsync(kStartDelay);
  const Ref<Node> shine = &*shines[meter];
  shine->SetActive(true);
  PunchScale(*shine->Parent(), {0.12F, 0.12F, 0}, kShowTime, 3);
  After(*shine, kShowTime, [shine] { shine->SetActive(false); });
}

}  // namespace Theme10024
