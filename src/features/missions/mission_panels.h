#pragma once
// What the panels of the missions are opened with.

#include "api/mission.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

enum class ItemSceneID;
class SystemView;

namespace PlatEvent {
struct ProductInfo;
}

struct UIMissionFrameworkData : UIPanelData {
  PointMissionID type = PointMissionID::None;  // the page; None: the pass
  bool showsLegend = false;                    // its legendary mission, which stands below the others
};
struct UIMissionAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
  std::string title;
};

struct UIGrowthFundMainData : UIPanelData {
  bool needAnim = false;  // it came by itself, for a level that he has just reached
};
msg::Sub<PlatEvent::ProductInfo> GrowthFundProduct();  // none: it isn't sold

// It would sell him once more what he has paid for meanwhile, on another page or on a lost line.
void CloseOncePaid(SystemView& offer, ItemSceneID pass);

struct UIPassBuyLevelOneData : UIPanelData {
  int level = 0;  // that he is at
};
