#include "slot/machine/plain_entry.h"
#include "themes/theme10010/ui_theme.h"
#include "themes/themes.h"

namespace Theme10010 {

namespace {

class Cfg : public PlainCfg {
  std::string GetLocalThemeLine() const override { return "1024 WAYS"; }
};

class UIEntry_10010 : public PlainEntry<UITheme_10010, Cfg> {
  void OnInit() override {
    PlainEntry::OnInit();
    SlotSound::Instance().ThemeAudioList["rollup02_end"] = Sound("nicewin_end");
  }
  std::string BaseBgmName() const override { return Sound("base_bgm"); }
  // A level for each jackpot.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockInOrder(slot, levels, slot.JpMultiple.size());
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols("10010", std::move(looks));
  AddPlainMachine<UIEntry_10010>("10010");
}

}  // namespace Theme10010
