#include "features/promotions/jackpot_tiers.h"

#include "api/activities.h"
#include "api/game_app.h"
#include "base/texts.h"
#include "protocol/PlatData/promotions.msg.h"

using namespace PlatEvent;

template <class T>
static msg::Sub<T> OrEmpty(const msg::Sub<T>& data) {
  return data ? data : msg::Sub<T>(T());
}

msg::Sub<DJCfg> JackpotTiers::ConfigOf(CLevel kind) {
  return OrEmpty(GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelCfg<DJCfg>(kind));
}
msg::Sub<UserDJData> JackpotTiers::PlayerDataOf(CLevel kind) {
  return OrEmpty(GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelInfo<UserDJData>(kind));
}

std::string JackpotTiers::PriceOf(const DoubleJackPotCfg& tier) {
  const auto& prices = tier.priceLimit;
  if (prices.empty()) return "";
  const std::string from = "$" + TextOf(prices[0]);
  return prices.size() > 1 ? from + "-$" + TextOf(prices[1]) : from;
}

void JackpotTable::Show(CLevel kind) {
  const auto cfg = JackpotTiers::ConfigOf(kind);
  for (int i = 0; i < kTiers; ++i) {
    row[i]->SetActive(i < int(cfg->cfg.size()));
    if (i >= int(cfg->cfg.size())) continue;
    const DoubleJackPotCfg& tier = *cfg->cfg[i];
    purchase[i]->SetText(JackpotTiers::PriceOf(tier));
    win[i]->SetText(TextOf(*tier.coinMulti) + "X/$" + TextOf(*tier.priceMulti));
  }
}
