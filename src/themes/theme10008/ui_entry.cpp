#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10008/ui_theme.h"
#include "themes/themes.h"

namespace Theme10008 {

namespace {

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "1024WAYS"; }
};

class UIEntry_10008 : public PlainEntry<UITheme_10008, Cfg> {
  std::string BaseBgmName() const override { return Sound("base_bgm"); }
  // Mini, Minor, the row of free games, Major, Grand. A shorter list changes nothing.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockWithMeter(slot, levels, 4);
  }
};

CoinWorth WorthOf(int symbol, std::int64_t bet) { return {.coins = bet * std::max(symbol - kCoin, 0) / 10}; }

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook("10008", {.symbol = kCoin}, WorthOf));
  AddSymbols("10008", std::move(looks));
  AddPlainMachine<UIEntry_10008>("10008");
}

}  // namespace Theme10008
