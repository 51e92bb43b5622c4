// Panels that belong to a machine, but that it never opens.

#include "exhibits.h"
#include "framework/ui_kit.h"
#include "shelf.h"
#include "themes/theme10059/prize_dialog.h"

void ShowIdlePanels(Node& stage) {
  Shelf shelf{stage};
  shelf.Add("DrumPrize", [] { UIKit::OpenPanel<Effect_Theme10059_Dialog_Prize>(UILevel::PopUI); });
}
