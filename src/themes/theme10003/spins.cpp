// The base game, and free games whose wilds stay until they are over.

#include "engine/random.h"
#include "protocol/Theme1003.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/staying_wilds.h"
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

// Someone says what came of it when the last reel could still bring free games.
template <class Spins>
class Spoken : public Spins {
 protected:
  using typename Spins::Grid;
  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = MarksOf(reels, this->Pause("MG_ting_scatter"));
    hasPromised_ = !this->Announces() && marks.Lit(int(reels.size()) - 1);
    return marks;
  }
  std::string LandingSound(int mark) override { return Landing(mark); }
  void ReelLands(int reel, bool isHurried) override {
    Spins::ReelLands(reel, isHurried);
    SlotGame& board = this->View().Board();
    if (reel + 1 < int(board.Reels.size()) || !std::exchange(hasPromised_, false) || isHurried) return;
    Sound().PlaySound(board.GetResultCount(SymbolType::Scatter) >= kSafesNeeded
                          ? "th10003_anti_suc_vo1"
                          : "th10003_anti_fail_vo" + std::to_string(Random::Int(1, 3)));
  }
  // Also a result that promises something, whose sign leaves then.
  bool MayHurry() const override { return true; }
  void Stopped() override {
    if (this->Announces()) MachineState::Hurry();
  }

 private:
  bool hasPromised_ = false;
};

// They move, and are heard soon after.
Task<> ShowSoonHeard(SlotGame& board, SymbolType type, float seconds) {
  constexpr float kHeard = 0.8F;
  board.LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);  // those of another feature have had their turn
  ShowMoving(board, [type](const ResultSymbol& at) { return at.SymbolType == type; });
  co_await WaitTimeAsync(kHeard);
  Sound().StopAllLoopMusic();
  co_await LightBringers(board, seconds - kHeard);
}

class BaseSpins_10003 : public Spoken<BaseSpins> {
 public:
  BaseSpins_10003() {
    previewDelay = 3.2F;
    lines = {.won = 1.5F};
  }

 private:
  std::string LateSound(int promise) override {
    return promise == kLockLight ? "th10003_bonus_anti" : "th10003_free_anti" + std::to_string(promise + 1);
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotGame& board = View().Board();
    if (Slot().HasFreeGame) co_await ShowSoonHeard(board, SymbolType::Scatter, Pause("MG_scatter_enter"));
    if (Slot().HasBonusGame) co_await ShowSoonHeard(board, SymbolType::Bonus, Pause("MG_bonus_enter"));
  }
};

class FreeSpins_10003 : public Spoken<StayingWildSpins> {
 public:
  FreeSpins_10003() {
    previewDelay = 3;
    usual = {
        .dialog = "UIFreeDialog_10003",
        .behind =
            Transition{.effect = "Transition_10003", .sound = "th10003_free_tran_in1", .covers = 0.8F, .leaves = 1.5F},
        .back =
            Transition{.effect = "Transition_10003", .sound = "th10003_free_tran_out1", .covers = 3.6F, .leaves = 2},
        .music = "free_bgm",
        .begin = {"free_dialog"},
        .more = {"ex_free_dialog"},
        .end = {"collect_dia_vo1", "dialog_collect", "dialog_pop"},
        .press = "click"};
  }

 private:
  bool isPressed_ = false;  // the dialog of more spins

  std::map<Cell, StayingWild> Kept() const override {
    std::map<Cell, StayingWild> kept;
    const auto game = Own<Slot2::THeistFreeGame>(Slot().FreeGame);
    for (const auto& at : game->wildGrid) kept[{at->x, at->y}] = {kWild};
    return kept;
  }
  void Stayed(int) override { Sound().PlaySound("th10003_wild_sticky"); }

  // No reel is late, not even for a result that promises something.
  ReelStopCfg StopOf(int reel, float) const override { return Spoken::StopOf(reel, 0); }
  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = Spoken::Marks(reels);
    std::ranges::fill(marks.light, -1);
    return marks;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = StayingWildSpins::DialogOf(kind);
    if (kind != FeatureDialog::More) return dialog;
    dialog.passes = Pause("FG_more_show");
    dialog.fill = [this](Node& more) {
      isPressed_ = false;
      more.FindDeep("ButtonCollect")->Get<Button>()->Click(*this, [this] { isPressed_ = true; });
    };
    return dialog;
  }
  // Scatters that bring more spins have been heard before the spin's win.
  Task<> BeforeWin(Moment now) override {
    co_await Spoken::BeforeWin(now);
    if (!now.isReEnter && View().Board().GetResultCount(SymbolType::Scatter) >= kSafesNeeded)
      co_await ShowSoonHeard(View().Board(), SymbolType::Scatter, Pause("MG_scatter_enter"));
  }
  Task<> More(int spins) override {
    co_await TellMore(spins);
    if (isPressed_) co_await Cover(*usual.back);  // who doesn't wait for it
  }
  float LinesFor(Moment) const override {
    if (Slot().FreeGame->triggerFreeSpins > 0) return 0;  // a dialog tells of them at once
    const bool isLast = Slot().FreeGame->freeSpins < 1, areMany = View().Board().GetWinLineCount() > 1;
    return SecondsOf({.won = isLast || areMany ? 2.5F : 1.5F, .none = 0.5F, .large = 0.5F});
  }
  Task<> Open(Moment now) override {
    co_await Pass(Pause("FG_start_show"));
    co_await StayingWildSpins::Open(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10003>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const spins = on.Add<FreeSpins_10003>();
  spins->StayOn(board, 0);  // their wilds have no numbers
  return spins;
}

}  // namespace Theme10003
