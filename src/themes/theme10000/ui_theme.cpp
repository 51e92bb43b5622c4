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

// Two scatters, or four bonus symbols or wilds, make all reels after them late.
ReelMarks PromisedBy(const std::vector<std::vector<int>>& reels, float seconds) {
  const Promise promises[] = {
      {.counts = [](int symbol) { return symbol == SpecialSymbolId::SCATTER; }, .seconds = seconds},
      {.counts = [](int symbol) { return symbol > SpecialSymbolId::SCATTER; }, .from = 4, .seconds = seconds}};
  return Anticipate(reels, promises);
}

// Each feature has its own bell.
Task<> ShowFeatureOf(MachineView& view, const ISlotGameModel& slot, bool isFree, float seconds) {
  if (slot.HasFreeGame && !isFree) co_await ShowBringers(view.Board(), {SymbolType::Scatter}, seconds);
  if (slot.HasBonusGame) co_await ShowBringers(view.Board(), {SymbolType::Bonus}, seconds);
}

class BaseSpins_10000 : public BaseSpins {
  ReelMarks Marks(const Grid& reels) override { return PromisedBy(reels, Pause("MG_ting_scatter")); }
  std::string LateSound(int) override { return kSilent; }
  // The player collects each jackpot before all coins of the turn are counted.
  Task<> BeforeWin(Moment now) override {
    const msg::Sub<Slot2::TThemeInfo> game = Slot().MainGame;
    if (now.isReEnter || !game) co_return;
    for (const msg::Sub<Slot2::TJpWin>& win : game->jpWin) {
      static_cast<UITheme_10000&>(View()).jackpots->Announce(win->jpId).Detach();
      co_await ShowJackpot(win);
    }
  }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await ShowFeatureOf(View(), Slot(), false, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10000 : public FreeSpins {
 public:
  FreeSpins_10000() {
    previewDelay = 3;
    usual = {.dialog = "UIFreeDialog_10000", .music = "freegame", .begin = {"freegame_start"}, .end = {"freegame_end"}};
  }

 private:
  ReelMarks Marks(const Grid& reels) override { return PromisedBy(reels, Pause("MG_ting_scatter")); }
  std::string LateSound(int) override { return kSilent; }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await ShowFeatureOf(View(), Slot(), true, Pause("MG_scatter_enter"));
  }
  // STOP ends a spin's lines, once they have been there for a second.
  Task<> Lines(Moment now) override {
    linesSince_ = Time::Now();
    co_await FreeSpins::Lines(now);
    linesSince_.reset();
  }
  void Stopped() override {
    constexpr double kLeast = 1;
    if (linesSince_ && Time::Now() - *linesSince_ >= kLeast) Hurry();
  }
  std::optional<double> linesSince_;
};

}  // namespace

void UITheme_10000::OnInit() {
  base = node->Add<BaseSpins_10000>();
  free = node->Add<FreeSpins_10000>();
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromScreen();
}

MachineState* UITheme_10000::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

std::vector<Ref<SlotGame>> UITheme_10000::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  // Here nothing asks for wilds. Parts that do, as staying_wilds.h, want theirs as SymbolType::Wild.
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10000", id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf("10000", SpecialSymbolId::SCATTER, SymbolType::Scatter, 0));
  symbols.push_back(SymbolOf("10000", SpecialSymbolId::BONUS, SymbolType::Bonus, 0));
  return BoardsOf(kBoards, places, symbols);
}

}  // namespace Theme10000
