#include "rules/theme10007/fishing_contest.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10007/ui_theme.h"
#include "themes/themes.h"

namespace Theme10007 {

namespace {

struct FishingGame : FirstGameConfig {
  std::vector<BaseSymbolMultipleConfig> FishMultInfo;
  template <class T>
  using Members = MemberTable<Inherits<FirstGameConfig>, &T::FishMultInfo>;
};

class Cfg : public MachineCfg {
 public:
  void Take(const FishingGame& config) {
    MachineCfg::Take(config);
    HandleLocalSymbolMultipleCfg(config.FishMultInfo);
  }
  std::string GetLocalThemeLine() const override { return "30 LINES"; }
  std::optional<BigWinStyle> BigWins() const override {
    if (GetModel<ISlotGameModel>()->InSocial) return {};  // the win of a contest has the common celebration
    return BigWinStyle{.panel = "theme10007_bigwin",
                       .until = {3.7F, 7.2F, 10.3F, 13.7F},
                       .displayTime = {1.2F, 0.5F, 0.1F, 0.1F},
                       .exitTime = 0,
                       .stages = {{{9, 3.7F}, {29, 3.5F}, {49, 3.3F}}}};
  }
};

}  // namespace

std::int64_t WorthOf(int symbol, std::int64_t bet) {
  constexpr int kCreditsPerBet = 200;
  const std::int64_t worth = bet * AbstractSlotLocalCfg::instance->GetSymbolMult(symbol);
  return Fishing::IsCredit(symbol) ? worth / kCreditsPerBet : worth;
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
  AddMachine<MachineEntry<UITheme_10007, Cfg, FishingGame>>(
      kMachine,
      {.music = "basegame_bgm",
       .jackpotUnlocks = MachineSetup::JackpotUnlocks::Always,
       .wins = {"win", "win_end", "nice_win", "win_end"},
       .jackpots = {"Minor jackpot", "Major jackpot", "Maxi jackpot", "Grand jackpot"},
       .dialogTimes = {.start = {.exitTime = 0.5F}, .collect = {.exitTime = 0.5F}, .jackpot = {.exitTime = 0}}});
}

}  // namespace Theme10007
