#pragma once

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct UIExchangePopData : UIPanelData {
  msg::Sub<PlatEvent::GoodsCfg> cfg;
  int id = 0;
  int limitNum = -1;  // how often the offer is still available; -1: no limit
  int price = 0;      // in points, for one
};
