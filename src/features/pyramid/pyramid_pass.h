#pragma once
// The player's progress in the pyramid, and its unclaimed gifts.

#include <string>
#include <vector>

#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/promotions.msg.h"

namespace PlatEvent {
struct GoodsCfg;
}

void AddPyramidLabel();

struct PyramidPass {
  static constexpr int kFree = 0, kGold = 1;
  static constexpr auto kRewardTitle = "PYRAMID";
  using Goods = msg::Sub<PlatEvent::GoodsCfg>;

  msg::Sub<PlatEvent::ActivePyramidTreasureCfg> cfg;  // null: the activity doesn't run
  msg::Sub<PlatEvent::UserPassInfo> player;

  static PyramidPass Now();
  explicit operator bool() const { return cfg && cfg->passCfg && player && cfg->passCfg->levelCfgs.size() > 1; }

  const PlatEvent::PassLevelCfg& Next() const;  // the next level; the last one if all are reached
  bool IsAtEnd() const;
  int Points() const;  // points since the last level
  int Needed() const;  // points from the last level to the next
  std::string ProgressText() const {
    return IsAtEnd() ? "MAX" : std::to_string(Points()) + "/" + std::to_string(Needed());
  }
  float Progress() const { return IsAtEnd() ? 1 : float(Points()) / float(std::max(1, Needed())); }

  static std::vector<Goods> RewardOf(const PlatEvent::PassLevelCfg& level, int track);
  bool IsCollected(int level, int track) const;
  struct Gift {
    int level = 0;
    Goods goods;
  };
  std::vector<Gift> Unclaimed() const;  // unclaimed gifts of the levels that the player has reached

  static double Multiplier();  // the current bet's multiplier for points; 1 outside machines
};
