#pragma once
// Data for opening the bingo card's panels, and the prizes that a card pays.

#include "framework/ui_panel.h"
#include "protocol/PlatData/levels.msg.h"

namespace PlatEvent {
struct Rsp_CollectActiveAward;
}

struct UIRazovoPopData : UIPanelData {
  std::int64_t coin = 0;  // pool of the card, in coins; each prize is a share of the pool
  int lines = 0;
};
struct UIRazovoEndPopData : UIPanelData {
  std::int64_t coinPool = 0;
  std::function<void()> callBack;
};
struct UIRazovoWildGuideData : UIPanelData {
  bool isSpecial = false;  // false: explains the normal wild; true: explains the gold wild
};

// The prizes that a card pays for its completed lines. The last one is for a full card.
struct BingoPrizes {
  msg::Sub<PlatEvent::LevelRushCfg> cfg;
  std::int64_t pool = 0;
  int more = 0;  // percent that are added to each prize, if the player has bought spins for the card

  static constexpr int kNotBought = -1;
  // Returns a card's prizes, which are higher if the player has bought spins.
  // - `product`: the bought pack of spins, 0 or 1, or kNotBought
  static BingoPrizes Of(std::int64_t pool, int product);

  int Steps() const {
    return cfg ? int(std::min(cfg->bingoCfg->bingoLine.size(), cfg->bingoCfg->bonusPool.size())) : 0;
  }
  int LinesOf(int step) const { return cfg->bingoCfg->bingoLine[std::size_t(step)]; }
  std::int64_t CoinsOf(int step) const;
  std::int64_t ForLines(int lines) const;
  std::int64_t Top() const { return Steps() > 0 ? CoinsOf(Steps() - 1) : 0; }
};

// True if the award has spins that the player has bought for a bingo card.
bool BringsSpins(const PlatEvent::Rsp_CollectActiveAward& award);
