#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10032/link_cfg.h"
#include "themes/theme10032/ui_theme.h"
#include "themes/themes.h"

void AddLinkSymbols(const std::string& number, LockLink::Coins coins, int lastBlinking) {
  const auto worth = [coins](int symbol, std::int64_t bet) {
    const LockLink::Worth read = coins.Of(symbol);
    return CoinWorth{.coins = bet * read.tenths / 10, .jackpot = read.tenths > 0 ? -1 : read.jackpot};
  };
  constexpr const char* kTiers[] = {"MINI", "MINOR", "MAJOR", "GRAND"};
  constexpr float kSize = 84;
  std::vector<SymbolLook> looks;
  for (const int symbol : Theme10032::kSymbols) looks.push_back({.symbol = symbol, .size = kSize});
  looks.push_back(CoinLook(number, {.symbol = Theme10032::kCoin, .size = kSize}, worth));
  for (int jackpot = 0; jackpot < 4; ++jackpot) {
    looks.push_back({.symbol = coins.firstJackpot + jackpot, .size = kSize});
    const auto addTier = [tier = kTiers[jackpot]](Node& root) { AddSymbolText(root, "Tier", 22, 16)->SetText(tier); };
    looks.push_back(CoinLook(
        number, {.symbol = 4000 + 1000 * jackpot, .standing = addTier, .moving = addTier, .size = kSize}, worth));
  }
  BlinkOnWin(looks, 1, lastBlinking, Blink::Vanish);
  AddSymbols(number, std::move(looks), {92, 92});
}

std::string LinkCfg::GetLocalThemeLine() const {
  int ways = 1;
  for (const int rows : LockLink::kHeights) ways *= rows;
  return std::to_string(ways) + " WAYS";
}

namespace Theme10032 {

void Add() {
  AddLinkFrames();
  AddLinkSymbols("10032", kCoins);
  AddMachine<MachineEntry<UITheme_10032, LinkCfg>>("10032", {.hasLockSounds = true,
                                                             .dialogTimes = {.start = {.exitTime = 1},
                                                                             .collect = {.exitTime = 1},
                                                                             .jackpot = {.exitTime = 0.9F},
                                                                             .jackpotMusic = DialogMusic::Fades},
                                                             .autoPause = {2.4F, 1}});
}

}  // namespace Theme10032
