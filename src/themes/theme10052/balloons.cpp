#include "themes/theme10052/balloons.h"

#include "engine/tween.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using namespace BalloonFair;
using DelayManager::WaitTimeAsync;

namespace Theme10052 {

int Balloons::LevelOf(int color) const { return std::clamp(levels_[kLevelPlace[std::size_t(color)]], 0, kFullBalloon); }

static float SizeAt(int level) { return 0.72F + 0.2F * float(level); }

void Balloons::ResetSize(int color) {
  Node& seat = *balloons[color]->FindDeep("Seat");
  const float size = SizeAt(LevelOf(color));
  Tweens::Kill(&seat);
  seat.SetActive(true);
  seat.scale = {size, size, 1};
}

void Balloons::Read(const Levels& told) {
  std::copy_n(told.begin(), std::min(told.size(), levels_.size()), levels_.begin());
}

void Balloons::Show(const Levels& levels) {
  callsWheel_ = false;
  Read(levels);
  for (int color = Green; color < kColors; ++color) ResetSize(color);
  for (int i = 0; i < kRingLamps; ++i) lamps[i]->SetActive(i < levels_[kRingPlace]);
  SpinWheelSlowly(*wheel);
}

bool Balloons::Collect(SlotGame& board, int reel, bool callsWheel) {
  constexpr float kFlightTime = 0.7F, kSmallScale = 0.4F;
  bool isAny = false, hasCoin = false;
  callsWheel_ = callsWheel;
  board.IterResultSymbol(reel, [&](const ResultSymbol& at, bool) {
    const int color = ColorOf(at.SymbolId);
    const Node* const symbol = board.GetCell(at.x, at.y);
    if (!symbol || (color < 0 && at.SymbolId != kWheelSymbol)) return;
    isAny = true;
    hasCoin = hasCoin || color >= 0;
    Node* const flying = symbol->Copy(flights.Get());
    flying->SetActive(true);
    flying->SetPosition(symbol->Position());
    const Node& end = color < 0 ? *wheel : *BodyOf(color);
    AnimAPI::FlyAnimDiamondThrow(*flying, {.start = symbol->Position(), .end = end.Position(), .time = kFlightTime},
                                 {.end = {kSmallScale, kSmallScale, 1}, .time = kFlightTime},
                                 [self = Ref(this), flying = Ref(flying), end = Ref(const_cast<Node*>(&end)), color] {
                                   if (flying) flying->DestroyLater();
                                   if (!self || !end) return;
                                   PunchScale(*end, {0.12F, 0.12F, 0}, 0.35F, 1);
                                   Play(color < 0 ? "light" : "gold_out");
                                   if (color < 0 && self->callsWheel_) self->LightLamps(true);
                                 });
  });
  if (hasCoin) Play("collect_gold");
  return isAny;
}

Task<> Balloons::Grow(Levels levels, float delay) {
  constexpr float kGrowTime = 0.6F, kOutDelay = 1;
  co_await WaitTimeAsync(delay);
  const Levels before = levels_;
  Read(levels);
  bool isAny = false;
  for (int color = Green; color < kColors; ++color) {
    const std::size_t place = kLevelPlace[std::size_t(color)];
    ResetSize(color);
    if (levels_[place] <= before[place]) continue;
    PunchScale(*balloons[color]->FindDeep("Seat"), {0.35F, 0.35F, 0}, kGrowTime, 2);
    isAny = true;
  }
  for (int i = 0; i < kRingLamps && !callsWheel_; ++i) {
    const bool isNew = i < levels_[kRingPlace] && !lamps[i]->ActiveSelf();
    lamps[i]->SetActive(i < levels_[kRingPlace]);
    if (isNew) PunchScale(*lamps[i], {1, 1, 0}, kGrowTime, 2);
  }
  if (!isAny) co_return;
  Play("charge");
  co_await WaitTimeAsync(kOutDelay);
  Play("gold_out");
}

void Balloons::LightLamps(bool isLit) {
  constexpr float kNextDelay = 0.1F;
  for (int i = 0; i < kRingLamps; ++i)
    DelayManager::WaitTime(kNextDelay * float(i) + 0.02F, [lamp = Ref(lamps[i].Get()), isLit] {
      if (!lamp) return;
      lamp->SetActive(isLit);
      if (isLit) PunchScale(*lamp, {1, 1, 0}, 0.4F, 2);
    });
}

void Balloons::Hide(Colors colors) {
  for (int color = Green; color < kColors; ++color)
    if (colors & BitOf(color)) balloons[color]->FindDeep("Seat")->SetActive(false);
}

// Bursts a balloon. A balloon that isn't large yet grows first.
Task<> Balloons::Burst(int color) {
  constexpr float kFillTime = 2, kSwellTime = 0.167F, kBurstScale = 1.55F, kShowTime = 0.7F;
  const Ref<Node> seat = balloons[color]->FindDeep("Seat"), burst = balloons[color]->FindDeep("Burst");
  if (LevelOf(color) < kFullBalloon) {
    Play("charge");
    ScaleTo(*seat, SizeAt(kFullBalloon), kFillTime);
    co_await WaitTimeAsync(kFillTime);
  }
  Play("rotating");
  ScaleTo(*seat, kBurstScale, kSwellTime)->SetEase(Ease::InQuad);
  co_await WaitTimeAsync(kSwellTime);
  Hide(BitOf(color));
  burst->SetActive(true);
  PunchScale(*burst, {0.5F, 0.5F, 0}, kShowTime, 1);
  co_await WaitTimeAsync(kShowTime);
  burst->SetActive(false);
}

Task<> Balloons::Burst(Colors colors) {
  constexpr float kBurstTime = 3.6F;
  for (int color = Green; color < kColors; ++color)
    if (colors & BitOf(color)) StartRoutine(Burst(color));
  co_await WaitTimeAsync(kBurstTime);
}

Task<> Balloons::BurstAt(Vec3 place, int color) {
  constexpr float kEntryTime = 0.16F;
  const Ref<Node> balloon = balloons[color].Get();
  const Vec3 home = balloon->Position();
  balloon->SetParent(flights.Get());
  MoveTo(*balloon, place, kEntryTime);
  co_await Burst(BitOf(color));
  balloon->SetParent(node);
  balloon->SetAsFirstSibling();
  balloon->SetPosition(home);
}

}  // namespace Theme10052
