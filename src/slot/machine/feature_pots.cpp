#include "slot/machine/feature_pots.h"

#include "engine/tween.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using DelayManager::WaitTimeAsync;

Skeleton& FeaturePots::BodyOf(int pot) { return *pots[pot]->FindDeep("Body")->Get<Skeleton>(); }

void FeaturePots::Rest(int pot) {
  const int level = levels_[std::size_t(pot)];
  const Node& root = *pots[pot];
  if (auto whole = std::exchange(whole_[std::size_t(pot)], {})) BodyOf(pot).SetSprite(std::move(whole));
  for (int i = 0; i < full; ++i) root.FindDeep("Lamp" + std::to_string(i))->SetActive(i < level);
  root.FindDeep("Lamps")->SetActive(true);
  root.FindDeep("Glow")->SetActive(level == full);
  BodyOf(pot).Set(0, level == full ? "expect" : "loop", true);
}

void FeaturePots::Show(Levels levels) {
  levels_ = levels;
  for (int pot = 0; pot < kPots; ++pot) Rest(pot);
}

// Lets the landed symbols fly into their pots.
Task<> FeaturePots::Collect(SlotGame& board, int ofReel) {
  constexpr float kEndScale = 0.4F;
  const auto left = std::make_shared<int>(1);
  const auto arrived = std::make_shared<Promised<bool>>(*this);
  const auto land = [left, arrived] {
    if (--*left == 0) arrived->Set(true);
  };
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const int pot = ofReel < 0 || at.x == ofReel ? potOf(at.SymbolId) : -1;
    const Node* const standing = pot < 0 ? nullptr : board.GetCell(at.x, at.y);
    if (!standing) return;
    Node* const flying = standing->Copy(flights.Get());
    flying->SetActive(true);
    flying->SetPosition(standing->Position());
    if ((*left)++ == 1 && !flightSound.empty()) SlotSound::Instance().PlaySound(sounds + flightSound);
    const AnimAPI::FlyParams way{.start = standing->Position(), .end = pots[pot]->Position(), .time = flight};
    const auto take = [self = Ref(this), pot, land, flying = Ref(flying)] {
      if (flying) flying->DestroyLater();
      if (self) self->Take(pot);
      land();
    };
    if (isThrown)
      return AnimAPI::FlyAnimDiamondThrow(*flying, way, {.end = {kEndScale, kEndScale, 1}, .time = flight}, take);
    // Halfway, the symbol has moved more to the side than up.
    constexpr float kSideways = 0.69F;
    const Vec3 halfway{std::lerp(way.start.x, way.end.x, kSideways), std::lerp(way.start.y, way.end.y, 1 - kSideways)};
    ScaleTo(*flying, kEndScale, flight);
    PathTo(*flying, {way.start, halfway, way.end}, flight)->OnKill(take);
  });
  land();
  co_await *arrived;
}

void FeaturePots::Take(int pot) {
  constexpr float kSoundInterval = 0.2F;
  SlotSound::Instance().PlaySoundWithInterval(sounds + arrivalSound, kSoundInterval);
  Skeleton& body = BodyOf(pot);
  body.Set(0, "collect", false);
  body.Queue(0, levels_[std::size_t(pot)] == full ? "expect" : "loop", true);
}

Task<> FeaturePots::Rise(Levels levels) {
  constexpr float kFullPause = 0.5F;
  const Levels before = std::exchange(levels_, levels);
  bool isFull = false;
  for (int pot = 0; pot < kPots; ++pot) {
    const auto i = std::size_t(pot);
    if (levels[i] > before[i]) {
      PunchScale(*pots[pot], {0.25F, 0.25F, 0}, kFullPause, 2);
      if (!rises.empty()) SlotSound::Instance().PlaySound(sounds + rises);
    }
    isFull = isFull || (levels[i] > before[i] && levels[i] == full);
  }
  if (isFull) co_await WaitTimeAsync(kFullPause);
  for (int pot = 0; pot < kPots; ++pot)
    if (levels[std::size_t(pot)] != before[std::size_t(pot)]) Rest(pot);  // others may be opening a feature
}

void FeaturePots::Open(const std::vector<int>& opened) {
  SlotSound::Instance().PlayCommonBell();
  Wake(opened);
}

// Animates pots. The fuller a pot is, the more it swells and shakes.
void FeaturePots::Wake(const std::vector<int>& opened) {
  constexpr float kSwellScale = 1.15F, kScalePerLevel = 0.1F, kSwellTime = 0.3F, kShowTime = 2.2F, kSwingTime = 0.15F,
                  kDegrees = 8;
  for (const int pot : opened) {
    const int level = std::clamp(levels_.at(std::size_t(pot)), 0, full);
    Node& swelling = *BodyOf(pot).node;
    pots[pot]->FindDeep("Glow")->SetActive(true);
    BodyOf(pot).Set(0, "win", false);
    BodyOf(pot).Queue(0, "expect", true);
    Tween* const show = Sequence(*pots[pot]);
    show->Append(ScaleTo(swelling, kSwellScale + kScalePerLevel * float(level), kSwellTime));
    for (int swing = 0; swing < 4 * level; ++swing)
      show->Append(RotateTo(swelling, {0, 0, swing % 2 == 0 ? kDegrees : -kDegrees}, kSwingTime));
    show->Append(RotateTo(swelling, {}, kSwingTime))
        ->AppendInterval(kShowTime - float(4 * level + 1) * kSwingTime)
        ->Append(ScaleTo(swelling, 1, kSwellTime));
  }
}

void FeaturePots::Break(int pot, AssetRef<Sprite> guest) {
  if (!whole_[std::size_t(pot)]) whole_[std::size_t(pot)] = BodyOf(pot).sprite;
  BodyOf(pot).SetSprite(std::move(guest));
  pots[pot]->FindDeep("Lamps")->SetActive(false);
  PunchScale(*BodyOf(pot).node, {0.4F, 0.4F, 0}, 0.6F, 1);
}

void FeaturePots::Gather(const std::vector<int>& chosen) {
  constexpr float kPotDistance = 220;
  if (places_.empty())
    for (int pot = 0; pot < kPots; ++pot) places_.push_back(pots[pot]->anchoredPosition);
  for (int pot = 0; pot < kPots; ++pot) {
    const auto place = std::ranges::find(chosen, pot);
    pots[pot]->SetActive(chosen.empty() || place != chosen.end());
    pots[pot]->anchoredPosition = places_[std::size_t(pot)];
    if (place != chosen.end() && chosen.size() < kPots)
      pots[pot]->anchoredPosition.x = (float(place - chosen.begin()) - float(chosen.size() - 1) / 2) * kPotDistance;
  }
}

void FeaturePots::Act(int pot) {
  Skeleton& body = BodyOf(pot);
  body.Set(0, "collect", false);
  body.Queue(0, "expect", true);
  PunchScale(*pots[pot], {0.2F, 0.2F, 0}, 0.6F, 2);
}
