#include "api/machines.h"
#include "framework/ui_kit.h"
#include "slot/bars/bars.h"
#include "themes/theme10001/art.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/theme_parts.h"
#include "themes/theme10001/ui_theme.h"
#include "themes/themes.h"

namespace Theme10001 {

namespace {

class UIContent_10001 : public AbstractView {
  void OnInit() override {
    UIKit::OpenPanel<UITheme_10001>(UILevel::Common);
    SendCommand<TableAssetLoadingEndCommand>();
    OpenBottomBar({});
    OpenTopBar();
  }
  void OnShow() override { GetModel<IThemeModel>()->LocalThemeCfg->LoadResAsync(*mResLoader); }
};

class UIEntry_10001 : public MachineEntry<IThemeModel, ThemeModel, IThemeSystem, ThemeSystem, IThemeNet, ThemeNet> {
  std::string BaseBgmName() const override { return "th10001_base_bgm"; }
  void OnStart() override { UIKit::OpenPanel<UIContent_10001>(UILevel::Common); }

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
  AddMachineScene<UIEntry_10001>("10001");
}

}  // namespace Theme10001
