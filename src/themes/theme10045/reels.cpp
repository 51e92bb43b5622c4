#include "slot/machine/reel_spins.h"
#include "slot/machine/super_meter.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10045/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10045 {

namespace {

// The base game. Symbols of a koi, a dragon and a tiger fill three pots above the reels.
class BaseSpins_10045 : public BaseSpins {
 public:
  BaseSpins_10045() {
    previewDelay = kPreviewTime;
    lines = {.won = 0, .none = 0};
  }

 private:
  UITheme_10045& Theme() const { return static_cast<UITheme_10045&>(View()); }
  FeaturePots& Keepers() const { return Theme().ThreePots(); }
  bool isReEntry_ = false;

  Task<> Result(StepContext now) override {
    isReEntry_ = now.isReEnter;
    return BaseSpins::Result(now);
  }
  void ReelLands(int reel, bool isQuickStop) override;
  Task<> BeforeWin(StepContext now) override {
    View().node->Get<SuperMeter>()->Show();
    if (!now.isReEnter) StartRoutine(FillPots());
    co_return;
  }
  Task<> ShowFeature(StepContext now) override;
  Task<> FillPots();
  Task<> Wake(std::vector<int> keepers);
};

void BaseSpins_10045::ReelLands(int reel, bool isQuickStop) {
  BaseSpins::ReelLands(reel, isQuickStop);
  const auto& landed = View().Board().gameResult.FinalValues;
  if (isReEntry_ || std::size_t(reel) >= landed.size()) return;
  if (std::ranges::none_of(landed[std::size_t(reel)], [this](int symbol) { return Theme().PotOf(symbol) >= 0; }))
    return;
  Keepers().Collect(View().Board(), reel).Detach();
}

// Shows how symbols fill the three pots above the reels. A pot that opens wins the bonus.
Task<> BaseSpins_10045::FillPots() {
  constexpr float kLandTime = 0.1F, kPause = 0.5F;
  const FeaturePots::Levels levels = Theme().Levels();
  std::vector<int> first = Theme().Opened(), others;
  const bool isSuper = !first.empty() && Theme().IsSuper();
  if (isSuper) {
    std::set<int> landed;
    for (const auto& reel : View().Board().gameResult.FinalValues)
      for (const int symbol : reel) landed.insert(Theme().PotOf(symbol));
    const auto joins = std::ranges::stable_partition(first, [&](int keeper) { return landed.contains(keeper); });
    others.assign(joins.begin(), joins.end());
    first.erase(joins.begin(), joins.end());
  }
  co_await WaitTimeAsync(Keepers().flight + kLandTime);
  if (first.empty() && !isSuper) co_return co_await Keepers().Rise(levels);
  // The other pots rise now. Those that open keep their lamps until the bonus is over.
  FeaturePots::Levels rising = levels;
  for (const int keeper : Theme().Opened()) rising[std::size_t(keeper)] = Keepers().Shown()[std::size_t(keeper)];
  Keepers().Rise(rising).Detach();
  co_await WaitTimeAsync(kPause);
  StartRoutine(Wake(first));
  if (isSuper) co_await Theme().ShowSuper();
  StartRoutine(Wake(others));
}

// Waits for the animations of the opened pots, then rings the bell for the bonus.
Task<> BaseSpins_10045::ShowFeature(StepContext now) {
  constexpr float kShowTime = 3.8F, kSuperTime = 2, kRingTime = 1.5F;
  if (now.isReEnter || Theme().Opened().empty()) co_return;
  SlotSound::Instance().StopAllLoopMusic();
  co_await WaitTimeAsync(kShowTime + (Theme().IsSuper() ? kSuperTime : 0));
  SlotSound::Instance().PlayCommonBell();
  Keepers().Wake(Theme().Opened());  // animates the koi, the dragon or the tiger again while the bell rings
  co_await WaitTimeAsync(kRingTime);
}

Task<> BaseSpins_10045::Wake(std::vector<int> keepers) {
  constexpr float kInterval = 0.5F, kSoundInterval = 0.1F;
  if (keepers.empty()) co_return;
  const bool hasKoi = std::ranges::count(keepers, 0) != 0;
  Play(hasKoi ? "Coin_Ready" : "coin_transition");
  Keepers().Wake(keepers);
  for (std::size_t i = 0; hasKoi && i < keepers.size(); ++i) {
    co_await WaitTimeAsync(kInterval);
    SlotSound::Instance().PlaySoundWithInterval("th10045_coin_transition", kSoundInterval);
  }
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10045>(); }

}  // namespace Theme10045
