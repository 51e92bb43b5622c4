#pragma once
// How far the player is in the holiday's pass, and what it offers.

#include "api/passes.h"
#include "protocol/PlatData/passes.msg.h"
#include "rules/bits.h"

namespace PlatEvent {
struct GoodsCfg;
struct ProductInfo;
}  // namespace PlatEvent

struct HolidayPass {
  static constexpr int kType = int(CPassInfo::Halloween), kTracks = 3;  // free, gold, diamond
  using Goods = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;

  msg::Sub<PlatEvent::PassInfo> cfg;
  msg::Sub<PlatEvent::UserPassInfo> his;

  static HolidayPass Now();
  explicit operator bool() const { return cfg && his && cfg->levelCfgs.size() > 2; }

  static Goods GoodsOf(const PlatEvent::PassLevelCfg& level, int track);
  int Last() const { return cfg->levelCfgs.back()->lv; }  // the one that comes again and again
  bool Owns(int track) const { return track == 0 || HasBit(his->plusFlag, track - 1); }
  bool IsReached(int level) const { return level <= his->lv; }
  bool IsReceived(int level, int track) const;
  bool IsDue(int level, int track) const;
  float Part() const;  // of the way to the last level

  static msg::Sub<PlatEvent::ProductInfo> Offer(int track);  // that opens the track; none: it isn't sold
};
