// The base game and the free games.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/celebration.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/dialog_sum.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10030/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10030 {

namespace {

int CountOf(const std::vector<std::vector<int>>& reels, bool (*test)(int)) {
  std::ptrdiff_t count = 0;
  for (const std::vector<int>& reel : reels) count += std::ranges::count_if(reel, test);
  return int(count);
}

template <class Spins>
class ClassicSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10030& Theme() const { return static_cast<UITheme_10030&>(this->View()); }
  int landing_ = 0;  // the reel whose landing sound is played; after STOP, the last one
  ClassicSpins() {
    this->previewDelay = this->Pause("MG_win_bonus");
    this->stopPlaysOneSound = true;
  }

  // Three or more rapid symbols win coins. Five or more can win a jackpot instead.
  virtual std::int64_t RapidCoins() const = 0;
  virtual const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const = 0;
  virtual bool BringsSpins() const = 0;
  virtual std::int64_t Bet() const = 0;

  // Reels turn longer for only one kind of symbol: scatters, else bonus symbols, else rapid symbols.
  AnticipationPlan PlanAnticipation(const typename Spins::Grid& reels) override {
    const float seconds = this->Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {{.counts = IsScatter, .seconds = seconds, .animateDelay = 0.5F},
                                      {.counts = IsBonus, .seconds = seconds},
                                      {.counts = IsRapid, .from = 4, .seconds = seconds}};
    AnticipationPlan plan;
    for (const AnticipationRule& rule : rules) {
      plan = Anticipate(reels, std::span(&rule, 1));
      if (std::ranges::any_of(plan.light, [](int light) { return light >= 0; })) break;
    }
    for (int reel = 0; reel < int(reels.size()); ++reel) {
      const std::vector<int> kinds = KindsOn(reels, reel);
      plan.sound[std::size_t(reel)] = kinds.empty() ? -1 : kinds.front();
    }
    return plan;
  }
  // Returns the kinds of symbols with a landing sound. The last reel's scatters are heard only if three have landed.
  static std::vector<int> KindsOn(const typename Spins::Grid& reels, int reel) {
    constexpr bool (*kTests[])(int) = {IsScatter, IsBonus, IsRapid};
    const bool isTooLate = reel + 1 == int(reels.size()) && CountOf(reels, IsScatter) < 3;
    std::vector<int> kinds;
    for (int kind = isTooLate ? 1 : 0; kind < int(std::size(kTests)); ++kind)
      if (std::ranges::any_of(reels[std::size_t(reel)], kTests[kind])) kinds.push_back(kind);
    return kinds;
  }
  std::string AnticipationSound(int) override { return "th10030_round_s"; }
  std::string LandingSound(int rule) override {
    constexpr const char* kSounds[] = {"th10030_land", "th10030_bonus_scatter", "th10030_jp_scatter"};
    return kSounds[rule] + std::to_string(landing_ + 1);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = isQuickStop ? int(this->View().Board().Reels.size()) - 1 : reel;
    Spins::ReelLands(reel, isQuickStop);
    if (isQuickStop) return;
    for (const int kind : KindsOn(this->View().Board().gameResult.FinalValues, reel) | std::views::drop(1))
      SlotSound::Instance().PlaySound(LandingSound(kind));
  }

  int Rapids() const { return CountOf(this->View().Board().gameResult.FinalValues, IsRapid); }
  Task<> BeforeWin(StepContext now) override {
    constexpr float kShowTime = 3, kCountTime = 0.6F, kRollTime = 1;
    constexpr int kRapidsForCash = 3, kRapidsForJackpot = 5;
    const int rapids = Rapids();
    if (now.isReEnter || rapids < kRapidsForCash) co_return;
    Theme().ShowMoving(IsRapid);
    if (rapids < kRapidsForJackpot || Jackpots().empty()) {
      const std::int64_t coins = RapidCoins();
      SpinWin::Of(coins).HasDisplay() ? TurnTotal::AddPart(coins) : TurnTotal::JoinSmallWin(coins, kCountTime);
      co_return co_await WaitTimeAsync(kShowTime);
    }
    const msg::Sub<Slot2::TJpWin> jackpot = Jackpots().front();
    Theme().MarkRapid(jackpot->jpId);
    Play("result_transition");
    RingForJackpot();
    co_await WaitTimeAsync(kShowTime);
    Theme().MarkRapid(-1);
    co_await PayRapid(jackpot);
    co_await WaitTimeAsync(kRollTime);  // the total counts up before the paylines' win is added
  }
  // Shows the jackpot's dialog, and adds the jackpot to the total when the player collects it.
  static Task<> PayRapid(msg::Sub<Slot2::TJpWin> jackpot) {
    co_await ShowJackpot(jackpot, {.panel = "UIRapidDialog_10030",
                                   .sound = "cash_fire",
                                   .pace = DialogPace{.inputDelay = 0.75F, .exitTime = 1, .continueDelay = 0}});
    TurnTotal::AddPart(jackpot->jpWin);
  }

  std::int64_t WinToCelebrate(std::int64_t, std::int64_t rest) const override { return rest; }
  // Returns the scatters' win, which is paid after the paylines.
  std::int64_t PaidLater(StepContext) override {
    constexpr std::int64_t kMultiples[] = {1, 2, 5};
    const int scatters = CountOf(this->View().Board().gameResult.FinalValues, IsScatter);
    return BringsSpins() && scatters >= 3 && scatters <= 5 ? Bet() * kMultiples[scatters - 3] : 0;
  }
  Task<> AfterLines(StepContext now) override {
    if (!now.isReEnter && PaidLater(now) > 0) TurnTotal::AddRemaining();
    co_return;
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return Theme().ShowMoving(IsTrigger);
    const float seconds = this->Pause("MG_scatter_enter");
    SlotGame& board = this->View().Board();
    const bool isBase = this->View().State() == E_FEATURE_GAME::FeatureMainGame;
    if (isBase && this->SlotModel().HasFreeGame) co_await ShowTriggerSymbols(board, {SymbolType::Scatter}, seconds);
    if (this->SlotModel().HasBonusGame) co_await ShowTriggerSymbols(board, {SymbolType::Bonus}, seconds);
  }
};

class BaseSpins_10030 : public ClassicSpins<BaseSpins> {
 public:
  BaseSpins_10030() { rolls = 0.6F; }

 private:
  std::int64_t RapidCoins() const override { return OwnMessage<Slot2::DodedThemeInfo>(SlotModel().MainGame)->cashWin; }
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return SlotModel().MainGame->jpWin; }
  bool BringsSpins() const override { return SlotModel().HasFreeGame || SlotModel().HasBonusGame; }
  std::int64_t Bet() const override { return SlotModel().LastBet; }
  Task<> AfterLines(StepContext now) override {
    constexpr float kLightTime = 0.5F;
    if (BringsSpins())
      Theme().ShowLamps(OwnMessage<Slot2::DodedFreeGame>(SlotModel().FreeGame)->trFgTimes, !now.isReEnter);
    if (!now.isReEnter) co_await WaitTimeAsync(kLightTime);
    co_await ClassicSpins::AfterLines(now);
  }
};

class FreeSpins_10030 : public ClassicSpins<FreeSpins> {
 public:
  FreeSpins_10030() {
    constexpr float kStartDelay = 2.5F;
    presentation = {.dialog = "UIFreeStartDialog_10030",
                    .moreDialog = "UIFreeAddDialog_10030",
                    .endDialog = "UIFreeEndDialog_10030",
                    .music = "freegame_bg",
                    .begin = {"freegame_star"},
                    .more = {"freegame_star"},
                    .end = {"freegame_end"},
                    .moreDialogTime = 5,
                    .musicDelay = kStartDelay,
                    .startDelay = kStartDelay,
                    .opensOnce = true,
                    .bell = Bell::Always};
  }

 private:
  // Seconds, in the free games' dialogs. The last one closes quickly, as it would cover the turn's celebration.
  static constexpr float kButtonEntryTime = 2.083F, kExitTime = 2.333F, kLastExitTime = 0.667F;
  std::int64_t RapidCoins() const override { return OwnMessage<Slot2::DodedFreeGame>(SlotModel().FreeGame)->cashWin; }
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return SlotModel().FreeGame->jpWin; }
  bool BringsSpins() const override { return SlotModel().FreeGame && SlotModel().FreeGame->triggerFreeSpins > 0; }
  std::int64_t Bet() const override { return SlotModel().FreeGame->bet; }
  Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> won) override { return PayRapid(std::move(won)); }
  bool IsSuper() const { return OwnMessage<Slot2::DodedFreeGame>(SlotModel().FreeGame)->isSFG; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    constexpr float kCountDelay = 1;  // seconds before the sum counts up
    FeatureDialog dialog = ClassicSpins::DialogOf(kind);
    dialog.isSuper = IsSuper();
    dialog.inputDelay = kButtonEntryTime, dialog.exitTime = kind == FeatureDialog::Collect ? kLastExitTime : kExitTime;
    if (kind == FeatureDialog::More)
      dialog.pays = [this] { return CountMore(); };
    else
      dialog.continueDelay = 0;
    if (kind == FeatureDialog::Collect)
      dialog.fill = [win = dialog.win](Node& sum) { CountSum(sum, win, {.startDelay = kCountDelay}); };
    return dialog;
  }
  // Newly won free spins aren't counted yet: `CountMore` adds them when the dialog closes.
  Task<> Result(StepContext now) override {
    isCounted_ = !BringsSpins();
    return ClassicSpins::Result(now);
  }
  void ShowSpinsLeft() override {
    if (isCounted_) ClassicSpins::ShowSpinsLeft();
  }
  Task<> More(int spins) override {
    SlotSound& sound = SlotSound::Instance();
    sound.DealMusic_MuteLoopMusic();
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"), BellMusic::GoesOn);
    co_await ShowMoreSpins(spins);
    sound.DealMusic_OutMuteLoopMusic();
  }
  Task<> CountMore() {
    isCounted_ = true;
    ShowSpinsLeft();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_return;
  }
  bool isCounted_ = true;

  Task<> BeforeWin(StepContext now) override {
    constexpr float kPause = 0.5F;
    co_await ClassicSpins::BeforeWin(now);
    if (!now.isReEnter && Rapids() > 0 && !SlotModel().FreeGame->winLines.empty()) co_await WaitTimeAsync(kPause);
  }
  std::int64_t WinWithBonus() override {
    std::int64_t won = ClassicSpins::WinWithBonus();
    for (const auto& jackpot : Jackpots()) won += jackpot->jpWin;
    return won;
  }
  Task<> Enter(StepContext now) override {
    isAfterSlots_ = now.from == E_FEATURE_GAME::FeatureBonusGame && now.turn != TURN_SPIN_STATUS::Start;
    if (!isAfterSlots_) Theme().LoadFreeReels();
    co_await FreeSpins::Enter(now);
    if (std::exchange(isAfterSlots_, false) && now.turn != TURN_SPIN_STATUS::Finish) PlayMusic();
  }
  // After the bonus with small slot machines, the music stays off until the bonus's win was celebrated.
  std::string Music() const override { return isAfterSlots_ ? "" : ClassicSpins::Music(); }
  bool isAfterSlots_ = false;
  Task<> Open(StepContext now) override {
    // If a bonus was played before the free games, celebrates the bonus's win.
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateBonus();
    co_await ClassicSpins::Open(now);
  }
  Task<> Close(StepContext now) override {
    const bool isSuper = IsSuper();
    if (now.from == E_FEATURE_GAME::FeatureBonusGame)
      co_await CelebrateBonus();  // celebrates the bonus that the last free spin has won
    else if (!now.isReEnter)
      co_await RestAfterLastSpin(View().Board());
    co_await ClassicSpins::Close(now);
    if (isSuper) Theme().ShowLamps(0, false);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10030>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10030>(); }

}  // namespace Theme10030
