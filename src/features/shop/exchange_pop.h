#pragma once

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct UIExchangePopData : UIPanelData {
  msg::Sub<PlatEvent::GoodsCfg> cfg;
  int id = 0;
  int limitNum = -1;  // how many more the player may buy today; -1: no limit
  int price = 0;      // points for one piece
};
