#pragma once
// The data with which the panels of the treasure week are opened.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OpenCorTreasureChest;
}

struct TreasureKindData : UIPanelData {
  int kind = 0;  // 0 to 2: the kind of key, which is also the number of the chest that it opens
};
struct UITreasureMainData : UIPanelData {
  bool isBack = false;  // true: the player comes back from a chest, so no offer is shown again
  // True on the first visit on the day when the chests can be opened. A finger then points at a chest.
  bool isFirst = false;
  bool isDone = false;  // true: only shows the keys just bought, and closes without a press
};
struct TreasureRewardData : TreasureKindData {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct UITreasureTipData : UIPanelData {
  std::function<void()> sureClose;
};
