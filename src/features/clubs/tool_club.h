#pragma once

#include "slot/tools/theme_tool_item.h"

// The club's button beside the reels, with the points multiplier of the player's VIP tier.
class ToolClub : public ThemeToolItem {
  void InitUI() override;
  void ChangeState(bool locked) override;
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

  Element<Image> spVip{*this, "spVip"};
  Element<Text> lVipAdd{*this, "lVipAdd"};
};
