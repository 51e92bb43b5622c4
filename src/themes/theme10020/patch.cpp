#include "themes/theme10020/patch.h"

#include <numeric>

#include "engine/tween.h"
#include "slot/machine/machine_view.h"
#include "ui/delay_manager.h"

using namespace Candies;

namespace Theme10020 {

void Patch::ShowLevel(int pumpkin, int level) {
  some[pumpkin]->SetActive(level > 0);
  full[pumpkin]->SetActive(level > 1);
}

void Patch::ShowGoods(const Pumpkins& now) {
  constexpr float kCatchTime = 0.6F;
  const auto change = [](Node& what, bool isNew) {
    if (isNew) PunchScale(what, {0.4F, 0.4F, 0}, kCatchTime, 2);
  };
  spins->SetText(std::to_string(now.spins));
  change(*spins->node, now.spins != shown_.spins);
  for (int i = 0; i < cuts.Count(); ++i) {
    cuts[i]->SetActive(i <= now.cuts);
    change(*cuts[i], i <= now.cuts && i > shown_.cuts);
  }
  more->SetText("+" + std::to_string(std::accumulate(now.more.begin(), now.more.end(), 0)) + " BETS");
  change(*more->node, now.more != shown_.more);
}

void Patch::Show(const Pumpkins& now) {
  ++showCount_;
  shown_ = now;
  ShowGoods(now);
  for (int i = 0; i < kColours; ++i) ShowLevel(i, now.levels[std::size_t(i)]);
}

// Lets candies fly into the pumpkins. If several fly into the same pumpkin, it is animated only once.
void Patch::Collect(const std::vector<Special>& candies, Pumpkins after, std::function<void()> arrived) {
  constexpr float kOpenTime = 0.3F, kFlightTime = 0.6F, kGrowTime = 0.3F, kSwellTime = 1;
  std::set<int> fed;
  Play("scatter_fly");
  for (const Special& candy : candies) {
    const int pumpkin = candy.symbol - kFirstCandy;
    if (pumpkin < 0 || pumpkin >= kColours) continue;
    fed.insert(pumpkin);
    FlyTo(candy, pumpkins[pumpkin]->Position(), kFlightTime, [] { Play("scatter_hit"); });
  }
  for (int i = 0; i < kColours; ++i)
    if (!fed.contains(i)) after.levels[std::size_t(i)] = shown_.levels[std::size_t(i)];
  const int times = showCount_;
  DelayManager::WaitTime(kOpenTime, [self = Ref(this), times, fed] {
    if (!self || self->showCount_ != times) return;
    for (const int pumpkin : fed) self->bodies[pumpkin]->Set(0, "collect", false);
  });
  DelayManager::WaitTime(kFlightTime, [self = Ref(this), times, after, arrived = std::move(arrived)] {
    if (!self || self->showCount_ != times) return;
    self->ShowGoods(after);
    arrived();
  });
  DelayManager::WaitTime(kFlightTime + kGrowTime, [self = Ref(this), times, after] {
    if (!self || self->showCount_ != times) return;
    for (int i = 0; i < kColours; ++i) {
      const int level = after.levels[std::size_t(i)];
      if (level <= self->shown_.levels[std::size_t(i)]) continue;
      Play("collection_transition");
      PunchScale(*self->pumpkins[i], {0.25F, 0.25F, 0}, kSwellTime, 2);
    }
    self->Show(after);
  });
}

Task<> Patch::Open(Played played) {
  constexpr float kDanceTime = 4;
  Dim(played);
  for (int i = 0; i < kColours; ++i) {
    if (!played[std::size_t(i)]) continue;
    ShowLevel(i, 2);
    bodies[i]->Set(0, "play", true);
    PunchScale(*pumpkins[i], {0.3F, 0.3F, 0}, kDanceTime, 8);
  }
  co_await DelayManager::WaitTimeAsync(kDanceTime);
  for (const Element<Skeleton>& body : bodies) body->Set(0, "idle", true);
}

void Patch::Dim(Played played) {
  constexpr float kDarkAlpha = 0.4F, kFaintAlpha = 0.5F;
  for (int i = 0; i < kColours; ++i) {
    const bool isLit = played[std::size_t(i)];
    const float light = isLit ? 1 : kDarkAlpha;
    bodies[i]->SetColor({light, light, light, 1});
    boards[i]->GetOrAdd<CanvasGroup>()->SetAlpha(isLit ? 1 : kFaintAlpha);
    if (!isLit) ShowLevel(i, 0);
  }
}
void Patch::Light() { Dim({true, true, true}); }

}  // namespace Theme10020
