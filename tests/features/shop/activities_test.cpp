// Tests how other features ask whether one of the server's timed activities is running.

#include "store_fixture.h"

#include "api/activities.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/promotions.msg.h"

namespace {

using namespace PlatEvent;

struct Activities : Buyer {
  Activities() { LogIn(); }
  template <class Cfg, class Info>
  static void Begin(CLevel kind, const Cfg& cfg, const Info& info, int end = 2'000'000'000) {
    Model<IPlatConfig>()->PlatCfg()->activeCfg.push_back(ActiveCCfg{.type = int(kind), .cfg = msg::Serialize(cfg)});
    Model<IPlatModel>()->UserInfo()->userActiveData.push_back(
        ActiveData{.type = int(kind), .data = msg::Serialize(info), .startTime = 1, .endTime = end});
  }
  const Ref<ICLevelSystem> activities = System<ICLevelSystem>();
};

TEST_F(Activities, OnlyTheFirstRunningSaleMultipliesGoods) {
  EXPECT_EQ(activities->GetDoubleSellMult(0, 5), 0);
  ActivePromoCfg both;
  both.cfg = {ActivePromotionCfg{.type = 2, .coinMulti = 1.5, .gemsMulti = 1.25},
              ActivePromotionCfg{.type = 0, .coinMulti = 2}};
  Begin(CLevel::DoubelSell, both, UserActiveData());
  EXPECT_EQ(activities->GetDoubleSellMult(0, 5), 2) << "the last row for coins";
  EXPECT_EQ(activities->GetDoubleSellMult(1, 5), 1.25);

  ActivePromotionOrderCfg order{.orderID = 3};
  order.limitCfg = {ActivePromotionOtherLimitCfg{.priceRange = {0, 5}, .priceMul = 1.2},
                    ActivePromotionOtherLimitCfg{.priceRange = {5, 200}, .priceMul = 3}};
  ActivePromotionOtherCfg bands;
  bands.orderCfg = {std::move(order)};
  Begin(CLevel::MultSell, bands, ActivePromotionOtherData{.orderID = 3});
  for (const auto& [currency, price, mult] : {std::tuple{0, 5., 1.2}, {0, 5.01, 3.}, {0, 0., 3.}, {1, 5., 0.}})
    EXPECT_EQ(activities->GetDoubleSellMult(currency, price), mult) << currency << " " << price;
}

TEST_F(Activities, AllStarsAreCollectedWhenEachReachedLevelIsCollected) {
  ActiveLvCfg levels;
  levels.lvCfg = {ActiveCLevelCfg{.lv = 1}, ActiveCLevelCfg{.lv = 2, .exp = 100}, ActiveCLevelCfg{.lv = 3, .exp = 300}};
  for (const auto& [status, collected] : {std::pair{0b010, false}, {0b110, true}}) {
    Begin(CLevel::Star_Stamp, levels, UserActiveData{.exp = 150, .status = status});
    EXPECT_EQ(activities->IsCLevelStarCollect(CLevel::Star_Stamp), collected) << "the latest entry counts";
  }
  EXPECT_EQ(activities->CLevelEndTime(CLevel::Star_Stamp), 2'000'000'001);
  EXPECT_EQ(activities->CLevelEndTime(CLevel::Lottery), 1) << "over long ago";
}

TEST_F(Activities, TheLotteryIsOverForPlayersWithoutATicket) {
  EXPECT_FALSE(activities->IsActiveOpen(CLevel::Lottery));
  Begin(CLevel::Lottery, ActiveLLotteryCfg(), UserLLotteryData{.progress = 2});
  EXPECT_FALSE(activities->IsActiveOpen(CLevel::Lottery));
  Begin(CLevel::Lottery, ActiveLLotteryCfg(), UserLLotteryData{.progress = 1});
  EXPECT_TRUE(activities->IsActiveOpen(CLevel::Lottery));
}

}  // namespace
