// The base game. Symbols fly into the lamps of their genies, and lamps that break win the bonus.

#include "engine/resources.h"
#include "slot/machine/collecting_spins.h"
#include "slot/machine/super_meter.h"
#include "themes/theme10068/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10068 {

namespace {

class BaseSpins_10068 : public CollectingSpins<BaseSpins> {
 public:
  BaseSpins_10068() {
    previewDelay = 4;
    lines = {.won = 3, .none = 1.2F};
  }

 private:
  void SpinStart() override {
    CollectingSpins::SpinStart();
    SlotSound::Instance().StopSound("th10068_change_wind");  // played by the wilds of the last win
  }
  void Lands(int symbol, int reel) override {
    constexpr float kSoundInterval = 0.1F;
    if (Theme().PotOf(symbol) >= 0)
      SlotSound::Instance().PlaySoundWithInterval("th10068_special_stop" + std::to_string(reel + 1), kSoundInterval);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    CollectingSpins::ReelLands(reel, isQuickStop);
    StartRoutine(Collect(reel));
  }
  Task<> BeforeWin(StepContext) override { co_return; }  // the symbols have already flown to their lamps

  // Symbols fly to the lamps of their genies, and fill the lamps.
  Task<> Collect(int reel) {
    constexpr float kPause = 0.8F;
    std::vector<int> called;
    const auto& landed = View().Board().gameResult.FinalValues;
    if (std::size_t(reel) < landed.size())
      for (const int symbol : landed[std::size_t(reel)])
        if (const int lamp = Theme().PotOf(symbol); lamp >= 0) called.push_back(lamp);
    if (called.empty()) co_return;
    const std::vector<int> opened = Theme().Opened();
    const FeaturePots::Levels levels = Theme().Levels();
    co_await Theme().ThreePots().Collect(View().Board(), reel);
    std::erase_if(called, [&opened](int lamp) { return std::ranges::count(opened, lamp) != 0; });
    if (called.empty()) co_return;
    co_await DelayManager::WaitTimeAsync(kPause);
    FeaturePots::Levels shown = Theme().ThreePots().Shown();
    for (const int lamp : called) {
      int& level = shown[std::size_t(lamp)];
      if (levels[std::size_t(lamp)] <= level) continue;
      level = levels[std::size_t(lamp)];
      Play("upgrade" + std::to_string(level));
      Play("gold");
    }
    co_await Theme().ThreePots().Rise(shown);
  }

  // Breaks the lamps that have won the bonus.
  Task<> ShowFeature(StepContext now) override {
    constexpr float kBreakTimes[] = {2.2F, 1.533F, 0.967F}, kShowTime = 1, kSoundInterval = 0.1F;
    constexpr const char* kGuests[] = {"theme10068/flies", "theme10068/flies_2", "theme10068/flies_3"};
    // shows the meter's new light before the bonus hides the meter
    View().node->Get<SuperMeter>()->Show();
    if (now.isReEnter) co_return;
    const FeaturePots::Levels levels = Theme().ThreePots().Shown();
    for (const int lamp : Theme().Opened()) {
      SlotSound::Instance().PlaySoundWithInterval("th10068_gold2", kSoundInterval);
      Theme().ThreePots().Wake({lamp});
      co_await DelayManager::WaitTimeAsync(kBreakTimes[std::size_t(levels[std::size_t(lamp)])] - kBurstTime);
      SlotSound::Instance().PlaySoundWithInterval("th10068_broken", kSoundInterval);
      co_await DelayManager::WaitTimeAsync(kBurstTime);
      Theme().ThreePots().Break(lamp, Resources::Load<Sprite>(kGuests[lamp]));
    }
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10068>(); }

}  // namespace Theme10068
