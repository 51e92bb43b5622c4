#include "themes/theme10051/frogs.h"

#include "engine/random.h"
#include "engine/tween.h"
#include "slot/machine/character.h"
#include "slot/machine/flights.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10051/treats.h"
#include "themes/theme10051/ui_theme.h"
#include "ui/delay_manager.h"

using namespace FrogChoir;
using DelayManager::WaitTimeAsync;

namespace Theme10051 {

namespace {

constexpr float kMoveTime = 0.5F;  // seconds for which a frog moves up or down

Node& Part(const Node& frog, const char* name) { return *frog.FindDeep(name); }

}  // namespace

Frogs::Frogs() = default;
Frogs::~Frogs() = default;

void Frogs::Init() {
  for (int frog = Blue; frog < kFrogs; ++frog) bodies_.emplace_back(Part(*frogs[frog], "Body").Get<Skeleton>());
  Show(Fed::Now());
}

void Frogs::ShowValue(int frog) {
  constexpr float kSmallScale = 0.8F, kScalePerLevel = 0.08F;
  const std::string values[] = {std::to_string(shown_.spins), "+" + std::to_string(shown_.Raise()) + "%",
                                "X" + std::to_string(shown_.times), "+" + std::to_string(shown_.better)};
  Part(*frogs[frog], "Value").Get<Text>()->SetText(values[frog]);
  const float size = kSmallScale + kScalePerLevel * float(shown_.LevelOf(Frog(frog)));
  Part(*frogs[frog], "Seat").scale = {size, size, 1};
}

void Frogs::Show(const Fed& fed) {
  shown_ = fed;
  singers_ = 0;
  for (int frog = Blue; frog < kFrogs; ++frog) {
    ShowValue(frog);
    Wake(frog, true, true);
    Part(*frogs[frog], "Glow").SetActive(false);
    bodies_[std::size_t(frog)].Play("loop");
  }
  jackpots->ShowRaised(fed.tenths, false);
  wheel->Show(fed.wheel);
}

// --- Eating ---

void Frogs::Eat(int frog) {
  constexpr float kSoundInterval = 1;
  SlotSound::Instance().PlaySoundWithInterval(frog == White ? "th10051_white pig_hit" : "th10051_other_thi",
                                              kSoundInterval);
  bodies_[std::size_t(frog)].Play("play");
}

Task<> Frogs::Grow(std::vector<int> fedNow, Fed fed) {
  constexpr float kChewTime = 0.667F, kSwellTime = 0.6F, kPlateTime = 0.4F;
  constexpr const char* kVoices[] = {"r8", "r6", "r5"};
  if (std::ranges::count(fedNow, int(White)) > 0 && fed.wheel != shown_.wheel)
    PunchScale(*wheel->node, {0.1F, 0.1F, 0}, kSwellTime, 1);
  co_await WaitTimeAsync(kChewTime);
  if (!fed.IsShown()) co_return;
  const Fed before = std::exchange(shown_, fed);
  const bool isNew[] = {fed.spins != before.spins, fed.tenths != before.tenths, fed.times != before.times,
                        fed.wheel != before.wheel};
  const int count = isNew[Blue] + isNew[Gold] + isNew[Red];
  if (count > 1) Play("r10");
  for (const int frog : fedNow) {
    if (frog >= kFrogs) continue;
    if (!isNew[frog]) {
      if (frog != White && Random::Int(0, 10) == 0) Play("r9");
      continue;
    }
    if (count == 1 && frog != White) Play(kVoices[frog]);
    ShowValue(frog);
    PunchScale(Part(*frogs[frog], "Plate"), {0.25F, 0.25F, 0}, kPlateTime, 2);
    if (frog == Blue) Play("bluepig_freegame");
    if (fed.LevelOf(Frog(frog)) == before.LevelOf(Frog(frog))) continue;
    bodies_[std::size_t(frog)].Play("play3");
    if (frog != White) Play("pig_upgrade");
  }
  if (isNew[Gold]) StartRoutine(RaiseJackpots(fed));
  if (isNew[White]) wheel->StartRoutine(wheel->Improve(fed.wheel));
}

// Lets a treat fly from the gold frog to each jackpot that has just been raised.
Task<> Frogs::RaiseJackpots(Fed fed) {
  // kRollTime: seconds until the amounts start to count up
  constexpr float kSize = 70, kFlightTime = 0.8F, kRollTime = 0.5F;
  Play("yellow pig_jackpots");
  for (int i = 0; i < kRaisedJackpots; ++i) {
    if (!jackpots->Raises(i, fed.tenths[std::size_t(i)])) continue;
    Node* const treat = Treats::Make(*frogs[Gold], Gold, kSize);
    FlyCopy(*treat, frogs[Gold]->Position(), *jackpots->PlaceOf(i), {}, kFlightTime);
    treat->DestroyLater();
  }
  co_await WaitTimeAsync(kRollTime);
  if (fed.IsShown()) jackpots->ShowRaised(fed.tenths, true);
  co_await WaitTimeAsync(kFlightTime - kRollTime);
  Play("yellowpig_upgrad");
}

// --- Singing ---

void Frogs::Wake(int frog, bool isAwake, bool isAtOnce) {
  constexpr float kSleepLight = 0.45F, kSleepY = -26;
  Node& seat = Part(*frogs[frog], "Seat");
  const float light = isAwake ? 1 : kSleepLight;
  for (const char* const name : {"Body", "Plate"})
    Part(*frogs[frog], name).Get<Graphic>()->color = {light, light, light, 1};
  const Vec2 place{0, isAwake ? 0 : kSleepY};
  Tweens::Kill(&seat);
  if (isAtOnce)
    seat.anchoredPosition = place;
  else
    AnchorMoveTo(seat, place, kMoveTime);
}

void Frogs::Sing(FrogChoir::Frogs singers, bool isAtOnce) {
  for (int frog = Blue; frog < kFrogs; ++frog) {
    const bool sings = (singers & BitOf(frog)) != 0, begins = sings && !isAtOnce && (singers_ & BitOf(frog)) == 0;
    Wake(frog, sings || frog == White, isAtOnce);
    Part(*frogs[frog], "Glow").SetActive(begins);
    if (begins) bodies_[std::size_t(frog)].Play("play2");
  }
  singers_ = singers;
}

Task<> Frogs::Sink(bool isAtOnce) {
  for (int frog = Blue; frog < kFrogs; ++frog) Wake(frog, false, isAtOnce);
  if (!isAtOnce) co_await WaitTimeAsync(kMoveTime);
}
void Frogs::Rise() {
  for (int frog = Blue; frog < kFrogs; ++frog) Wake(frog, true, false);
}

void Frogs::AnnounceFeature(int frog) {
  constexpr float kSoundInterval = 1, kShowTime = 3.233F;
  SlotSound::Instance().PlaySoundWithInterval("th10051_wheel_transition", kSoundInterval);
  bodies_[std::size_t(frog)].Play("play2");
  Node& glow = Part(*frogs[frog], "Glow");
  glow.SetActive(true);
  DelayManager::WaitTime(kShowTime, [glow = Ref(&glow)] {
    if (glow) glow->SetActive(false);
  });
}

}  // namespace Theme10051
