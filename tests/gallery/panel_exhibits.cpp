// Panels that belong to a machine, but that it never opens.

#include "exhibits.h"
#include "framework/ui_kit.h"
#include "shelf.h"
#include "slot/views/ui_big_win.h"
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
