#include "rules/theme10043/gold_blocks.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10043/ui_theme.h"
#include "themes/themes.h"

namespace Theme10043 {

static CoinWorth WorthOf(int, std::int64_t bet) { return {.coins = bet * GoldBlocks({{1}}).front().tenths / 10}; }

struct Cfg : MachineCfg {
  std::string GetLocalThemeLine() const override { return "50 LINES"; }
};

// The lowest jackpot is always unlocked. The server's list has the bets that unlock the others.
class Entry : public MachineEntry<UITheme_10043, Cfg> {
  void SetUnlockBets(ISlotGameModel& slot, std::vector<std::int64_t> levels) override {
    constexpr std::size_t kLevels = 4;
    slot.UnLockJPList = {0};
    for (std::size_t i = 0; i < std::min(kLevels, levels.size()); ++i) slot.UnLockJPList.push_back(levels[i]);
    slot.UnLockBgCoin = 0;
  }
};

void Add() {
  constexpr DialogPace kPace = {.inputDelay = 0.75F, .exitTime = 1, .continueDelay = 0};
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook(kMachine, {.symbol = kGold}, WorthOf));
  BlinkOnWin(looks, 1, 9);
  AddSymbols(kMachine, std::move(looks));
  for (int width = 1; width <= 5; ++width)
    for (int height = 1; height <= 3; ++height)
      if (width * height > 1) AddMergedLook(kMachine, kGold, {width, height});
  AddMachine<Entry>(
      kMachine,
      {.wins = {"win", "win_end", "nice_win", "nicewin_end"},
       .jackpotDialogs = {"UIJpDialog_10043"},
       .dialogTimes = {.start = kPace, .collect = kPace, .jackpot = {.inputDelay = 0.75F, .continueDelay = 0}}});
}

}  // namespace Theme10043
