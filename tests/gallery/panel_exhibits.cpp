// Panels that only this gallery shows. Players never see them.

#include "engine/resources.h"
#include "exhibits.h"
#include "framework/ui_kit.h"
#include "shelf.h"
#include "slot/config/big_win_style.h"
#include "slot/machine/machine_entry.h"
#include "slot/views/ui_big_win.h"
#include "themes/theme10011/idle_panels.h"
#include "themes/theme10021/idle_panels.h"
#include "themes/theme10059/prize_dialog.h"

void ShowIdlePanels(Node& stage) {
  const auto showRam = [] {
    OpenBigWin(UILevel::PopUI, {.type = UIBigWinType::SUPER,
                                .extraMsg = {.totalWin = 12'345'678},
                                .style = BigWinStyle{.panel = "UIBigwin_10034"}});
  };
  Shelf shelf{stage};
  shelf.Add("MineChange", [] { UIKit::OpenPanel<UIBonusChange_10021>(UILevel::PopUI, ChangeData()); });
  shelf.Add("MineMoreGames", [] { UIKit::OpenPanel<UIFreeAddDialog_10021>(UILevel::PopUI, ChangeData()); });
  shelf.Add("MineNumber", [] { UIKit::OpenPanel<UIFreeAdd_10021>(UILevel::PopUI); });
  shelf.Add("MineTimes", [] { UIKit::OpenPanel<UIFreeTimes_10021>(UILevel::PopUI); });
  shelf.Add("MineStart", [] { UIKit::OpenPanel<UIFreeStartAdd_10021>(UILevel::PopUI); });
  shelf.Add("MineFruits", [] { UIKit::OpenPanel<UIFruitPick_10021>(UILevel::PopUI); });
  shelf.Add("DrumPrize", [] { UIKit::OpenPanel<Effect_Theme10059_Dialog_Prize>(UILevel::PopUI); });
  shelf.Add("RamWins", showRam);
}

void ShowThunderPanels(Node& stage) {
  using namespace Theme10011;
  AbstractSlotLocalCfg::Make<MachineCfg>();  // the dialogs below read their times from the machine's configuration
  Node* const effects = Node::Create("Effects", &stage);
  AddImage(effects, "Effect_Theme10011_ReSpinCollect", {340, 340}, Resources::Load<Sprite>("glow"))->rayTarget = false;
  effects->Children().front()->SetActive(false);
  const Ref<UIReSpinAnimNode_10011> collects = effects->Add<UIReSpinAnimNode_10011>();
  const auto respins = [](RespinDialogData::Type type) {
    return [type] {
      RespinDialogData data;
      data.type = type, data.win = 1'234'500;
      UIKit::OpenPanel<UIReSpinDialog_10011>(UILevel::PopUI, std::move(data));
    };
  };
  const auto match = [](bool isSuper) {
    return [isSuper] {
      MatchDialogData data;
      data.isSuper = isSuper;
      UIKit::OpenPanel<UIMatchDialog_10011>(UILevel::PopUI, std::move(data));
    };
  };
  Shelf shelf{stage};
  shelf.Add("Respins", respins(RespinDialogData::NormalStart));
  shelf.Add("SuperRespins", respins(RespinDialogData::SuperStart));
  shelf.Add("RespinsWin", respins(RespinDialogData::Collect));
  shelf.Add("Match", match(false));
  shelf.Add("SuperMatch", match(true));
  shelf.Add("JackpotPick", [] {
    JackpotPickData data;
    data.kinds = {1, 0, 4, 2, 1};
    data.jackpots = {300'000, 600'000, 1'500'000, 30'000'000};
    UIKit::OpenPanel<UIJackpot_10011>(UILevel::PopUI, std::move(data));
  });
  shelf.Add("FallingMedals", [] { UIKit::OpenPanel<UIFruitPick_10011>(UILevel::PopUI); });
  shelf.Add("Collected", [collects] { collects->ShowSymbolEffect({0, -350, 0}); });
}
