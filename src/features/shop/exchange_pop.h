#pragma once

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct UIExchangePopData : UIPanelData {
  msg::Sub<PlatEvent::GoodsCfg> cfg;
  int id = 0;
  int limitNum = -1;  // how often still; -1: as often as he likes
  int price = 0;      // in points, for each
};
