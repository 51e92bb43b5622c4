#pragma once
// What the panels of the missions are opened with.

#include "api/kinds.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

struct UIMissionFrameworkData : UIPanelData {
  PointMissionID type = PointMissionID::None;  // the page; None: the pass
};
struct UIMissionAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
  bool isLegend = false;
};
