#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10052/ui_theme.h"
#include "themes/themes.h"
#include "ui/coins/coins.h"

using namespace BalloonFair;

namespace Theme10052 {

std::string WordsOn(int coin, std::int64_t bet) {
  constexpr int kDigits = 3;
  const int number = NumberOf(coin), color = ColorOf(coin);
  if (number == 0) return "";
  if (color == Green || color == Purple) return "+" + std::to_string(number);
  return Coins::TransSymbolValue(bet * number / 10, kDigits);
}

namespace {

constexpr const char* kWords = "Words";

void Write(const Node& coin, int id) {
  if (Node* const words = coin.FindDeep(kWords)) words->Get<Text>()->SetText(WordsOn(id, StateBet()));
}
class CoinOfFair : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override {
    SymbolId = value;
    Write(*node, value);
  }
};
class CoinOfFairAnim : public AbstractSlotSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    Write(*node, value);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back({.symbol = kMini, .sprite = "theme10052/coin_MINI"});
  looks.push_back({.symbol = kMinor, .sprite = "theme10052/coin_MINOR"});
  for (const int symbol : kCoins)
    looks.push_back({.symbol = symbol,
                     .standing =
                         [symbol](Node& root) {
                           AddSymbolAmount(root, kMachine, symbol, kWords);
                           root.GetOrAdd<CoinOfFair>();
                         },
                     .moving =
                         [symbol](Node& root) {
                           AddSymbolAmount(root, kMachine, symbol, kWords);
                           root.GetOrAdd<CoinOfFairAnim>();
                         }});
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10052>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::OneMore,
                 .wins = {"win", "win_end", "nicewin", "nicewin_end"},
                 .jackpot = "jp_music",
                 .jackpots = {"MiniJP", "MinorJP", "MajorJP", "SuperJP", "GrandJP", "SuperGrandJP"},
                 .jackpotDialogs = {"Effect_Theme10052_JP_Dialog_MINI", "Effect_Theme10052_JP_Dialog_MINOR",
                                    "Effect_Theme10052_JP_Dialog_MAJOR", "Effect_Theme10052_JP_Dialog_SUPER",
                                    "Effect_Theme10052_JP_Dialog_GRAND", "Effect_Theme10052_JP_Dialog_SUPER_GRAND"},
                 .dialogTimes = {.start = {.exitTime = 1}, .jackpot = {.inputDelay = 0.75F, .exitTime = 1.033F}},
                 .autoPause = {1.6F, 0.5F}});
}

}  // namespace Theme10052
