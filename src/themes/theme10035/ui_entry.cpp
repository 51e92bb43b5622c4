#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10035/ui_theme.h"
#include "themes/themes.h"

namespace Theme10035 {

namespace {

// A symbol that can turn dark with its board. Lions stay bright.
class SavannaSymbol : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { SymbolId = value; }
  void TagMask(int mask) override {
    constexpr Color kBright{1, 1, 1, 1}, kDark{0.36F, 0.3F, 0.42F, 1};
    AbstractSlotSymbol::TagMask(mask);
    if (auto* const picture = node->Get<Image>())
      picture->color = IsLion(SymbolId) ? kBright : Lerp(kBright, kDark, float(mask) / kFullDarkness);
  }
};

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "1024 WAYS"; }
};

}  // namespace

void Add() {
  constexpr float kSymbolSize = 132;  // wide cells have room for large symbols
  constexpr DialogPace kPace = {.inputDelay = 0.583F, .continueDelay = 0},
                       kEndPace = {.inputDelay = 1.333F, .continueDelay = 0},
                       kJackpotPace = {.inputDelay = 0.55F, .exitTime = 0.6F, .continueDelay = 0};
  const auto savanna = [](Node& root) { root.GetOrAdd<SavannaSymbol>(); };
  std::vector<SymbolLook> looks;
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol, .standing = savanna, .size = kSymbolSize});
  for (const int symbol : kWilds) looks.push_back({.symbol = symbol, .standing = savanna, .size = kSymbolSize});
  for (const int symbol : {kMango, kFirstFlower, kFirstFlower + 1, kFirstFlower + 2, kFirstFlower + 3, kJeep})
    looks.push_back({.symbol = symbol, .standing = savanna, .size = kSymbolSize});
  BlinkOnWin(looks, 3, kGrass, Blink::Vanish);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10035, Cfg>>(kMachine, {.meter = 0,
                                                          .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                                                          .jackpotDialogs = {"UIJpDialog_10035"},
                                                          .dialogTimes = {kPace, kEndPace, kJackpotPace},
                                                          .autoPause = {1.6F, 0.5F}});
}

}  // namespace Theme10035
