#include "slot/machine/plain_entry.h"
#include "themes/theme10029/ui_theme.h"
#include "themes/themes.h"

namespace Theme10029 {

namespace {

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "243WAYS"; }
  float GetShowLineTime(const SlotGame& slot) const override { return slot.GetWinLineCount() > 0 ? 3.6F : 1; }
  std::optional<BigWinStyle> BigWins() const override {
    return BigWinStyle{
        .panel = "UIBigWin_10029",
        .music = {"th10029_big win_bgm", "th10029_super win_bgm", "th10029_mega win_bgm", "th10029_unlimited win_bgm"},
        .calls = {"th10029_BIG WIN", "th10029_SUPER WIN", "th10029_MEGA WIN", "th10029_UNLIMITED WIN"},
        .end = "th10029_big_win_end",
        .leaves = 0,
        .leavesLargest = 0};
  }
};

class Entry : public PlainEntry<UITheme_10029, Cfg> {
  std::string BaseBgmName() const override { return Sound("basegan_bgm"); }
  void OnInit() override {
    PlainEntry::OnInit();
    SlotSound::Instance().ThemeAudioList["rollup02_end"] = Sound("nicewin_end");
  }
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockInOrder(slot, levels, 4);
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry>(kMachine);
}

}  // namespace Theme10029
