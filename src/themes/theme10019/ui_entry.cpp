#include "slot/machine/plain_entry.h"
#include "themes/theme10019/ui_theme.h"
#include "themes/themes.h"

namespace Theme10019 {

struct Cfg : PlainCfg {
  std::string GetLocalThemeLine() const override { return "243WAYS"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10019", .sounds = "th10019_"};
  }
};

// Each jackpot has its own bet; one that the server does not name is open to nearly everybody.
class Entry : public PlainEntry<UITheme_10019, Cfg> {
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockInOrder(slot, levels, 5);
  }
};

void Add() {
  AddHouseFrames();
  AddWolfPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry>(kMachine);
}

}  // namespace Theme10019
