#pragma once
// Panel data of the missions.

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
  bool showsLegend = false;                    // scrolls down to the legendary mission
};
struct UIMissionAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
  std::string title;
};

struct UIGrowthFundMainData : UIPanelData {
  bool needAnim = false;  // opened by itself, for a level just reached
};
msg::Sub<PlatEvent::ProductInfo> GrowthFundProduct();  // null: it isn't for sale

// Closes an offer once the pass has been paid for, on another page or during a disconnect. Else it could be bought
// twice.
void CloseOncePaid(SystemView& offer, ItemSceneID pass);

struct UIPassBuyLevelOneData : UIPanelData {
  int level = 0;  // the player's current level
};
