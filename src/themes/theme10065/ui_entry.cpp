#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10065/cash_symbols.h"
#include "themes/theme10065/ui_theme.h"
#include "themes/themes.h"

namespace Theme10065 {

// The dinosaur's animations: landing, waiting, winning and losing.
static AssetRef<ClipSet> DinosaurMotions() {
  using enum AnimationClip::What;
  auto motions = std::make_shared<ClipSet>();
  motions->clips = {
      {.name = "start",
       .length = 0.5F,
       .tracks = {{Scale, {{0, {0.6F, 0.6F, 1}}, {0.25F, {1.2F, 1.1F, 1}}, {0.5F, {1, 1, 1}}}, {}}}},
      {.name = "expectation",
       .length = 0.8F,
       .tracks = {{Rotation, {{0, {}}, {0.2F, {0, 0, 7}}, {0.6F, {0, 0, -7}}, {0.8F, {}}}, {}},
                  {Scale, {{0, {1, 1, 1}}, {0.4F, {1.08F, 1.08F, 1}}, {0.8F, {1, 1, 1}}}, {}}}},
      {.name = "win1",
       .length = 0.7F,
       .tracks = {{Position, {{0, {}}, {0.3F, {0, 26, 0}}, {0.6F, {}}, {0.7F, {}}}, {}},
                  {Rotation, {{0, {}}, {0.3F, {0, 0, 10}}, {0.6F, {}}, {0.7F, {}}}, {}},
                  {Scale, {{0, {1.1F, 0.9F, 1}}, {0.3F, {1.1F, 1.2F, 1}}, {0.7F, {1.1F, 0.9F, 1}}}, {}}}},
      {.name = "lose",
       .length = 2,
       .tracks = {{Position, {{0, {}}, {0.4F, {0, -12, 0}}, {1.7F, {0, -12, 0}}, {2, {}}}, {}},
                  {Rotation, {{0, {}}, {0.4F, {0, 0, 24}}, {1.7F, {0, 0, 24}}, {2, {}}}, {}},
                  {Scale, {{0, {1, 1, 1}}, {0.4F, {0.9F, 0.8F, 1}}, {1.7F, {0.9F, 0.8F, 1}}, {2, {1, 1, 1}}}, {}}}},
      {.name = "loop",
       .length = 2.4F,
       .tracks = {{Scale, {{0, {1, 1, 1}}, {1.2F, {0.985F, 1.025F, 1}}, {2.4F, {1, 1, 1}}}, {}}}}};
  return motions;
}

// Adds the looks of the eggs. An egg may show coins, or a jackpot.
static void AddEggs(std::vector<SymbolLook>& looks) {
  constexpr const char* kTiers[] = {"MINI", "MINOR", "MAJOR", "MEGA", "GRAND"};
  static constexpr const char* kPictures[] = {"theme10065/symbol_2000", "theme10065/symbol_3000",
                                              "theme10065/symbol_4000"};
  for (int egg = 0; egg < int(std::size(kEggs)); ++egg) {
    looks.push_back(CoinLook("10065", {.symbol = kEggs[egg]}, [](int symbol, std::int64_t bet) {
      return CoinWorth{.coins = bet * (symbol % 1000) / 10};
    }));
    for (int tier = 0; tier < int(std::size(kTiers)); ++tier)
      looks.push_back({.symbol = JackpotEgg(egg, tier), .sprite = kPictures[egg], .caption = kTiers[tier]});
  }
}

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) {
    looks.push_back({.symbol = symbol});
    if (symbol == kDinosaur) looks.back().picture = "Pose", looks.back().clips = DinosaurMotions();
  }
  for (const int symbol : {kCoin, kGem}) looks.push_back(CashLook(symbol));
  AddEggs(looks);
  BlinkOnWin(looks, 2, 9, Blink::Vanish);
  AddSymbols("10065", std::move(looks));
  AddMachine<MachineEntry<UITheme_10065>>(
      "10065",
      {.jackpotUnlocks = MachineSetup::JackpotUnlocks::OneMore,
       .jackpot = "",
       .jackpots = {"mini_jackpots", "minor_jackpots", "major_jackpots", "mega_jackpots", "grand_jackpots"},
       .jackpotDialogs = {"Effect_10065_JP_Dialog_MINI", "Effect_10065_JP_Dialog_MINOR", "Effect_10065_JP_Dialog_MAJOR",
                          "Effect_10065_JP_Dialog_MEGA", "Effect_10065_JP_Dialog_GRAND"},
       .dialogTimes = {.collect = {.exitTime = 1.6F},
                       .jackpot = {.inputDelay = 0.75F, .exitTime = 0.75F, .continueDelay = 0}},
       .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10065
