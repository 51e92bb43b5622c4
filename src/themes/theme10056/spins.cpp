// The base game, and the anticipation for base game and free games.

#include "themes/theme10056/spins.h"

#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"

namespace Theme10056 {

AnticipationPlan AnticipationAfter(const Grid& reels, int least, float seconds) {
  const std::vector<bool> isLate = LateReels(reels, least);
  AnticipationPlan plan{.rules = {{.counts = [](int symbol) { return IsRosette(symbol) || IsWild(symbol); }}}};
  float late = 0;
  bool isOpen = true;
  for (std::size_t reel = 0; reel < reels.size(); ++reel) {
    if (isLate[reel]) late += seconds;
    plan.delay.push_back(late);
    plan.light.push_back(isLate[reel] ? 0 : -1);
    const bool hasRosette = std::ranges::any_of(reels[reel], IsRosette);
    plan.sound.push_back(isOpen && hasRosette ? int(reel) : -1);
    isOpen = isOpen && (hasRosette || std::ranges::any_of(reels[reel], IsWild));
  }
  return plan;
}

namespace {

class BaseSpins_10056 : public ParadeSpins<BaseSpins> {
  // An anticipation starts after this number of reels with a scatter or a wild, counted from the left.
  static constexpr int kReelsNeeded = 2;

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    return AnticipationAfter(reels, kReelsNeeded, Pause("MG_ting_scatter"));
  }
  Task<> Result(StepContext now) override {
    if (SlotModel().MainGame) Theme().TakeRosettes(SlotModel().MainGame->winWays);
    if (now.isReEnter) Theme().drum->ShowAtOnce();
    return BaseSpins::Result(now);
  }
  int Level() const {
    return std::clamp<int>(OwnMessage<Slot2::TVeraderOvuzuPickGame>(SlotModel().PickGame)->pickType, 1, kLevels);
  }

  Task<> BeforeWin(StepContext now) override {
    constexpr float kFlashTime = 0.1F;
    if (!SlotModel().HasPickGame) co_return;
    Play("freegame_tips");
    if (!now.isReEnter) co_await DelayManager::WaitTimeAsync(kFlashTime);
    Theme().parade->ShowOnly(Level());
  }
  Task<> ShowFeature(StepContext now) override {
    constexpr const char* kNames[] = {"RedFG", "GoldFG", "GreenFG", "SuperFG"};
    if (now.isReEnter) co_return;
    if (!SlotModel().HasPickGame) co_return co_await OpenDrum();
    co_await Theme().ShowRosettes();
    Play(kNames[Level() - 1]);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10056>(); }

}  // namespace Theme10056
