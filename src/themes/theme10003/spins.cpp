// The base game, and free games with sticky wilds.

#include "engine/random.h"
#include "protocol/Theme1003.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10003/marks.h"
#include "themes/theme10003/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10003 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }
std::string Landing(int mark) {
  return mark > kLockSounds ? "th10003_b_landing" + std::to_string(mark - kLockSounds)
                            : "th10003_sc_landing" + std::to_string(mark + 1);
}

// If the last reel could have won free games, a voice comments on the result.
template <class Spins>
class WithVoice : public Spins {
 protected:
  using typename Spins::Grid;
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = MarksOf(reels, this->Pause("MG_ting_scatter"));
    isLastReelLit_ = !this->HasPreview() && plan.Lit(int(reels.size()) - 1);
    return plan;
  }
  std::string LandingSound(int mark) override { return Landing(mark); }
  void ReelLands(int reel, bool isQuickStop) override {
    Spins::ReelLands(reel, isQuickStop);
    SlotGame& board = this->View().Board();
    if (reel + 1 < int(board.Reels.size()) || !std::exchange(isLastReelLit_, false) || isQuickStop) return;
    Sound().PlaySound(board.GetResultCount(SymbolType::Scatter) >= kSafesNeeded
                          ? "th10003_anti_suc_vo1"
                          : "th10003_anti_fail_vo" + std::to_string(Random::Int(1, 3)));
  }
  // STOP also ends the preview, an effect that announces a very good result.
  bool AllowsQuickStop() const override { return true; }
  void OnStopPressed() override {
    if (this->HasPreview() && this->View().Board().InSpin) MachineState::SkipStep();
  }

 private:
  bool isLastReelLit_ = false;
};

// Animates symbols that have won a feature, and rings the bell a little later.
Task<> ShowBeforeBell(SlotGame& board, SymbolType type, float seconds) {
  constexpr float kSoundTime = 0.8F;
  // clears the symbols that have won the previous feature
  board.LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);
  ShowMoving(board, [type](const ResultSymbol& at) { return at.SymbolType == type; });
  co_await WaitTimeAsync(kSoundTime);
  Sound().StopAllLoopMusic();
  co_await LightTriggerSymbols(board, seconds - kSoundTime);
}

class BaseSpins_10003 : public WithVoice<BaseSpins> {
 public:
  BaseSpins_10003() {
    previewDelay = 3.2F;
    lines = {.won = 1.5F};
  }

 private:
  std::string AnticipationSound(int rule) override {
    return rule == kLockLight ? "th10003_bonus_anti" : "th10003_free_anti" + std::to_string(rule + 1);
  }
  // After a preview, the reels land at full speed.
  ReelStopCfg StopOf(int reel, float late) const override {
    ReelStopCfg stop = WithVoice::StopOf(reel, late);
    if (HasPreview()) stop.stopType = ReelStopType::Speed;
    return stop;
  }
  Task<> ShowFeature(StepContext now) override {
    SlotGame& board = View().Board();
    if (now.isReEnter) {
      const SymbolType won = SlotModel().HasFreeGame ? SymbolType::Scatter : SymbolType::Bonus;
      co_return ShowMoving(board, [won](const ResultSymbol& at) { return at.SymbolType == won; });
    }
    if (SlotModel().HasFreeGame) co_await ShowBeforeBell(board, SymbolType::Scatter, Pause("MG_scatter_enter"));
    if (SlotModel().HasBonusGame) co_await ShowBeforeBell(board, SymbolType::Bonus, Pause("MG_bonus_enter"));
  }
};

class FreeSpins_10003 : public WithVoice<StickyWildSpins> {
 public:
  FreeSpins_10003() {
    previewDelay = 3;
    presentation = {
        .dialog = "UIFreeDialog_10003",
        .boardTransition =
            Transition{
                .effect = "Transition_10003", .sound = "th10003_free_tran_in1", .coverTime = 0.8F, .exitTime = 1.5F},
        .back =
            Transition{
                .effect = "Transition_10003", .sound = "th10003_free_tran_out1", .coverTime = 3.6F, .exitTime = 2},
        .music = "free_bgm",
        .begin = {"free_dialog"},
        .more = {"ex_free_dialog"},
        .end = {"collect_dia_vo1", "dialog_collect", "dialog_pop"},
        .buttonSound = "click",
        .bell = Bell::Never};  // it rings in Open
  }

 private:
  bool isPressed_ = false;  // true once the player has pressed the button of the dialog for more spins

  std::map<Cell, StickyWild> Kept() const override {
    std::map<Cell, StickyWild> kept;
    const auto game = OwnMessage<Slot2::THeistFreeGame>(SlotModel().FreeGame);
    for (const auto& at : game->wildGrid) kept[{at->x, at->y}] = {kWild};
    return kept;
  }
  void Stayed(int) override { Sound().PlaySound("th10003_wild_sticky"); }

  // In free games, no reel turns longer.
  ReelStopCfg StopOf(int reel, float) const override { return WithVoice::StopOf(reel, 0); }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = WithVoice::PlanAnticipation(reels);
    std::ranges::fill(plan.light, -1);
    return plan;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = StickyWildSpins::DialogOf(kind);
    if (kind == FeatureDialog::Collect)
      dialog.win = SlotModel().FeatureTotalWin(E_FEATURE_GAME::FeatureFreeGame), dialog.game = "FREE GAMES";
    if (kind != FeatureDialog::More) return dialog;
    dialog.autoCloseDelay = Pause("FG_more_show");
    dialog.fill = [this](Node& more) {
      isPressed_ = false;
      more.FindDeep("ButtonCollect")->Get<Button>()->Click(*this, [this] { isPressed_ = true; });
    };
    return dialog;
  }
  // Scatters that win more spins are animated before the spin's win is counted.
  Task<> BeforeWin(StepContext now) override {
    co_await WithVoice::BeforeWin(now);
    if (!now.isReEnter && View().Board().GetResultCount(SymbolType::Scatter) >= kSafesNeeded)
      co_await ShowBeforeBell(View().Board(), SymbolType::Scatter, Pause("MG_scatter_enter"));
  }
  Task<> More(int spins) override {
    co_await ShowMoreSpins(spins);
    // if the dialog has closed by itself, the spins go on without a transition
    if (isPressed_) co_await Cover(*presentation.back);
  }
  float PaylineTime(StepContext) const override {
    if (SlotModel().FreeGame->triggerFreeSpins > 0) return 0;  // the dialog for more spins follows at once
    const bool isLast = SlotModel().FreeGame->freeSpins < 1, areMany = View().Board().GetWinLineCount() > 1;
    return SecondsOf({.won = isLast || areMany ? 2.5F : 1.5F, .none = 0.5F, .large = 0.5F});
  }
  Task<> Open(StepContext now) override {
    if (now.isReEnter && now.from != E_FEATURE_GAME::FeatureBonusGame) co_await RingAfterReentry();
    co_await SkippableWait(Pause("FG_start_show"));
    co_await StickyWildSpins::Open(now);
  }
};

}  // namespace

Task<> RingAfterReentry() {
  constexpr float kPause = 0.5F;
  co_await WaitTimeAsync(kPause);
  Sound().PlayCommonBell();
  co_await WaitTimeAsync(kPause);
}

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10003>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const spins = on.Add<FreeSpins_10003>();
  spins->StayOn(board, 0);  // 0: a wild that lands on another wild doesn't raise its multiplier
  return spins;
}

}  // namespace Theme10003
