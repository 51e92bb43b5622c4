#include "rules/theme10007/fishing_contest.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/plain_game.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10007/ui_theme.h"
#include "themes/themes.h"

namespace Theme10007 {

namespace {

struct FishingGame : PlainGame {
  std::vector<BaseSymbolMultipleConfig> FishMultInfo;
  template <class T>
  using Members = MemberTable<Inherits<PlainGame>, &T::FishMultInfo>;
};

class Cfg : public PlainCfg {
 public:
  void Take(const FishingGame& config) {
    PlainCfg::Take(config);
    HandleLocalSymbolMultipleCfg(config.FishMultInfo);
  }
  std::string GetLocalThemeLine() const override { return "30 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "theme10007_bigwin",
                       .until = {3.7F, 7.2F, 10.3F, 13.7F},
                       .stands = {1.2F, 0.5F, 0.1F, 0.1F},
                       .leaves = 0,
                       .stages = {{{9, 3.7F}, {29, 3.5F}, {49, 3.3F}}}};
  }
};

}  // namespace

std::int64_t WorthOf(int symbol, std::int64_t bet) {
  constexpr int kCreditsInBet = 200;
  const std::int64_t worth = bet * AbstractSlotLocalCfg::instance->GetSymbolMult(symbol);
  return Fishing::IsCredit(symbol) ? worth / kCreditsInBet : worth;
}

void Add() {
  using namespace Fishing;
  const auto worth = [](int symbol, std::int64_t bet) { return CoinWorth{.coins = WorthOf(symbol, bet)}; };
  std::vector<SymbolLook> looks = {CoinLook(kMachine, {.symbol = kFirstCoinFish}, worth),
                                   CoinLook(kMachine, {.symbol = kFirstCredit}, worth)};
  const auto points = [](int symbol, std::int64_t) { return CoinWorth{.number = FishingContest::PointsOf(symbol)}; };
  for (int symbol = FishingContest::kFirstFish; symbol <= FishingContest::kBox; ++symbol)
    looks.push_back(CoinLook(kMachine, {.symbol = symbol}, points));
  looks.push_back({.symbol = 0});
  for (int symbol = 1; symbol <= kPlainSymbols; ++symbol) looks.push_back({.symbol = symbol});
  for (int symbol = kFirstFreeFish; symbol <= kLine; ++symbol) looks.push_back({.symbol = symbol});
  for (const int symbol : {kWild, kHookBelow, kHookAbove}) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<PlainEntry<UITheme_10007, Cfg, FishingGame>>(
      kMachine, {.music = "basegame_bgm",
                 .opens = PlainSetup::Opens::Always,
                 .wins = {"win", "win_end", "nice_win", "win_end"},
                 .jackpots = {"Minor jackpot", "Major jackpot", "Maxi jackpot", "Grand jackpot"},
                 .dialogTimes = {.start = {.leaves = 0.5F}, .collect = {.leaves = 0.5F}, .jackpot = {.leaves = 0}}});
}

}  // namespace Theme10007
