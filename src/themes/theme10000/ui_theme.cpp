#include "themes/theme10000/ui_theme.h"

#include "engine/time.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"

using enum E_FEATURE_GAME;

namespace Theme10000 {

namespace {

// Reels turn longer after two scatters, or after four bonus symbols or wilds.
AnticipationPlan AnticipationOf(const std::vector<std::vector<int>>& reels, float seconds) {
  const AnticipationRule rules[] = {
      {.counts = [](int symbol) { return symbol == SpecialSymbolId::SCATTER; }, .seconds = seconds},
      {.counts = [](int symbol) { return symbol > SpecialSymbolId::SCATTER; }, .from = 4, .seconds = seconds}};
  return Anticipate(reels, rules);
}

// Animates the symbols that have won each feature, and rings the bell for each.
Task<> ShowWonFeatures(MachineView& view, const ISlotGameModel& slot, bool isFree, float seconds) {
  if (slot.HasFreeGame && !isFree) co_await ShowTriggerSymbols(view.Board(), {SymbolType::Scatter}, seconds);
  if (slot.HasBonusGame) co_await ShowTriggerSymbols(view.Board(), {SymbolType::Bonus}, seconds);
}

class BaseSpins_10000 : public BaseSpins {
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    return AnticipationOf(reels, Pause("MG_ting_scatter"));
  }
  std::string AnticipationSound(int) override { return kSilent; }
  // Shows each jackpot, for the player to collect, before the turn's win is counted.
  Task<> BeforeWin(StepContext now) override {
    const msg::Sub<Slot2::TThemeInfo> game = SlotModel().MainGame;
    if (now.isReEnter || !game) co_return;
    for (const msg::Sub<Slot2::TJpWin>& win : game->jpWin) {
      static_cast<UITheme_10000&>(View()).jackpots->HighlightJackpot(win->jpId).Detach();
      co_await ShowJackpot(win);
    }
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowWonFeatures(View(), SlotModel(), false, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10000 : public FreeSpins {
 public:
  FreeSpins_10000() {
    previewDelay = 3;
    presentation = {.dialog = "UIFreeDialog_10000",
                    .music = "freegame",
                    .begin = {"freegame_start"},
                    .end = {"freegame_end"},
                    .ownReels = true};
  }

 private:
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    return AnticipationOf(reels, Pause("MG_ting_scatter"));
  }
  std::string AnticipationSound(int) override { return kSilent; }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowWonFeatures(View(), SlotModel(), true, Pause("MG_scatter_enter"));
  }
  // A bonus that the last free spin has won is celebrated before the win of all free games.
  Task<> Close(StepContext now) override {
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    co_await FreeSpins::Close(now);
  }
  // The paylines are shown for at least a second, even if the player presses STOP.
  Task<> Lines(StepContext now) override {
    linesShownAt_ = Time::Now();
    co_await FreeSpins::Lines(now);
    linesShownAt_.reset();
  }
  void OnStopPressed() override {
    constexpr double kMinSeconds = 1;
    if (linesShownAt_ && Time::Now() - *linesShownAt_ >= kMinSeconds) SkipStep();
  }
  std::optional<double> linesShownAt_;
};

}  // namespace

void UITheme_10000::OnInit() {
  base = node->Add<BaseSpins_10000>();
  free = node->Add<FreeSpins_10000>();
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
}

MachineState* UITheme_10000::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

std::vector<Ref<SlotGame>> UITheme_10000::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  // Wilds are normal symbols here. Only features such as sticky wilds need SymbolType::Wild.
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10000", id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf("10000", SpecialSymbolId::SCATTER, SymbolType::Scatter, 0));
  symbols.push_back(SymbolOf("10000", SpecialSymbolId::BONUS, SymbolType::Bonus, 0));
  return BoardsOf(kBoards, places, symbols);
}

}  // namespace Theme10000
