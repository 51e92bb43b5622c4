#pragma once
// The player's progress in the holiday's pass, which has a free, a gold and a diamond track.

#include "api/passes.h"
#include "protocol/PlatData/passes.msg.h"
#include "rules/bits.h"

namespace PlatEvent {
struct GoodsCfg;
struct ProductInfo;
}  // namespace PlatEvent

struct HolidayPass {
  // kType: the pass's number in the server's messages
  // kTracks: number of tracks (free, gold and diamond)
  static constexpr int kType = int(CPassInfo::Halloween), kTracks = 3;
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;

  msg::Sub<PlatEvent::PassInfo> cfg;
  msg::Sub<PlatEvent::UserPassInfo> userPass;

  static HolidayPass Now();
  explicit operator bool() const { return cfg && userPass && cfg->levelCfgs.size() > 2; }

  static Goods GoodsOf(const PlatEvent::PassLevelCfg& level, int track);
  int EndlessLevel() const { return cfg->levelCfgs.back()->lv; }  // its reward can be collected again and again
  bool Owns(int track) const { return track == 0 || HasBit(userPass->plusFlag, track - 1); }
  bool IsReached(int level) const { return level <= userPass->lv; }
  bool IsReceived(int level, int track) const;
  bool IsDue(int level, int track) const;
  float Progress() const;  // progress over all levels, from 0 to 1

  // The product that unlocks the track; null: not for sale.
  static msg::Sub<PlatEvent::ProductInfo> ProductOf(int track);
};
