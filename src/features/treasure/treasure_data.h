#pragma once
// What the panels of the treasure week are opened with.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OpenCorTreasureChest;
}

struct TreasureKindData : UIPanelData {
  int kind = 0;  // of the keys and their chest
};
struct UITreasureMainData : UIPanelData {
  bool isBack = false;   // from a chest: nothing is advertised again
  bool isFirst = false;  // he was just told that the chests open: a finger points at them
  bool isDone = false;   // he only looks: it goes by itself
};
struct TreasureRewardData : TreasureKindData {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct UITreasureTipData : UIPanelData {
  std::function<void()> sureClose;
};
