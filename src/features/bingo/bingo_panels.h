#pragma once
// Panel data of the bingo card, and its prizes.

#include "api/seasonal.h"
#include "framework/ui_panel.h"
#include "protocol/PlatData/levels.msg.h"

namespace PlatEvent {
struct Rsp_CollectActiveAward;
}

struct UIRazovoPopData : UIPanelData {
  std::int64_t coin = 0;  // the card's pool, of which each prize is a share
  int lines = 0;
};
struct UIRazovoEndPopData : UIPanelData {
  std::int64_t coinPool = 0;
  std::function<void()> callBack;
};
struct UIRazovoWildGuideData : UIPanelData {
  bool isSpecial = false;  // true: for the gold wild
};

// What a card pays for its lines, by ladder step. The last step is the full card.
struct BingoPrizes {
  msg::Sub<PlatEvent::LevelRushCfg> cfg;
  std::int64_t pool = 0;
  int more = 0;  // increase by a bought product, in percent

  // The prizes of a card with this pool. `product`: the product bought for the card, 0 or 1, which raises them.
  static constexpr int kNotBought = -1;
  static BingoPrizes Of(std::int64_t pool, int product);

  int Steps() const {
    return cfg ? int(std::min(cfg->bingoCfg->bingoLine.size(), cfg->bingoCfg->bonusPool.size())) : 0;
  }
  int LinesOf(int step) const { return cfg->bingoCfg->bingoLine[std::size_t(step)]; }
  std::int64_t CoinsOf(int step) const;
  std::int64_t ForLines(int lines) const;
  std::int64_t Top() const { return Steps() > 0 ? CoinsOf(Steps() - 1) : 0; }
};

bool BringsSpins(const PlatEvent::Rsp_CollectActiveAward& award);  // true if the award contains bought bingo spins
