#pragma once
// How far the player is in the pyramid, and what waits there.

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

  msg::Sub<PlatEvent::ActivePyramidTreasureCfg> cfg;  // none: it doesn't run
  msg::Sub<PlatEvent::UserPassInfo> player;

  static PyramidPass Now();
  explicit operator bool() const { return cfg && cfg->passCfg && player && cfg->passCfg->levelCfgs.size() > 1; }

  const PlatEvent::PassLevelCfg& Next() const;  // the last one when all are reached
  bool IsAtEnd() const;
  int Points() const;  // since the last level
  int Needed() const;  // for the next one
  std::string Text() const { return IsAtEnd() ? "MAX" : std::to_string(Points()) + "/" + std::to_string(Needed()); }
  float Part() const { return IsAtEnd() ? 1 : float(Points()) / float(std::max(1, Needed())); }

  static std::vector<Goods> RewardOf(const PlatEvent::PassLevelCfg& level, int track);
  bool IsCollected(int level, int track) const;
  struct Gift {
    int level = 0;
    Goods goods;
  };
  std::vector<Gift> Waiting() const;  // reached, and still to be collected

  static double Times();  // by which the current bet multiplies points; 1 outside machines
};
