#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10051/ui_theme.h"
#include "themes/themes.h"

namespace Theme10051 {

namespace {

// Writes the multiplier onto a wild.
void ShowTimes(const Node& symbol) {
  if (Node* const times = symbol.FindDeep("Times")) times->Get<Text>()->SetText("X" + std::to_string(Fed::Now().times));
}
class TimesWild : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override {
    SymbolId = value;
    ShowTimes(*node);
  }
};
class TimesWildAnim : public AbstractSlotSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    ShowTimes(*node);
  }
};

class UIEntry_10051 : public MachineEntry<UITheme_10051> {
  // Only the two highest jackpots need a certain bet. The lower four and all features are open at each bet.
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    slot.UnLockJPList.assign(
        levels.begin() + std::ptrdiff_t(std::min<std::size_t>(levels.size(), FrogChoir::kRaisedJackpots)),
        levels.end());
    slot.UnLockJPList.resize(2);
    slot.UnLockBgCoin = 0;
  }
};

}  // namespace

void Add() {
  constexpr DialogPace kPace = {.inputDelay = 1.083F, .continueDelay = 0};
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.back().standing = [](Node& root) {
    AddSymbolAmount(root, kMachine, kTimesWild, "Times");
    root.GetOrAdd<TimesWild>();
  };
  looks.back().moving = [](Node& root) {
    AddSymbolAmount(root, kMachine, kTimesWild, "Times");
    root.GetOrAdd<TimesWildAnim>();
  };
  BlinkOnWin(looks, 6, 10);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<UIEntry_10051>(
      kMachine, {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .jackpot = "jackpot_pop",
                 .jackpots = {"mini_jackpot", "minor_jackpot", "maxi_jackpot", "major_jackpot", "grand_jackpot"},
                 .dialogTimes = {.start = kPace, .collect = kPace, .jackpot = kPace},
                 .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10051
