#include "slot/sound/slot_sound.h"
#include "themes/theme10001/art.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "themes/themes.h"

namespace Theme10001 {

namespace {

class UIEntry_10001 : public PlainEntry<UITheme_10001, ThemeLocalCfg, FirstGame> {
  std::string BaseBgmName() const override { return Sound("base_bgm"); }

  void OnInit() override {
    PlainEntry::OnInit();
    SlotSound::Instance().ThemeAudioList = {{"rollup01", Sound("win1")},
                                            {"rollup01_end", Sound("win1end")},
                                            {"rollup02", Sound("win2")},
                                            {"rollup02_end", Sound("win2end")}};
  }
  std::vector<std::string> Preload() const override {
    return {"UIFreeDialog_10001", "UIWheelDialog_10001", "UISuperFreeDialog_10001", "UIJPDialog_10001",
            "UIPayTable_10001",   "UIMap_10001",         "UICollect_10001"};
  }
  // Mini, Minor, the meter, Major, Grand. A shorter list changes nothing.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    if (levels.size() < 5) return;
    slot.UnLockJPList = {levels[0], levels[1], levels[3], levels[4]};
    slot.UnLockBgCoin = levels[2];
  }
};

}  // namespace

void Add() {
  AddPictures(PiggySymbols());
  AddPictures(PiggyPlaces());
  AddSymbols();
  AddPlainMachine<UIEntry_10001>("10001");
}

}  // namespace Theme10001
