#pragma once

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct UIHalloweenExchangePopData : UIPanelData {
  msg::Sub<PlatEvent::GoodsCfg> cfg;
  int id = 0;
  int limitNum = -1;  // exchanges left; -1: no limit
  int price = 0;      // gold marbles for one piece

  // The highest number of pieces that the player can exchange at once.
  int MaxCount(int goldMarbles) const {
    constexpr int kMaxAtOnce = 99;
    const int affordable = price > 0 ? goldMarbles / price : 0;
    return std::min(affordable, limitNum == -1 ? kMaxAtOnce : limitNum);
  }
};
