#pragma once
// The data with which the missions' panels are opened.

#include "api/mission.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

enum class ItemSceneID;
class SystemView;

namespace PlatEvent {
struct ProductInfo;
struct Rsp_CollectMissionAward;
}  // namespace PlatEvent

struct UIMissionFrameworkData : UIPanelData {
  PointMissionID type = PointMissionID::None;  // the page to open; None: the page of the pass
  bool showsLegend = false;                    // true: scrolls the daily missions down to the legendary one
};
struct UIMissionAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_CollectMissionAward> msg;
  std::string title;
  bool showsStamps = true;  // false: the page shows the stamps later
};

struct UIGrowthFundMainData : UIPanelData {
  bool needAnim = false;  // true: the game opens the panel by itself, to show a level that the player has just reached
};
msg::Sub<PlatEvent::ProductInfo> GrowthFundProduct();  // returns null if the fund isn't for sale

// Closes `offer` once `pass` is paid, so that the player can't pay twice.
void CloseOncePaid(SystemView& offer, ItemSceneID pass);

struct UIPassBuyLevelOneData : UIPanelData {
  int level = 0;  // the player's current level
};
