#include "engine/resources.h"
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

static constexpr const char *kWords = "Words", *kTier = "Tier";

void ShowWorth(const Node& on, int coin, std::int64_t bet) {
  const int tenths = IsValue(coin) ? NumberOf(coin) : 0;
  if (tenths != kMiniTenths && tenths != kMinorTenths) {
    if (Node* const words = on.FindDeep(kWords)) words->Get<Text>()->SetText(WordsOn(coin, bet));
  } else if (Node* const tier = on.FindDeep(kTier)) {
    tier->Get<Image>()->sprite =
        Resources::Load<Sprite>(tenths == kMiniTenths ? "theme10052/coin_MINI" : "theme10052/coin_MINOR");
    tier->SetActive(true);
  }
}

namespace {

// Green and purple coins show how many rows or spins they add. Other coins land without a number.
void Write(const Node& coin, int id) {
  const bool adds = ColorOf(id) == Green || ColorOf(id) == Purple;
  if (Node* const words = coin.FindDeep(kWords)) words->Get<Text>()->SetText(adds ? WordsOn(id, 0) : "");
  if (Node* const tier = coin.FindDeep(kTier)) tier->SetActive(false);
}
void AddParts(Node& root, int symbol) {
  AddSymbolAmount(root, kMachine, symbol, kWords);
  Image* const tier = AddImage(&root, kTier, root.Size());
  tier->rayTarget = false;
  tier->node->SetActive(false);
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
  for (const int symbol : kCoins)
    looks.push_back({.symbol = symbol,
                     .standing =
                         [symbol](Node& root) {
                           AddParts(root, symbol);
                           root.GetOrAdd<CoinOfFair>();
                         },
                     .moving =
                         [symbol](Node& root) {
                           AddParts(root, symbol);
                           root.GetOrAdd<CoinOfFairAnim>();
                         }});
  BlinkOnWin(looks, 1, 11, Blink::Vanish);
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
