#pragma once
// Events of the dream town.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_ColBookFreeReward;
struct Rsp_ColBookRanBoxReward;
struct Rsp_OpenBookNormalBox;
struct Rsp_OpenBookWildBox;
struct Rsp_OutBookBox;
struct Rsp_SetDreamTownGuide;
}  // namespace PlatEvent

struct BuildDreamChangePageEvent {
  int index = 0;
};
struct Rsp_SetDreamTownGuideEvent {
  msg::Sub<PlatEvent::Rsp_SetDreamTownGuide> msg;
};
struct Rsp_OpenBookNormalBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookNormalBox> msg;
};
struct Rsp_OpenBookWildBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookWildBox> msg;
};
struct Rsp_OutBookBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutBookBox> msg;
};
struct Rsp_ColBookFreeRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookFreeReward> msg;
};
struct Rsp_ColBookRanBoxRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookRanBoxReward> msg;
};
