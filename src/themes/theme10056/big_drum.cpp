#include "themes/theme10056/big_drum.h"

#include "engine/random.h"
#include "engine/resources.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10056/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

namespace Theme10056 {

void BigDrum::Show(int level) {
  shown_ = level;
  body->sprite = Resources::Load<Sprite>("theme10056/drum_" + std::to_string(level + 1));
  for (int i = 0; i < kLamps; ++i) lamps[i]->SetActive(i < level);
  glow->SetActive(level == kLamps);
}

void BigDrum::ShowAtOnce() {
  Show(level());
  body->Set(0, "standby", true);
}

void BigDrum::ShowNewLevel(int level) {
  if (level == shown_) return;
  const bool isNoticed = level == shown_ + 1 || level == kLamps;
  Show(level);
  if (!isNoticed) return;
  body->Set(0, "win", false);
  PunchScale(*body->node, {0.25F, 0.25F, 0}, 0.6F, 2);
}

// Sends little drums from a wild to the big drum. While the big drum reacts to a wild, it ignores others.
void BigDrum::CollectWild(Vec3 wild) {
  constexpr int kLittleDrums = 12, kMaxDelay = 30;  // kMaxDelay: in 1/100 s
  constexpr float kArrivalTime = 1.1F, kRingTime = 0.5F, kRiseTime = 1, kRestTime = 1;
  SlotSound::Instance().PlaySoundWithInterval("th10056_coin_collection", 1);
  for (int i = 0; i < kLittleDrums; ++i)
    After(*this, float(Random::Int(0, kMaxDelay)) / 100, [this, wild] { SendWild(wild); });
  if (std::exchange(isHit_, true)) return;
  After(*this, kArrivalTime, [this] { body->Set(0, "hit", false); });
  After(*this, kArrivalTime + kRingTime, [this] {
    if (level() == kLamps) Play("pickgame_star");
  });
  After(*this, kArrivalTime + kRiseTime, [this] { ShowNewLevel(level()); });
  rests_ = After(*this, kArrivalTime + kRiseTime + kRestTime, [this] { isHit_ = false; });
}

// Sends one little drum from a wild to the big drum.
void BigDrum::SendWild(Vec3 from) {
  constexpr float kFlightTime = 1.2F, kEndScale = 0.25F;
  Node* const drum = little->Copy(flights.Get());
  drum->SetActive(true);
  drum->SetPosition(from);
  const auto away = [](int least, int most) {
    const int way = Random::Int(least, most);
    return float(way + (way < 0 ? -100 : 100));
  };
  const Vec3 to = Place(), first = from + Vec3{away(-100, 100), away(-200, 100), 0};
  const float side = float(Random::Int(0, 200));
  const Vec3 second{first.x < to.x ? first.x - side : first.x + side, (first.y + to.y) / 2, 0};
  const float large = float(Random::Int(6, 15)) / 10, grows = kFlightTime * float(Random::Int(3, 6)) / 10;
  drum->scale = {0, 0, 1};
  Sequence(*drum)->Append(ScaleTo(*drum, large, grows))->Append(ScaleTo(*drum, large * kEndScale, kFlightTime - grows));
  AnimAPI::FlyAnimShapeArc(*drum, first, second, {.start = from, .end = to, .time = kFlightTime}, [drum = Ref(drum)] {
    if (drum) drum->DestroyLater();
  });
}

void BigDrum::ShowFull() {
  Show(kLamps);
  body->Set(0, "win", true);
}

}  // namespace Theme10056
