#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10057/ui_theme.h"
#include "themes/themes.h"

namespace Theme10057 {

namespace {

// One with a plus brings a free spin, too.
class QuickHit : public CoinSymbol {
  void OnShow(int value, SymbolType type) override {
    CoinSymbol::OnShow(value, type);
    node->FindDeep("Plus")->SetActive(value >= kQuickPlus);
  }
};

void AddPlus(Node& on) {
  Text* const plus = AddSymbolText(on, "Plus", 0, 34);
  plus->SetText("+1");
  plus->node->anchoredPosition = {38, 38};
  plus->node->SetSize({50, 44});
  on.GetOrAdd<QuickHit>();
}

// The first level opens the lights of the super games, the others a jackpot each.
class Entry_10057 : public PlainEntry<UITheme_10057> {
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    slot.UnLockBgCoin = levels.empty() ? 0 : levels.front();
    slot.UnLockJPList = {levels.size() > 1 ? levels[1] : 0, levels.size() > 2 ? levels[2] : 0};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(CoinLook(kMachine, {.symbol = kQuick, .standing = AddPlus},
                           [](int symbol, std::int64_t bet) { return CoinWorth{.coins = CoinsOf(symbol, bet)}; }));
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry_10057>(kMachine);
}

}  // namespace Theme10057
