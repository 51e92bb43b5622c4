// The base game and free games. Fish are caught before the paylines are shown.

#include "engine/frame.h"
#include "engine/random.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/dialog_sum.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10007/ui_theme.h"

using enum E_FEATURE_GAME;

namespace Theme10007 {

namespace {

// Fish have a landing sound, but no reel turns longer for them.
template <class Spins>
class FishSpins : public Spins {
 public:
  FishSpins() { this->alwaysPlaysReelSound = true; }

 private:
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return Fishing::IsFish(symbol) || Fishing::IsCredit(symbol); }, .reels = 0}};
    return Anticipate(reels, rules);
  }
  std::string LandingSound(int) override { return "th10007_land"; }

 protected:
  Task<> GoFishing(MachineState::StepContext now, BettingDisplayStatus status) {
    Spins::GetArchitecture().SendEvent(BottomSpinEndEvent{.State = int(status), .CanUpdateFreeGameTime = false});
    Spins::View().ContinueTurn(now.isReEnter);
    co_return;
  }
};

class BaseSpins_10007 : public FishSpins<BaseSpins> {
 public:
  BaseSpins_10007() { previewDelay = 0; }

 private:
  bool isAnnouncing_ = false;

  bool AllowsQuickStop() const override { return !isAnnouncing_ && BaseSpins::AllowsQuickStop(); }
  // Adds the hook to the reel with the fishing line. Also announces half of the large wins, chosen by chance.
  Task<> Result(StepContext now) override {
    const auto& game = SlotModel().MainGame;
    if (game && game->wheel && game->wheel->reels.size() > Fishing::kLineReel) {
      auto& symbols = game->wheel->reels[Fishing::kLineReel]->symbols;
      symbols = Fishing::WithHook(symbols);
    }
    const bool isLarge =
        SlotModel().HasFreeGameInSpin || SpinWin::Of(SlotModel().FeatureTotalWin(FeatureMainGame)).IsBig();
    if (!now.isReEnter && isLarge && Random::Int(0, 2) == 0) {
      KeepUnseenWins();
      isAnnouncing_ = true;
      co_await static_cast<UITheme_10007&>(View()).Announce();
      isAnnouncing_ = false;
    }
    co_await BaseSpins::Result(now);
  }
  Task<> SpinEnd(StepContext now) override {
    if (!now.isReEnter) co_await static_cast<UITheme_10007&>(View()).CollectCredits();
    co_await (SlotModel().HasBonusGame ? GoFishing(now, BettingDisplayStatus::Normal) : BaseSpins::SpinEnd(now));
  }
};

class FreeSpins_10007 : public FishSpins<FreeSpins> {
 public:
  FreeSpins_10007() {
    presentation = {
        .dialog = "theme10007_fgDialog",
        .boardTransition =
            Transition{.effect = "theme10007_freeChagne",
                       .sound = "th10007_freegame_transition",
                       .coverTime = 2,
                       .exitTime = 1.5F,
                       .fill = [](Node& curtain) { ::After(curtain, kCallTime, [] { Play("Surprise"); }); }},
        .music = "freegame_bgm",
        .begin = {"freegame_star", "Free games awarded"},
        .more = {"freegame_star", "Extra free game"},
        .end = {"freegame_end"},
        .pressMore = false,
        .musicDelay = 2,
        .startDelay = 2,
        .paysAtPress = true,
        .ownReels = true};
    lines = {.won = 1, .none = 1};
  }

 private:
  static constexpr float kCallTime = 0.5F;  // seconds from the transition's start until a voice says "Surprise"

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins::DialogOf(kind);
    if (kind == FeatureDialog::Collect)
      dialog.fill = [win = dialog.win](Node& shown) { CountSum(shown, win, {.lasts = 1}); };
    return dialog;
  }
  std::string ReelSound(int reel) override { return reel == Fishing::kLineReel ? kSilent : ""; }
  Task<> SpinEnd(StepContext now) override {
    return SlotModel().HasBonusGame ? GoFishing(now, BettingDisplayStatus::FreeSpin) : FreeSpins::SpinEnd(now);
  }
  // Announces free games won by caught fish, before the win is celebrated.
  Task<> Enter(StepContext now) override {
    const int more = SlotModel().FreeGame ? int(*SlotModel().FreeGame->triggerFreeSpins) : 0;
    if (now.from == FeatureBonusGame && now.turn == TURN_SPIN_STATUS::Do && !now.isReEnter && more > 0) {
      ShowSpinsLeft();
      co_await ShowMoreSpins(more);
    }
    co_await FreeSpins::Enter(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10007>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10007>(); }

}  // namespace Theme10007
