#pragma once
// Events of the bingo cards.

#include "protocol/message.h"

namespace PlatEvent {
struct LevelRushRecv;
}

struct RspRazovoSpinEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoNormalWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSpecialWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSKipEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct NotifyRazovoBtnClickEvent {};
struct NotifyRazovoBtnLongPressEvent {};
struct NotifyRazovoBuyEvent {
  int spinNum = 0;
};
struct CloseBingoEvent {};
struct CacheBingoIndexEvent {};
