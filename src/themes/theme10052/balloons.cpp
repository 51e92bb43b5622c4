#include "themes/theme10052/balloons.h"

#include "engine/tween.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/turning.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using namespace BalloonFair;

namespace Theme10052 {

int Balloons::LevelOf(int color) const { return std::clamp(levels_[kLevelPlace[std::size_t(color)]], 0, kLargest); }

static float SizeAt(int level) { return 0.72F + 0.2F * float(level); }

void Balloons::Rest(int color) {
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
  Read(levels);
  for (int color = Green; color < kColors; ++color) Rest(color);
  for (int i = 0; i < kRing; ++i) lamps[i]->SetActive(i < levels_[kRingPlace]);
  TurnSlowly(*wheel);
}

Task<bool> Balloons::Collect(SlotGame& board) {
  constexpr float kFlight = 0.7F, kSmall = 0.4F;
  const auto left = std::make_shared<int>(1);
  const auto arrived = std::make_shared<Promised<bool>>(*this);
  const auto land = [left, arrived] {
    if (--*left == 0) arrived->Set(true);
  };
  bool isAny = false;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const int color = ColorOf(at.SymbolId);
    const Node* const symbol = board.GetCell(at.x, at.y);
    if (!symbol || (color < 0 && at.SymbolId != kWheelSymbol)) return;
    isAny = true;
    ++*left;
    Node* const flying = symbol->Copy(flights.Get());
    flying->SetActive(true);
    flying->SetPosition(symbol->Position());
    const Node& end = color < 0 ? *wheel : *BodyOf(color);
    AnimAPI::FlyAnimDiamondThrow(*flying, {.start = symbol->Position(), .end = end.Position(), .time = kFlight},
                                 {.end = {kSmall, kSmall, 1}, .time = kFlight},
                                 [flying = Ref(flying), end = Ref(const_cast<Node*>(&end)), color, land] {
                                   if (flying) flying->DestroyLater();
                                   if (end) PunchScale(*end, {0.12F, 0.12F, 0}, 0.35F, 1);
                                   Play(color < 0 ? "light" : "gold_out");
                                   land();
                                 });
  });
  if (isAny) Play("collect_gold");
  land();
  co_await *arrived;
  co_return isAny;
}

void Balloons::Grow(Levels levels) {
  constexpr float kGrows = 0.6F;
  const Levels before = levels_;
  Read(levels);
  bool isAny = false;
  for (int color = Green; color < kColors; ++color) {
    const std::size_t place = kLevelPlace[std::size_t(color)];
    Rest(color);
    if (levels_[place] <= before[place]) continue;
    PunchScale(*balloons[color]->FindDeep("Seat"), {0.35F, 0.35F, 0}, kGrows, 2);
    isAny = true;
  }
  for (int i = 0; i < kRing; ++i) {
    const bool isNew = i < levels_[kRingPlace] && !lamps[i]->ActiveSelf();
    lamps[i]->SetActive(i < levels_[kRingPlace]);
    if (isNew) PunchScale(*lamps[i], {1, 1, 0}, kGrows, 2);
  }
  if (isAny) Play("charge");
}

void Balloons::LightAll() {
  constexpr float kNext = 0.06F;
  Play("light");
  for (int i = 0; i < kRing; ++i)
    DelayManager::WaitTime(kNext * float(i) + 0.02F, [lamp = Ref(lamps[i].Get())] {
      if (!lamp) return;
      lamp->SetActive(true);
      PunchScale(*lamp, {1, 1, 0}, 0.4F, 2);
    });
}

void Balloons::Hide(Colors colors) {
  for (int color = Green; color < kColors; ++color)
    if (colors & BitOf(color)) balloons[color]->FindDeep("Seat")->SetActive(false);
}

Task<> Balloons::Burst(Colors colors) {
  constexpr float kFills = 0.7F, kSwells = 1, kLarge = 1.55F, kSeen = 0.7F;
  Colors small = 0;
  for (int color = Green; color < kColors; ++color)
    if ((colors & BitOf(color)) && LevelOf(color) < kLargest) small |= BitOf(color);
  if (small) {
    Play("charge");
    for (int color = Green; color < kColors; ++color)
      if (small & BitOf(color)) ScaleTo(*balloons[color]->FindDeep("Seat"), SizeAt(kLargest), kFills);
    co_await MachineState::Pass(kFills);
  }
  Play("rotating");
  for (int color = Green; color < kColors; ++color)
    if (colors & BitOf(color)) ScaleTo(*balloons[color]->FindDeep("Seat"), kLarge, kSwells)->SetEase(Ease::InQuad);
  co_await MachineState::Pass(kSwells);
  Play("firecrackers");
  Hide(colors);
  for (int color = Green; color < kColors; ++color) {
    if ((colors & BitOf(color)) == 0) continue;
    Node* const burst = balloons[color]->FindDeep("Burst");
    burst->SetActive(true);
    PunchScale(*burst, {0.5F, 0.5F, 0}, kSeen, 1);
    DelayManager::WaitTime(kSeen, [burst = Ref(burst)] {
      if (burst) burst->SetActive(false);
    });
  }
  co_await MachineState::Pass(kSeen);
}

Task<> Balloons::BurstAt(Vec3 place, int color) {
  constexpr float kComes = 0.5F;
  const Ref<Node> balloon = balloons[color].Get();
  const Vec3 home = balloon->Position();
  balloon->SetParent(flights.Get());
  MoveTo(*balloon, place, kComes);
  co_await DelayManager::WaitTimeAsync(kComes);
  co_await Burst(BitOf(color));
  balloon->SetParent(node);
  balloon->SetAsFirstSibling();
  balloon->SetPosition(home);
}

}  // namespace Theme10052
