#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10006/ui_theme.h"
#include "themes/themes.h"

namespace Theme10006 {

namespace {

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "243WAYS"; }
};

class UIEntry_10006 : public PlainEntry<UITheme_10006, Cfg> {
  std::string BaseBgmName() const override { return Sound("base_bgm"); }
  // Mini, Minor, the row of respins, Major, Grand. A shorter list changes nothing.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockWithMeter(slot, levels, 4);
  }
};

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  return {.coins = bet * std::max(symbol - DragonSpins::kNothing, 0) / 10};
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook("10006", {.symbol = kCoin}, WorthOf));
  AddSymbols("10006", std::move(looks));
  AddPlainMachine<UIEntry_10006>("10006");
}

}  // namespace Theme10006
