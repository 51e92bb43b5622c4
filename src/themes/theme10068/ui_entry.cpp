#include "engine/resources.h"
#include "rules/theme10068/genies.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10068/ui_theme.h"
#include "themes/themes.h"

namespace Theme10068 {

namespace {

// A coin that may be on fire.
class Coin : public CoinSymbolAnim {
  void OnInit(int column, int row, int value, SymbolType type) override {
    CoinSymbolAnim::OnInit(column, row, value, type);
    node->Find("Fire")->SetActive(false);
  }
};

SymbolLook BurningCoin() {
  const WorthOf worth = [](int symbol, std::int64_t bet) { return CoinWorth{.coins = Genies::Worth(symbol, bet)}; };
  SymbolLook look = CoinLook(kMachine, {.symbol = kCoin}, worth);
  look.picture = "Figure";
  look.moving = [worth](Node& root) {
    constexpr Vec2 kFireSize{150, 150};
    constexpr float kFireY = 10;
    Image* const fire = AddImage(&root, "Fire", kFireSize, Resources::Load<Sprite>("🔥"));
    fire->rayTarget = false;
    fire->node->SetAsFirstSibling();
    fire->node->anchoredPosition = {0, kFireY};
    AddSymbolAmount(root, kMachine, kCoin);
    root.GetOrAdd<Coin>()->worth = worth;
  };
  return look;
}

class Wild : public AbstractSlotSymbolAnim {
  int heard_ = 0;

  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    heard_ = 0;
  }
  using AbstractSlotSymbolAnim::OnInit;
  void OnShowWin() override {
    constexpr int kMaxSounds = 2;
    constexpr float kSoundInterval = 0.1F;
    if (heard_++ < kMaxSounds) SlotSound::Instance().PlaySoundWithInterval("th10068_change_wind", kSoundInterval);
    AbstractSlotSymbolAnim::OnShowWin();
  }
};

class Cfg : public MachineCfg {
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{.panel = "UIBigWin_10068",
                       .sounds = "th10068_",
                       .end = "th10068_Big_win_end",
                       .displayTime = 0.667F,
                       .cut = 1.1F,
                       .exitTime = 0};
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (int symbol = 0; symbol < kSymbols; ++symbol) looks.push_back({.symbol = symbol});
  looks.push_back({.symbol = kWild, .moving = [](Node& root) { root.Add<Wild>(); }});
  for (int genie = 0; genie < Genies::kGenies; ++genie) looks.push_back({.symbol = Genies::kFirstCall + genie});
  for (int jackpot = 0; jackpot < Genies::kJackpots; ++jackpot)
    looks.push_back({.symbol = Genies::kFirstJackpot + jackpot});
  looks.push_back(BurningCoin());
  BlinkOnWin(looks, 5, 10);
  AddSymbols(kMachine, std::move(looks));
  AddMachine<MachineEntry<UITheme_10068, Cfg>>(
      kMachine, {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Sorted,
                 .meter = 2,
                 .jackpot = "jackpot_music",
                 .jackpots = {"26", "25", "24", "23", "22"},
                 .jackpotDialogs = {"Effect_Theme10068_JP_Tanchuang_Mini", "Effect_Theme10068_JP_Tanchuang_Minor",
                                    "Effect_Theme10068_JP_Tanchuang_Major", "Effect_Theme10068_JP_Tanchuang_Mega",
                                    "Effect_Theme10068_JP_Tanchuang_Grand"},
                 .dialogTimes = {.start = {.inputDelay = 2, .continueDelay = 0},
                                 .collect = {.inputDelay = 0.5F, .continueDelay = 0},
                                 .jackpot = {.inputDelay = 0.5F, .exitTime = 1, .continueDelay = 0}},
                 .autoPause = {3.2F, 0.5F}});
}

}  // namespace Theme10068
