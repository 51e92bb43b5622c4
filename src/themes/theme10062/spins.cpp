// The base game and the free games.

#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/dialog_sum.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "themes/theme10062/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using namespace ZombieLab;

namespace Theme10062 {

namespace {

// Base class of the spins in the base game and in free games.
template <class Spins>
class LabSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  LabSpins() { this->alwaysPlaysReelSound = true; }
  bool isAnswered_ = false;  // true once this spin's reply has arrived
  int lands_ = 0;            // the reel that is landing

  UITheme_10062& Theme() const { return static_cast<UITheme_10062&>(this->View()); }
  void SpinStart() override {
    Spins::SpinStart();
    isAnswered_ = false;
    Theme().ClearTaken();
  }
  Task<> Result(StepContext now) override {
    isAnswered_ = !now.isReEnter;
    return Spins::Result(now);
  }
  // After two scatters or one zombie, the next reels turn longer, as they may complete a win.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr unsigned kMicroscopeReels = 0b10100;
    const float seconds = this->Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return symbol == kScatter; }, .reels = kMicroscopeReels, .seconds = seconds},
        {.counts = IsAlive, .from = 1, .seconds = seconds}};
    return Anticipate(reels, rules);
  }
  std::string AnticipationSound(int) override { return kSilent; }
  std::string LandingSound(int rule) override {
    if (rule != 0) return kSilent;
    return lands_ == 0 ? "th10062_s01_stop" : lands_ == 4 ? "th10062_s03_win" : "th10062_s03_stop";
  }
  void ReelLands(int reel, bool isQuickStop) override {
    lands_ = reel;
    Spins::ReelLands(reel, isQuickStop);
    if (!isAnswered_) return;
    const std::vector<int>& symbols = this->View().Board().gameResult.FinalValues.at(std::size_t(reel));
    for (int row = 0; row < int(symbols.size()); ++row) Landed({reel, row}, symbols[std::size_t(row)]);
  }
  virtual void Landed(Cell at, int symbol) {
    if (symbol == kScatter || symbol == kAlive || symbol == kPower || symbol == kJackpotFlask)
      PunchScale(*this->View().Board().GetCell(at.x, at.y), {0.2F, 0.2F, 0}, 0.35F, 2);
  }
};

class BaseSpins_10062 : public LabSpins<BaseSpins> {
  Element<Node> brain{*this, "Brain"};  // picture at the end of the meter
  // ends when a landed symbol has raised a prize; null: no such symbol has landed
  std::shared_ptr<Promised<bool>> raised_;

  void SpinStart() override {
    LabSpins::SpinStart();
    raised_ = nullptr;
  }
  // Returns the number of scatters on all reels to the left.
  std::ptrdiff_t ScattersBefore(int reel) const {
    const Grid& reels = View().Board().gameResult.FinalValues;
    std::ptrdiff_t scatters = 0;
    for (const std::vector<int>& column : reels | std::views::take(reel))
      scatters += std::ranges::count(column, kScatter);
    return scatters;
  }
  // Each reel has its own landing sound, also after STOP. Two reels have a special one while free games are still
  // possible.
  void ReelLands(int reel, bool isQuickStop) override {
    LabSpins::ReelLands(reel, isQuickStop);
    const std::ptrdiff_t before = ScattersBefore(reel);
    Play(reel == 2 && before == 1   ? "s02_stop"
         : reel == 4 && before == 2 ? "s03_stop2"
                                    : "reel_stop" + std::to_string(reel + 1));
  }
  std::string ReelSound(int) override { return kSilent; }  // `ReelLands` has these sounds
  void Landed(Cell at, int symbol) override {
    constexpr int kLastReel = 4;
    // The last scatter moves only if it wins the free games.
    if (symbol != kScatter || at.x < kLastReel || ScattersBefore(at.x) == 2) LabSpins::Landed(at, symbol);
    if (symbol != kPower || raised_) return;
    raised_ = std::make_shared<Promised<bool>>(*this);
    StartRoutine(Raise(at, raised_));
  }
  Task<> Raise(Cell at, std::shared_ptr<Promised<bool>> raised) {
    constexpr float kBounceTime = 0.4F, kChargeTime = 0.6F;
    const auto powers = OwnMessage<Slot2::TRererudEzaveThemeInfo>(SlotModel().MainGame)->powerUpDeltas;
    if (!powers.empty() && powers.front()->index >= 0 && powers.front()->index < kPrizes) {
      co_await DelayManager::WaitTimeAsync(kBounceTime);
      SlotGame& board = View().Board();
      UILineAnim& layers = *board.LineAnim();
      // Draws the symbol above the shade that darkens the board during an anticipation.
      layers.CreateAnim(UILineAnimType::SymbolAfter1, board.GetResultSymbol(at.x, at.y), true);
      co_await DelayManager::WaitTimeAsync(kChargeTime);
      const Vec3 from = board.GetCell(at.x, at.y)->Position();
      co_await Theme().prizes->Raise(powers.front()->index, powers.front()->after, from);
      layers.ClearType(UILineAnimType::SymbolAfter1, true);
    }
    raised->Set(true);
  }

  std::int64_t JackpotCoins() const override {
    std::int64_t coins = 0;
    for (const auto& jackpot : Theme().TakenJackpots()) coins += jackpot->jpWin;
    return coins;
  }
  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    if (const auto raised = raised_; raised && Theme().CanTakePrizes()) co_await *raised;
    co_await Theme().TakePrizes();
    if (!SlotModel().HasFreeGame) co_return;
    constexpr float kShowTime = 1;
    if (!Theme().meter->IsLocked()) {
      const bool isFull = OwnMessage<Slot2::TRererudEzaveMapInfo>(SlotModel().MapInfo)->mapCredits >= kSteps;
      Play("meter_light");
      if (isFull) Play("meter_full");
      Theme().meter->Show();
      PunchScale(*brain, {0.3F, 0.3F, 0}, kShowTime, 2);
    }
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }
  // Waits until the raised prize has been shown.
  Task<> AfterWin(StepContext) override {
    if (const auto raised = raised_) co_await *raised;
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10062 : public LabSpins<FreeSpins> {
 public:
  explicit FreeSpins_10062(SlotGame& board) : living_(board) {
    previewDelay = 2.5F;
    presentation = {.back = Transition{.effect = "EffectZC_10062",
                                       .sound = "th10062_fg_transout",
                                       .coverTime = 1.2F,
                                       .fill = [](Node&) { SlotSound::Instance().StopAllLoopMusic(); }},
                    .more = {"fg_retrigger"},
                    .pressMore = false,
                    .moreDialogTime = 1.5F,  // seconds, without the half second in which the dialog closes
                    .musicDelay = 0.5F,
                    .startDelay = 0.5F,
                    .opensOnce = true,
                    .bell = FreeSpins::Bell::Never};
  }

 private:
  StickyWilds living_;  // zombies that stay during super free games
  Element<Node> wildAdd{*this, "wildAdd"};

  bool IsSuper() const { return SlotModel().FreeGame && SlotModel().FreeGame->avgBet; }
  std::string Music() const override { return IsSuper() ? "bgm_sfg" : "bgm_fg"; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = LabSpins::DialogOf(kind);
    dialog.panel = IsSuper() ? "UISuperDialog_10062" : "UIFreeDialog_10062";
    if (kind == FeatureDialog::Collect) {  // the dialog with the sum closes by itself
      dialog.hasButton = false, dialog.autoCloseDelay = 3;
      dialog.fill = [win = dialog.win](Node& sum) { CountSum(sum, win, {.lasts = 1}); };
    }
    return dialog;
  }
  // The reels of free games are silent.
  std::string ReelSound(int) override { return kSilent; }
  std::string LandingSound(int) override { return kSilent; }
  void ShowLiving() {
    std::map<Cell, StickyWild> living;
    const auto own = OwnMessage<Slot2::TRererudEzaveFreeGame>(SlotModel().FreeGame);
    if (IsSuper())
      for (const int row : own->fixedAlivePositions) living[{0, row}] = {.symbol = kAlive};
    living_.Set(living);
  }

  Task<> Enter(StepContext now) override {
    constexpr int kFreeReels = 1011, kSuperReels = 1012;
    LoadReels(Theme().BoardAt(FreeBoard), IsSuper() ? kSuperReels : kFreeReels, kFreeReels);
    ShowLiving();
    co_await LabSpins::Enter(now);
  }
  Task<> Open(StepContext now) override {
    Theme().ShowPrizes();
    presentation.begin = {IsSuper() ? "sfg_trigger" : "fg_trigger"};
    co_await LabSpins::Open(now);
    co_await Theme().ShowFilm();
  }

  void SpinStart() override {
    LabSpins::SpinStart();
    if (IsSuper()) FadeIn(*wildAdd);  // `BeforeWin` hides this sign again
  }
  void Landed(Cell at, int symbol) override {
    LabSpins::Landed(at, symbol);
    if (IsSuper() && symbol == kAlive && !living_.All().contains(at)) living_.Raise(at, symbol);
  }
  Task<> ShowUnseenJackpots() override { return Theme().ShowUnseenJackpots(); }
  Task<> BeforeWin(StepContext now) override {
    FadeOut(*wildAdd);
    if (IsSuper())
      ShowLiving();
    else if (!now.isReEnter)
      co_await Theme().TakePrizes();
    if (const auto free = SlotModel().FreeGame; free && free->triggerFreeSpins > 0 && !now.isReEnter)
      co_await ShowMoreSpins(free->triggerFreeSpins);
  }
  Task<> More(int) override { co_return; }

  Task<> Close(StepContext) override {
    co_await ShowDialog(DialogOf(FeatureDialog::Collect));
    living_.Clear();
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10062>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) { return on.Add<FreeSpins_10062>(board); }

}  // namespace Theme10062
