#pragma once
// Panel data of the treasure week.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_OpenCorTreasureChest;
}

struct TreasureKindData : UIPanelData {
  int kind = 0;  // the kind of keys, and of their chest
};
struct UITreasureMainData : UIPanelData {
  bool isBack = false;   // opened from a chest: shows no offer again
  bool isFirst = false;  // opened on the day of the chests: a finger points at one
  bool isDone = false;   // shown after a purchase: closes by itself
};
struct TreasureRewardData : TreasureKindData {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct UITreasureTipData : UIPanelData {
  std::function<void()> sureClose;
};
