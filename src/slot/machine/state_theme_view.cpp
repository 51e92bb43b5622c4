#include "slot/machine/state_theme_view.h"

#include "slot/systems/turn.h"

Task<> AbstractThemeView::Handle(RspNotifyCommonSpinEvent event) {
  event.isChangeNext = false;
  GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(event.State);  // the bars show the new state's bet
  return AbstractThemeViewNew::Handle(event);
}

void AbstractThemeView::BoardShown(BoardType type, bool isInit) {
  Board().ControlShow(true);
  if (isInit) AbstractThemeViewNew::BoardShown(type, isInit);
}
