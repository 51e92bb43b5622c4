#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10011/ui_theme.h"
#include "themes/themes.h"

namespace Theme10011 {

namespace {

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "60 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigwin_10011",
                       .music = {"th10011_bigwin", "th10011_superwin", "th10011_megawin", "th10011_unlimitedwin"},
                       .calls = {"win_bigwin", "win_superwin", "win_megawin", "win_unlimitedwin"},
                       .end = "th10011_bigwin_end",
                       .displayTime = 1.5F};
  }
};

class TallSymbol : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { SymbolId = value; }
};

// Adds the picture of a tall symbol: a plate over several cells, with one figure for every two cells.
void AddTall(int symbol, int rows, Color tone) {
  constexpr float kMargin = 6;
  const auto build = [=](Node& root) {
    root.SetSize({kCell - kMargin, float(kCell * rows) - kMargin});
    Image* const plate = AddImage(&root, "Plate", root.Size() - Vec2{14, 14});
    plate->color = tone;
    plate->rayTarget = false;
    Image* const rim = AddImage(&root, "Rim", root.Size(), Resources::Load<Sprite>("winframe"));
    rim->keepAspect = rim->rayTarget = false;
    const int figures = std::max(rows / 2, 1);
    for (int i = 0; i < figures; ++i) {
      Node* const picture = Node::Create("Picture" + std::to_string(i), &root);
      picture->SetSize({kCell - kMargin, kCell - kMargin});
      picture->anchoredPosition = {0, float(kCell * rows) * (float(figures - 1) / 2 - float(i)) / float(figures)};
      auto* const figure = picture->Add<Skeleton>();
      figure->sprite = Resources::Load<Sprite>("theme10011/symbol_" + std::to_string(symbol));
      figure->rayTarget = false;
    }
  };
  const std::string name = std::to_string(MergedSymbol(symbol, {1, rows})) + "_" + kMachine;
  Templates::Add("Symbol_" + name, [=](Node& root) { build(root), root.GetOrAdd<TallSymbol>(); });
  Templates::Add("SymbolAnim_" + name, [=](Node& root) { build(root), root.GetOrAdd<AbstractSlotSymbolAnim>(); });
}

}  // namespace

void Add() {
  constexpr float kSize = 82, kFrameSize = 94;
  std::vector<SymbolLook> looks = {{.symbol = kWild}, {.symbol = kBlank}};
  for (const int symbol : kPaying) looks.push_back({.symbol = symbol});
  for (int symbol = kFirstJackpot; symbol <= kOpen; ++symbol) looks.push_back({.symbol = symbol});
  for (int level = 0; level < kLevels; ++level) looks.push_back({.symbol = kBonus + level});
  for (SymbolLook& look : looks) look.size = kSize;
  looks.push_back(CoinLook(kMachine, {.symbol = kFirstCoin, .size = kSize}, [](int symbol, std::int64_t bet) {
    return CoinWorth{.coins = WorthOfCoins(CoinsOf(symbol), bet)};
  }));
  AddSymbols(kMachine, std::move(looks), {kFrameSize, kFrameSize});
  constexpr Color kSky = {0.2F, 0.4F, 0.85F, 1};
  constexpr Color kTones[kLevels] = {{0.5F, 0.28F, 0.14F, 1}, {0.45F, 0.52F, 0.64F, 1}, {0.78F, 0.54F, 0.1F, 1}};
  AddTall(kScatter, kScatterRows, kSky);
  for (int level = 0; level < kLevels; ++level)
    for (int rows = 2; rows <= kRows; ++rows) AddTall(kBonus + level, rows, kTones[level]);
  AddMachine<MachineEntry<UITheme_10011, Cfg>>(
      kMachine,
      {.music = "basegame_bg",
       .jackpots = {"Minijackpot", "Minorjackpot", "Majojackpot", "Maxijackpot", "Grandjackpot"},
       .dialogTimes = {.jackpot = {.pauseTime = 0.5F, .exitTime = 0.6F}, .jackpotMusic = DialogMusic::Fades}});
}

}  // namespace Theme10011
