// Two kinds of free games: those won on the reels, and those of the map's buildings. In both, piggies pay coins.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

}  // namespace

class FreeSpins_10001 : public FreeSpins {
 public:
  FreeSpins_10001() {
    const float changes = Pause("FG_start_change");
    anticipationVolume = kAnticipationVolume;
    presentation = {.dialog = "UIFreeDialog_10001",
                    .boardTransition = WaveOfCoins("FG_start_effect", "FG_start_close"),
                    .music = "free_bgm",
                    .begin = {"free_intro", "Free games awarded"},
                    .more = {"Extra free game"},
                    .end = {"free_dialog_collect_show", "Congratulations"},
                    .buttonSound = "click_btn",
                    .pressMore = false,
                    .fill = WritePiggyValue,
                    .moreDialogTime = 2.65F,
                    .musicDelay = changes,
                    .startDelay = changes};
  }

 protected:
  std::string kind = "FG";  // prefix of this feature's pauses in the configuration
  UITheme_10001& Theme() { return static_cast<UITheme_10001&>(View()); }

  int BoardNumber() override { return int(SpinBoardType::FreeSpin_normal); }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kPause = 0.7F;  // seconds by which all reels turn longer in free games
    AnticipationPlan plan = MarksOf(reels, Pause("MG_ting_scatter"), true);
    for (float& late : plan.delay) late += kPause;
    MarkPiggies(reels, plan);
    return plan;
  }
  static void MarkPiggies(const Grid& reels, AnticipationPlan& plan) {
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      if (std::ranges::any_of(reels[reel], IsPiggy)) plan.sound[reel] = kPiggies;
  }
  std::string LandingSound(int rule) override {
    return rule == kPiggies ? "th10001_piggysmart_stop" : "th10001_jpsymbolsmart_stop";
  }
  std::string AnticipationSound(int) override { return "th10001_symbol_jackpot"; }

  Task<> Open(StepContext now) override {
    constexpr float kPause = 0.7F;
    if (!now.isReEnter) co_await WaitTimeAsync(kPause);
    View().Board().HideShowServerLine();
    ShowScatters(View().Board());
    const float seconds = Pause("FG_start_show");
    co_await (now.isReEnter ? SkippableWait(seconds) : LightTriggerSymbols(View().Board(), seconds));
    co_await FreeSpins::Open(now);
  }
  // Doesn't highlight symbols, because the piggies have just been animated.
  Task<> More(int spins) override {
    Sound().PlayCommonBell();
    return ShowMoreSpins(spins);
  }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins::DialogOf(kind);
    if (kind == FeatureDialog::More) dialog.exitTime = 0.35F;
    return dialog;
  }
  Task<> ShowWin(StepContext now) override {
    if (!now.isReEnter) co_await WaitTimeAsync(Pause(kind + "_winbig_show"));
    co_await FreeSpins::ShowWin(now);
  }
  float PaylineTime(StepContext) const override {
    const auto& free = SlotModel().FreeGame;
    if (free->freeSpins < 1)
      return SecondsOf({.won = Pause(kind + "_endlin1_show"), .none = Pause(kind + "_endlin0_show")});
    if (HasMore()) return 0;
    const bool hasDisplay = SpinWin::Of(E_FEATURE_GAME::FeatureFreeGame).HasDisplay();
    return hasDisplay ? Pause("FG_winbig_show") : LinesTime(View().Board(), 2);
  }
  virtual bool HasMore() const {
    return SlotModel().FreeGame->triggerFreeSpins > 0;
  }  // true: a dialog announces more spins
  Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> won) override {
    return PayJackpot(View().Board(), std::move(won), true);
  }
  Task<> BeforeWin(StepContext now) override {
    const auto game = SlotModel().FreeGame;
    if (!now.isReEnter && game && !game->jpWin.empty()) co_await PayJackpot(View().Board(), game->jpWin.front(), true);
    co_await ShowPiggies(View().Board(), FreeGame()->perPiggyWin, now.isReEnter);
  }

 private:
  // Number of the piggies' landing sound. The numbers 0 and 1 belong to kCoins and kJackpot.
  static constexpr int kPiggies = 2;
};

// Free games that are won on the machine's map. They have no jackpots, and no dialog for more spins.
class MapSpins_10001 : public FreeSpins_10001 {
 public:
  MapSpins_10001() {
    presentation = {.dialog = "UISuperFreeDialog_10001",
                    .boardTransition = WaveOfCoins("SFG_start_effect", "SFG_start_close"),
                    .back = WaveOfCoins("SFG_start_effect", "SFG_end_close"),
                    .music = "map_bgm",
                    .begin = {"map_start", "Free games awarded"},
                    .end = {"map_collect", "Congratulations"},
                    .buttonSound = "click_btn",
                    .fill = ShowBoosters,
                    .bell = Bell::Never};  // it rings in Open
    kind = "SFG";
  }

 private:
  int BoardNumber() override {
    const auto map = Map();
    return int(BoardOfBuilding(Stage(), map->isOneRow, map->isTwoRow));
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = Anticipate(reels, {});
    MarkPiggies(reels, plan);
    return plan;
  }
  Task<> Open(StepContext now) override {
    co_await Theme().meter->Advance(Pause("SFG_end_showmap"));  // the piggy walks to the building
    co_await Theme().meter->LeaveMap();
    Sound().PlayCommonBell();
    co_await SkippableWait(Pause("SFG_start_show"));
    co_await FreeSpins::Open(now);
    View().ShowBoard(BoardNumber());
    co_await Theme().OpenRows();
  }
  // Returns none, as the reels are already shown when the rows open.
  msg::Sub<Slot2::TWheelInfo> FirstReels() override { return {}; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins_10001::DialogOf(kind);
    if (kind == FeatureDialog::Start) dialog.buttonSound.clear();
    return dialog;
  }
  bool HasMore() const override { return false; }
  Task<> More(int) override { co_return; }
};

MachineState* AddFreeSpins(Node& view) { return view.Add<FreeSpins_10001>(); }
MachineState* AddMapSpins(Node& view) { return view.Add<MapSpins_10001>(); }

}  // namespace Theme10001
