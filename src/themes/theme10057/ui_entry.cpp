#include "engine/resources.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10057/ui_theme.h"
#include "themes/themes.h"

namespace Theme10057 {

namespace {

void AddPlus(Node& on) {
  Text* const plus = AddSymbolText(on, "Plus", 0, 34);
  plus->SetText("+1");
  plus->node->anchoredPosition = {38, 38};
  plus->node->SetSize({50, 44});
}

// A quick hit is a symbol that pays by how many land. With a plus sign, it also adds a free spin.
class QuickHit : public CoinSymbol {
  void OnShow(int value, SymbolType type) override {
    CoinSymbol::OnShow(value, type);
    node->FindDeep("Plus")->SetActive(value >= kQuickPlus);
  }
};
// Animates a symbol with a coin value, without its background plate.
class QuickHitAnim : public CoinSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    CoinSymbolAnim::OnInit(column, row, value, type);
    node->FindDeep("Plus")->SetActive(value >= kQuickPlus);
    node->FindDeep(kPlate)->SetActive(false);
  }
};

void BuildStanding(Node& on) {
  AddPlus(on);
  on.GetOrAdd<QuickHit>();
}
void BuildMoving(Node& on) {
  Image* const plate = AddImage(&on, kPlate, {136, 136}, Resources::Load<Sprite>("meter_blue"));
  plate->keepAspect = plate->rayTarget = false;
  plate->node->SetAsFirstSibling();
  AddPlus(on);
  on.GetOrAdd<QuickHitAnim>();
}

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kPayingSymbols) looks.push_back({.symbol = symbol});
  for (const int symbol : kOtherSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook(kMachine,
                           {.symbol = kQuick, .standing = BuildStanding, .moving = BuildMoving, .picture = "Figure"},
                           [](int symbol, std::int64_t bet) { return CoinWorth{.coins = CoinsOf(symbol, bet)}; }));
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10057>>(
      kMachine, {.meter = 0,
                 .wins = {"win", "win_end", "nice_win", "nice win_end"},
                 .jackpot = "mg_quick",
                 .dialogTimes = {.jackpot = {.exitTime = 0.9F}, .jackpotMusic = DialogMusic::Fades},
                 .autoPause = {1.6F, 0.5F}});
}

}  // namespace Theme10057
