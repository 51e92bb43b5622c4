#include "slot/machine/coin_symbols.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10017/party.h"
#include "themes/themes.h"

namespace Theme10017 {

namespace {

struct Cfg : PlainCfg {
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{
        .panel = "UIBigWin_10017",
        .music = {"TH10017_big win_bgm", "TH10017_super win_bgm", "TH10017_mega win_bgm", "TH10017_unlimited win_bgm"},
        .calls = {"TH10017_BIG WIN", "TH10017_SUPER WIN", "TH10017_MEGA WIN", "TH10017_UNLIMITED WIN"},
        .end = "TH10017_big_win_end",
        .stands = 0.917F,
        .leaves = 0,
        .leavesLargest = 0};
  }
};

class Entry : public PlainEntry<UITheme_10017, Cfg> {
  void OnInit() override {
    PlainEntry::OnInit();
    SlotSound::Instance().ThemeAudioList["rollup02_end"] = Sound("nicewin_end");
  }
  // Any bet reaches all jackpots.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>&) override {
    constexpr std::size_t kJackpots = 4;
    slot.UnLockJPList.assign(kJackpots, 0);
  }
};

CoinWorth CoinsOf(int symbol, std::int64_t bet) {
  const Reward worth = RewardOf(symbol);
  return {.coins = bet * worth.tenths / 10, .jackpot = worth.jackpot};
}

}  // namespace

void Add() {
  constexpr float kLarge = 164, kFrame = 186;
  static constexpr const char* kShakeParts[] = {"diner_shake_1_1", "diner_shake_2_1", "diner_shake_3_1"};
  AddPictures();
  std::vector<SymbolLook> looks;
  for (const int symbol : kPlainSymbols) looks.push_back({.symbol = symbol, .size = kLarge});
  for (int wild = kWild; wild <= kTripleWild; ++wild) looks.push_back({.symbol = wild, .size = kLarge});
  for (int part = 0; part < kParts; ++part)
    looks.push_back({.symbol = kShake + part, .sprite = kShakeParts[part], .size = kCell});
  looks.push_back({.symbol = kParty, .size = kLarge});
  looks.push_back(CoinLook(kMachine, {.symbol = kCoin, .size = kLarge}, CoinsOf));
  for (const int symbol : kBonusSymbols) looks.push_back({.symbol = symbol, .size = kLarge});
  AddSymbols(kMachine, std::move(looks), {kFrame, kFrame});
  AddTallLook(kMachine, kShakeLook);
  AddPartyLooks();
  AddPlainMachine<Entry>(kMachine);
}

}  // namespace Theme10017
