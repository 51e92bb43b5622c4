#pragma once

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

struct UIHalloweenExchangePopData : UIPanelData {
  msg::Sub<PlatEvent::GoodsCfg> cfg;
  int id = 0;         // of the offer
  int limitNum = -1;  // exchanges left; -1: no limit
  int price = 0;      // in gold marbles, for one

  // The highest number that the player can take at once.
  int Most(int goldMarbles) const {
    constexpr int kAtOnce = 99;
    const int affordable = price > 0 ? goldMarbles / price : 0;
    return std::min(affordable, limitNum == -1 ? kAtOnce : limitNum);
  }
};
