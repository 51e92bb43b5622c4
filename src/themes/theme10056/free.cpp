// The free games. Their reels have different heights.

#include "engine/time.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10056/spins.h"

using enum E_FEATURE_GAME;

namespace Theme10056 {

namespace {

class FreeSpins_10056 : public ParadeSpins<FreeSpins> {
 public:
  FreeSpins_10056() {
    presentation = {.moreDialog = "Effect_Theme10056_Dialog_plus",
                    .endDialog = "Effect_Theme10056_FG_Dialog_out",
                    .music = "freegame",
                    .more = {"AddFG", "freegame_add"},
                    .end = {"FGEnd", "freegame_end"},
                    .pressMore = false,
                    .musicDelayAfterBonus = 1,
                    .reopensOnReturn = false,
                    .ownReels = true};
  }

 private:
  // An anticipation starts after this number of reels with a scatter or a wild, counted from the left.
  static constexpr int kReelsNeeded = 1;

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    return AnticipationAfter(reels, kReelsNeeded, Pause("MG_ting_scatter"));
  }

  // Sets the heights of the board's reels, from the reply. `grows`: with animation.
  void ShowReelsOf(const Slot2::TFreeGame& game, bool grows) {
    const auto own = OwnMessage<Slot2::TVeraderOvuzuFreeGame>(SlotModel().FreeGame);
    const std::vector<int> heights = HeightsOf(own->reelSize, own->upgradeSize);
    const bool areHigher = heights != Theme().tall->Heights();
    if (grows && Grows(LevelOf(own->reelSize))) Play("freegame_rise");
    Theme().tall->Show(heights, areHigher && grows);
    Theme().ShowPlace(LevelOf(own->reelSize), std::ranges::max(heights));
    if (game.wheel && !game.wheel->reels.empty())
      View().BoardAt(FreeBoard).ClosedRows = kMaxRows - int(game.wheel->reels.front()->symbols.size());
  }

  // Opens the free games without a dialog.
  Task<> Open(StepContext now) override {
    constexpr float kCoverTime = 1, kEntryTime = 2.7F;
    const bool isChosen = now.from == FeaturePickGame;
    presentation.musicDelay = presentation.startDelay = isChosen ? kEntryTime : 0;
    if (!isChosen) co_return SendCommand<TopBottomMoveDisappearCommand>(BothBars(false));
    Theme().WhirlIn(kCoverTime);
    co_await Cover({.effect = "Effect_10056_Curtain",
                    .sound = "",
                    .coverTime = kCoverTime,
                    .exitTime = kEntryTime,
                    .level = UILevel::Bg});
  }
  Task<> Enter(StepContext now) override {
    if (const auto game = SlotModel().FreeGame) ShowReelsOf(*game, false);
    co_await FreeSpins::Enter(now);
  }
  void LandAll(StepContext now) override {
    if (const auto game = SlotModel().FreeGame) {
      ShowReelsOf(*game, !now.isReEnter);
      Theme().TakeRosettes(game->winWays);
    }
    FreeSpins::LandAll(now);
  }
  Task<> Lines(StepContext now) override {
    linesSince_ = Time::Now();
    co_await FreeSpins::Lines(now);
    linesSince_.reset();
  }
  // STOP ends:
  // - the animation in which reels grow
  // - the display of paylines, after at least one second
  void OnStopPressed() override {
    constexpr double kMinShowTime = 1;
    if (HasPreview()) return;
    SlotSound::Instance().StopSound("th10056_freegame_rise");
    Theme().tall->EndAnimation();
    if (linesSince_ && Time::Now() - *linesSince_ >= kMinShowTime) SkipStep();
  }

  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await OpenDrum();
  }
  Task<> More(int spins) override {
    co_await Theme().ShowRosettes();
    co_await ShowMoreSpins(spins);
    SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  }
  Task<> Close(StepContext now) override {
    // The last free spin may have won a bonus: celebrates the bonus's win.
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    co_await ParadeSpins::Close(now);
  }

  std::optional<double> linesSince_;
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10056>(); }

}  // namespace Theme10056
