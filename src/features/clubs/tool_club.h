#pragma once

#include "slot/tools/theme_tool_item.h"

// The club beside the reels, and how much more its points count by the player's VIP tier.
class ToolClub : public ThemeToolItem {
  void InitUI() override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

  Element<Image> spVip{*this, "spVip"};
  Element<Text> lVipAdd{*this, "lVipAdd"};
};
