#include "slot/machine/coin_symbols.h"
#include "themes/theme10005/cfg.h"
#include "themes/theme10005/ui_theme.h"
#include "themes/themes.h"

namespace Theme10005 {

namespace {

const std::string kMachine = "10005";

class UIEntry_10005 : public PlainEntry<UITheme_10005, Cfg_10005, WitchGame> {
  std::string BaseBgmName() const override { return Sound("basegame_bgm"); }
  // Mini, Minor, the map's meter, Major, Maxi, Grand. A shorter list changes nothing.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockWithMeter(slot, levels, 5);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  const auto worth = [](int orb, std::int64_t bet) { return CoinWorth{.coins = GoldOf(orb, bet)}; };
  for (int orb = kFirstOrb; orb <= kLastOrb; ++orb) looks.push_back(CoinLook(kMachine, {.symbol = orb}, worth));
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<UIEntry_10005>(kMachine);
}

}  // namespace Theme10005
