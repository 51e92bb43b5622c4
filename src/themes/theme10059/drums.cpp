#include "themes/theme10059/drums.h"

#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using DelayManager::WaitTimeAsync;

namespace Theme10059 {

// Drums that beat together play their sound only once.
void PlayDrum() { SlotSound::Instance().PlaySoundWithInterval("th10059_drum", 0.1F); }

Skeleton& Drums::BodyOf(int drum) const {
  return *const_cast<Drums*>(this)->drums[drum]->FindDeep("Body")->Get<Skeleton>();
}
void Drums::SetGlow(int drum, bool on) { drums[drum]->FindDeep("Glow")->SetActive(on); }

// Sparks burst out around the symbol, then fly into the drum.
void Drums::Throw(int drum, Vec3 from) {
  constexpr int kSparks = 5;
  constexpr float kMinDistance = 50, kMaxDistance = 110, kBurstTime = 0.5F, kFlightTime = 0.7F;
  const Vec2 middle = flights->FromWorld({from.x, from.y});
  for (const Vec2 place : AnimAPI::GenerateCircularRandomPoints(middle, kSparks, kMinDistance, kMaxDistance)) {
    Node* const spark = sparks[drum]->Copy(flights.Get());
    spark->SetActive(true);
    spark->SetLocalPosition({middle.x, middle.y});
    LocalMoveTo(*spark, {place.x, place.y}, kBurstTime)->OnComplete([this, drum, spark] {
      AnimAPI::FlyAnimArc(*spark, {.start = spark->Position(), .end = drums[drum]->Position(), .time = kFlightTime},
                          {.end = {0.4F, 0.4F, 1}, .time = kFlightTime}, [self = Ref(this), drum, spark = Ref(spark)] {
                            if (spark) spark->DestroyLater();
                            if (self) self->BodyOf(drum).Set(0, "collect", false);
                          });
    });
  }
}

Task<> Drums::Swell(const std::vector<int>& swelling) {
  constexpr float kPause = 1, kSwellTime = 1, kPlayTime = 0.15F, kShakeTime = 5;
  co_await WaitTimeAsync(kPause);
  for (const int drum : swelling) ScaleTo(*BodyOf(drum).node, 1.2F, kSwellTime);
  co_await WaitTimeAsync(kSwellTime);
  for (const int drum : swelling) {
    SetGlow(drum, true);
    BodyOf(drum).Set(0, "play", true);
    PlayDrum();
  }
  if (!swelling.empty()) ScreenShaker::On(*SlotGame::instance->node, kShakeTime).run();
  co_await WaitTimeAsync(kPlayTime);
}

void Drums::Beat(int drum) {
  BodyOf(drum).Set(0, "plus1", false);
  PlayDrum();
}

void Drums::Write(int drum, std::int64_t coins) {
  constexpr int kDigits = 3;
  amounts[drum]->node->SetActive(true);
  amounts[drum]->SetText(Coins::TransSymbolValue(coins, kDigits));
  PunchScale(*amounts[drum]->node, {0.3F, 0.3F, 0}, 0.5F, 2);
}

Task<> Drums::Shrink(int drum) {
  constexpr float kShrinkTime = 1;
  ScaleTo(*BodyOf(drum).node, 1, kShrinkTime);
  co_await WaitTimeAsync(kShrinkTime);
}

void Drums::Rest() {
  for (int drum = 0; drum < kDrums; ++drum) {
    BodyOf(drum).node->scale = {1, 1, 1};
    SetGlow(drum, false);
    amounts[drum]->node->SetActive(false);
    BodyOf(drum).Set(0, "idle", true);
  }
}

}  // namespace Theme10059
