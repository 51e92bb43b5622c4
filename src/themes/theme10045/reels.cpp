#include "slot/machine/reel_spins.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10045/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10045 {

namespace {

// What lands for a koi, a dragon or a tiger flies to it at once.
class BaseSpins_10045 : public BaseSpins {
 public:
  BaseSpins_10045() { previewDelay = kPreview; }

 private:
  UITheme_10045& Theme() const { return static_cast<UITheme_10045&>(View()); }
  FeaturePots& Keepers() const { return Theme().ThreePots(); }
  bool isBack_ = false, isFed_ = false;

  Task<> Result(Moment now) override {
    isBack_ = now.isReEnter;
    return BaseSpins::Result(now);
  }
  void ReelLands(int reel, bool isHurried) override;
  Task<> BeforeWin(Moment now) override {
    View().node->Get<SuperMeter>()->Show();
    if (!now.isReEnter) co_await Beside(Rise());
  }
  Task<> ShowFeature(Moment now) override;
  // Once all have arrived. Who opens stays as he is.
  Task<> Rise() {
    constexpr float kSeen = 0.5F;
    const FeaturePots::Levels levels = Theme().Levels();
    const bool rises = Theme().Opened().empty() && levels != Keepers().Shown();
    if (!std::exchange(isFed_, false) && !rises) co_return;
    co_await WaitTimeAsync(FeaturePots::kFlight + 0.1F);
    if (rises) co_await Keepers().Rise(levels);
    if (!Slot().HasBonusGame) co_await WaitTimeAsync(kSeen);
  }
  Task<> Wake(std::vector<int> keepers);
};

void BaseSpins_10045::ReelLands(int reel, bool isHurried) {
  BaseSpins::ReelLands(reel, isHurried);
  const auto& landed = View().Board().gameResult.FinalValues;
  if (isBack_ || std::size_t(reel) >= landed.size()) return;
  if (std::ranges::none_of(landed[std::size_t(reel)], [this](int symbol) { return Theme().PotOf(symbol) >= 0; }))
    return;
  isFed_ = true;
  Keepers().Collect(View().Board(), reel).Detach();
}

// With the last light those come first that stand on the reels, and then the others join them.
Task<> BaseSpins_10045::ShowFeature(Moment now) {
  constexpr float kSeen = 3.8F, kBell = 1.5F;
  std::vector<int> first = Theme().Opened(), others;
  if (now.isReEnter || first.empty()) co_return;
  if (Theme().IsSuper()) {
    std::set<int> landed;
    for (const auto& reel : View().Board().gameResult.FinalValues)
      for (const int symbol : reel) landed.insert(Theme().PotOf(symbol));
    const auto joins = std::ranges::stable_partition(first, [&](int keeper) { return landed.contains(keeper); });
    others.assign(joins.begin(), joins.end());
    first.erase(joins.begin(), joins.end());
  }
  co_await Wake(first);
  if (Theme().IsSuper()) co_await Theme().ShowSuper();
  co_await Wake(others);
  SlotSound::Instance().StopAllLoopMusic();
  co_await Pass(kSeen);
  SlotSound::Instance().PlayCommonBell();
  Keepers().Wake(Theme().Opened());  // they move while it rings
  co_await Pass(kBell);
}

Task<> BaseSpins_10045::Wake(std::vector<int> keepers) {
  constexpr float kApart = 0.5F, kTogether = 0.1F;
  if (keepers.empty()) co_return;
  const bool hasKoi = std::ranges::count(keepers, 0) != 0;
  Play(hasKoi ? "Coin_Ready" : "coin_transition");
  Keepers().Wake(keepers);
  for (std::size_t i = 0; hasKoi && i < keepers.size(); ++i) {
    co_await Pass(kApart);
    SlotSound::Instance().PlaySoundWithInterval("th10045_coin_transition", kTogether);
  }
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10045>(); }

}  // namespace Theme10045
