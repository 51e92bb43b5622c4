#include "api/machines.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "framework/ui_kit.h"
#include "slot/bars/bars.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10000/theme_parts.h"
#include "themes/theme10000/ui_theme.h"
#include "themes/themes.h"
#include "ui/panels/prefab_loader.h"

namespace Theme10000 {

namespace {

// Loads the machine's screen, and opens the bars around it.
class UIContent_10000 : public AbstractView {
  void OnInit() override {
    mResLoader->Add2Load<Template>("UITheme_10000", [this](bool loaded, Res*) {
      LogInfo("主题加载完毕");
      if (loaded) StartRoutine(PutScreen());
    });
    OpenBottomBar({});
    OpenTopBar();
  }
  void OnShow() override { GetModel<IThemeModel>()->LocalThemeCfg->LoadResAsync(*mResLoader); }

  Task<> PutScreen() {
    co_await NextFrame();
    UIKit::OpenPanel<UITheme_10000>(UILevel::Common);
    LogInfo("实例化完成");
    SendCommand<TableAssetLoadingEndCommand>();
  }
};

class UIEntry_10000 : public MachineEntry<IThemeModel, ThemeModel, IThemeSystem, ThemeSystem, IThemeNet, ThemeNet> {
  void OnStart() override { UIKit::OpenPanel<UIContent_10000>(UILevel::Common); }

  // Jackpots that the server doesn't name are always reached.
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    slot.UnLockJPList = levels;
    slot.UnLockJPList.resize(slot.JpMultiple.size() + 1);
    std::ranges::sort(slot.UnLockJPList);
    slot.UnLockBgCoin = 0;
  }
};

class UISymbol_10000 : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { SymbolId = value; }
};

const SymbolLook kLooks[] = {{0, "theme10000/symbol_20"}, {1}, {2}, {3}, {4}, {5}, {6}, {7}, {8}, {9}, {10}, {11},
                             {SpecialSymbolId::WILD}};

}  // namespace

void Add() {
  for (SymbolLook look : kLooks) {
    look.standing = [](Node& root) { root.GetOrAdd<UISymbol_10000>(); };
    look.moving = [](Node& root) { root.GetOrAdd<AbstractSlotSymbolAnim>(); };
    AddSymbolLook("10000", look);
  }
  AddSymbolFrame("10000", {134, 146});
  AddMachineScene<UIEntry_10000>("10000");
}

}  // namespace Theme10000
