#include "slot/machine/plain_entry.h"
#include "slot/machine/staying_wilds.h"
#include "themes/theme10062/ui_theme.h"
#include "themes/themes.h"

namespace Theme10062 {

class UIEntry_10062 : public PlainEntry<UITheme_10062> {
  std::string BaseBgmName() const override { return Sound("bgm_ng"); }
  void OnInit() override {
    PlainEntry::OnInit();
    SlotSound::Instance().ThemeAudioList = {{"rollup01", Sound("win_line1")},
                                            {"rollup01_end", Sound("win_line1_end")},
                                            {"rollup02", Sound("win_line2")},
                                            {"rollup02_end", Sound("win_line2_end")}};
  }
  // The first level opens the meter, whichever jackpot it stands for.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    slot.UnLockBgCoin = levels.empty() ? 0 : levels.front();
    slot.UnLockJPList = levels;
    slot.UnLockJPList.resize(ZombieLab::kJackpots);
    std::ranges::sort(slot.UnLockJPList);
  }
};

void Add() {
  AddBolts();
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  looks.push_back(StayingWildLook({.symbol = ZombieLab::kAlive}));
  AddSymbols("10062", std::move(looks));
  AddPlainMachine<UIEntry_10062>("10062");
}

}  // namespace Theme10062
