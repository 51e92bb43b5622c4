#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/large_anim.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10017/party.h"
#include "themes/themes.h"

namespace Theme10017 {

namespace {

struct Cfg : MachineCfg {
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10017", .sounds = "TH10017_", .displayTime = 0.917F, .cut = 1, .exitTime = 0};
  }
};

CoinWorth CoinsOf(int symbol, std::int64_t bet) {
  const Reward worth = RewardOf(symbol);
  return {.coins = bet * worth.tenths / 10, .jackpot = worth.jackpot};
}

}  // namespace

void Add() {
  constexpr float kLargeSize = 164, kFrameSize = 186;
  static constexpr const char* kShakeParts[] = {"diner_shake_1_1", "diner_shake_2_1", "diner_shake_3_1"};
  AddPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol, .size = kLargeSize});
  for (int wild = kWild; wild <= kTripleWild; ++wild) looks.push_back({.symbol = wild, .size = kLargeSize});
  for (int part = 0; part < kParts; ++part)
    looks.push_back({.symbol = kShake + part,
                     .sprite = kShakeParts[part],
                     .moving = [](Node& root) { root.GetOrAdd<LargeAnim>(); },
                     .size = kCell,
                     .picture = "Picture"});
  looks.push_back({.symbol = kParty, .size = kLargeSize});
  looks.push_back(CoinLook(kMachine, {.symbol = kCoin, .size = kLargeSize}, CoinsOf));
  for (const int symbol : kBonusSymbols) looks.push_back({.symbol = symbol, .size = kLargeSize});
  AddSymbols(kMachine, std::move(looks), {kFrameSize, kFrameSize});
  AddTallLook(kMachine, kShakeLook);
  AddPartyLooks();
  AddMachine<MachineEntry<UITheme_10017, Cfg>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
                 .wins = {"win", "win_end", "nice_win", "nicewin_end"},
                 .jackpots = {"Mini Jackpot", "Minor Jackpot", "Major Jackpot", "Grand Jackpot"},
                 .dialogTimes = {.start = {.exitTime = 0.6F},
                                 .collect = {.exitTime = 0.6F},
                                 .jackpot = {.pauseTime = 0.5F, .exitTime = 0.6F}}});
}

}  // namespace Theme10017
