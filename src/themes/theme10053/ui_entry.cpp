#include "slot/machine/coin_symbols.h"
#include "slot/machine/joined_wilds.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10053/ui_theme.h"
#include "themes/themes.h"

namespace Theme10053 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  return {.coins = bet * TenthsOf(symbol) / 10, .jackpot = JackpotOf(symbol)};
}

// Every bet can win all jackpots; only the lights begin with a higher one.
class Entry : public PlainEntry<UITheme_10053> {
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockOnlyMeter(slot, levels.empty() ? 0 : levels.front(), 5);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks = {CoinLook(kMachine, {.symbol = kCoin}, WorthOf), {.symbol = kTrain}};
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  for (int i = 0; i < kJackpotSymbols; ++i) looks.push_back({.symbol = kFirstJackpot + i});
  AddSymbols(kMachine, std::move(looks));
  JoinedWilds::AddLooks(kMachine, kWild);
  AddPlainMachine<Entry>(kMachine);
}

}  // namespace Theme10053
