#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10016/ui_theme.h"
#include "themes/themes.h"

namespace Theme10016 {

namespace {

CoinWorth WorthOf(int symbol, std::int64_t bet) {
  if (const int tickets = TicketsOf(symbol); tickets > 0) return {.coins = WorthOfTickets(tickets, bet)};
  const Coin coin = CoinOf(symbol);
  return {.coins = bet * coin.tenths / 10, .jackpot = coin.jackpot};
}

class Cfg : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "60 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigwin_10016",
                       .music = {"th10016_bigwin", "th10016_superwin", "th10016_megawin", "th10016_unlimitedwin"},
                       .calls = {"Big Win", "Super Win", "Mega Win", "Unlimited Win"},
                       .end = "th10016_bigwin_end",
                       .displayTime = 1.5F,
                       .inputEndsBefore = 1};
  }
};

// The machine has no sounds for its jackpots, so common sounds announce them.
class Entry : public MachineEntry<UITheme_10016, Cfg> {
  void OnInit() override {
    constexpr const char* kCalls[] = {"Minor Jackpot", "Major Jackpot", "Grand Jackpot"};
    MachineEntry::OnInit();
    for (std::size_t i = 0; i < std::size(kCalls); ++i)
      SlotSound::Instance().ThemeAudioList["jackpot" + std::to_string(i)] = kCalls[i];
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks = {{.symbol = kWild},
                                   CoinLook(kMachine, {.symbol = kCoin}, WorthOf),
                                   CoinLook(kMachine, {.symbol = kTicket}, WorthOf)};
  for (const int symbol : kPaying) looks.push_back({.symbol = symbol});
  for (int i = 0; i < kPots; ++i) looks.push_back({.symbol = kFirstPot + i});
  AddSymbols(kMachine, std::move(looks));
  for (int symbol = 1; symbol <= kBest; ++symbol)
    for (int reels = 3; reels <= kColumns; ++reels) AddMergedLook(kMachine, symbol, {reels, kRows});
  AddMachine<Entry>(kMachine, {.music = "ngBgm",
                               .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                               .dialogTimes = {.jackpotMusic = DialogMusic::Fades},
                               .autoPause = {2.4F, 1}});
}

}  // namespace Theme10016
