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
  static constexpr auto kUntold = "PYRAMID";
  using Goods = msg::Sub<PlatEvent::GoodsCfg>;

  msg::Sub<PlatEvent::ActivePyramidTreasureCfg> cfg;  // null: the pyramid doesn't run
  msg::Sub<PlatEvent::UserPassInfo> player;

  static PyramidPass Now();
  explicit operator bool() const { return cfg && cfg->passCfg && player && cfg->passCfg->levelCfgs.size() > 1; }

  const PlatEvent::PassLevelCfg& Next() const;  // the next level; the last one if all are reached
  bool IsAtEnd() const;
  int Points() const;  // since the last level
  int Needed() const;  // for the next level
  std::string Text() const { return IsAtEnd() ? "MAX" : std::to_string(Points()) + "/" + std::to_string(Needed()); }
  float Part() const { return IsAtEnd() ? 1 : float(Points()) / float(std::max(1, Needed())); }

  static std::vector<Goods> RewardOf(const PlatEvent::PassLevelCfg& level, int track);
  bool IsCollected(int level, int track) const;
  struct Gift {
    int level = 0;
    Goods goods;
  };
  std::vector<Gift> Waiting() const;  // gifts of reached levels that are unclaimed

  static double Times();  // the current bet's multiplier for points; 1 outside machines
};
