// Sales of the store and the piggy bank, and the lucky wheel, which has a spin for each purchase.

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/activities.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr double kPiggyMore = 1.5, kHolidayPiggyMore = 1.8;
constexpr std::int32_t kShiWu = 20, kProp = 1, kKeys = Define::C_Common::GoodsID::ShopTreasure;

// A sector of the lucky wheel, and its prize.
struct Prize {
  std::int32_t id;
  std::int64_t coins;
  std::int32_t diamonds, vipPoints, keys;
};
constexpr Prize kPrizes[] = {{10, 50'000},       {11, 80'000},   {12, 120'000},   {3007, 0, 100},  {3013, 0, 0, 500},
                             {4001, 0, 0, 0, 1}, {3008, 0, 250}, {21, 1'000'000}, {22, 2'000'000}, {13, 200'000}};

// Sales that multiply the content of all packs by `times`. Only one sale applies at a time.
struct Sale {
  CLevel kind;
  double times;
};
constexpr Sale kSales[] = {{CLevel::HalloweenPromoteShop, 2}, {CLevel::ThreeSell, 1.5}, {CLevel::DoubelSell, 2}};
struct Band {
  // In the sale MultSell, packs that cost more than `above` and at most `upTo` dollars bring `times` as many coins.
  std::int32_t above, upTo;
  double times;
};
constexpr Band kBands[] = {{0, 10, 1.5}, {10, 50, 2}, {50, 1'000, 2.5}};

std::string ConfigOf(const Sale& sale) {
  constexpr std::int32_t kCoinsAndDiamonds = 2;
  ActivePromoCfg cfg;
  cfg.cfg.push_back(ActivePromotionCfg{.type = kCoinsAndDiamonds, .coinMulti = sale.times, .gemsMulti = sale.times});
  return msg::Serialize(cfg);
}
constexpr std::int32_t kOrder = 1;
std::string ConfigOfBands() {
  ActivePromotionOrderCfg order{.orderID = kOrder};
  for (const Band& band : kBands) {
    ActivePromotionOtherLimitCfg row{.priceMul = band.times};
    row.priceRange = {band.above, band.upTo};
    order.limitCfg.push_back(std::move(row));
  }
  ActivePromotionOtherCfg cfg;
  cfg.orderCfg.push_back(std::move(order));
  return msg::Serialize(cfg);
}
std::string ConfigOfWheel() {
  ActiveDreamWheelCfg wheel;
  for (const Prize& prize : kPrizes) wheel.stuffIDs.push_back(prize.id);
  return msg::Serialize(wheel);
}

// Adds a prize of the wheel. Players pay for the spins, so the coins are multiplied like those in packs.
void AddTo(RewardInfo& reward, const Prize& prize, const Player& player) {
  reward.coin += prize.coins * player.packWorth, reward.gold += prize.diamonds;
  const auto add = [&reward](std::int32_t id, std::int32_t type, std::int32_t count) {
    if (count > 0) reward.rewardGoods.push_back(Pro_GoodsInfo{.id = id, .type = type, .num = count});
  };
  add(Goods::kVipPoints, kShiWu, prize.vipPoints);
  add(kKeys, kProp, prize.keys);
}
// Plays the player's remaining spins of the wheel, and sends the prizes by mail.
void SendLeft(const FeatureHost& host, const Player& player, const std::string& standing) {
  const auto wheel = msg::Parse<UserDwData>(standing);
  Rng rng(host.seed);
  RewardInfo left;
  for (std::int32_t spin = 0; wheel && spin < wheel->wheelFreq; ++spin)
    AddTo(left, kPrizes[rng() % std::size(kPrizes)], player);
  Mailbox(host).SendLeft(player, "Lucky wheel", left);
}

class SalesAndWheel : public ActivityPart {
 public:
  explicit SalesAndWheel(const FeatureHost& host) : ActivityPart(host), rng_(host.seed) {
    for (const Sale& sale : kSales)
      Activities::Make(sale.kind, {.config = [&sale](const Player&) { return ConfigOf(sale); }});
    Activities::Make(CLevel::MultSell,
                     {.config = [](const Player&) { return ConfigOfBands(); },
                      .standing = [] { return msg::Serialize(ActivePromotionOtherData{.orderID = kOrder}); }});
    for (const auto& [kind, more] :
         {std::pair(CLevel::SavePromotion, kPiggyMore), std::pair(CLevel::HalloweenPromotePig, kHolidayPiggyMore)})
      Activities::Make(kind, {.config = [more = more](const Player&) {
                         return msg::Serialize(ActiveSavePromotionCfg{.coinMulti = more});
                       }});
    Activities::Make(CLevel::Clevel_wheel, {.config = [](const Player&) { return ConfigOfWheel(); }, .over = SendLeft});
    OnCollect(CLevel::Clevel_wheel, [this](auto& client, Player& player, const auto&) { SpinWheel(client, player); });
    Answer<Req_RefreshActive>(REFRESH_ACTIVE_CFG_DATA, [this](GatewayClient& client, Player& player, const auto&) {
      client.Send(Lobby(REFRESH_ACTIVE_CFG_DATA), *activities_.Load(player));
    });
    // Adds a banner to the lobby for each running activity, with two exceptions:
    //   - kInMachines: these activities never get a banner, because players only see them in machines
    //   - kOfTheGame: these activities get a banner only as the event of the day
    AddToAnswer(GET_TODAY_ADVERTISEMENT, [this](const Player& player) {
      constexpr std::int32_t kFirstActivity = 3000;
      Rsp_GetAdvertisement banners;
      const auto all = activities_.Load(player);
      constexpr CLevel kInMachines[] = {CLevel::NewLevelRush, CLevel::GroupRank, CLevel::Pyramid};
      constexpr CLevel kOfTheGame[] = {CLevel::Legend, CLevel::SavePromotion, CLevel::RepeatWin,
                                       CLevel::HalloweenPromotePig, CLevel::HalloweenPromoteShop};
      const CLevel today = EventDays::OfDay(Calendar::DayOf(host_.gateway.nowMillis())).activity;
      for (const auto& each : all->activeData) {
        const CLevel kind{*each->type};
        const bool isOfToday = kind == today;
        if ((isOfToday || std::ranges::count(kOfTheGame, kind) == 0) && std::ranges::count(kInMachines, kind) == 0)
          banners.ad.push_back(TodayAdvertisement{
              .adID = kFirstActivity + each->type, .group = 1, .order = isOfToday ? 0 : 1 + *each->type});
      }
      return banners;
    });
    Before(GET_PLAT_INFO, [this](const Player& player) { activities_.Configure(player); });
    TellAtLogin([this](const Player& player) {
      const auto all = activities_.Load(player);
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->activeCfg = all->cfg;
      told.info = UserCommonInfo();
      told.info->userActiveData = all->activeData;
      return told;
    });
    host_.store.sale = [this](const Player& player, int currency, double price) {
      // Takes the better one of two sales: the current one, and one that has just ended but may still be on the screen.
      return std::max(SaleFor(player, currency, price, &Activities::Runs),
                      SaleFor(player, currency, price, &Activities::IsStillShown));
    };
    host_.store.piggySale = [this](const Player& player) {
      return activities_.IsStillShown(player, CLevel::HalloweenPromotePig) ? kHolidayPiggyMore - 1
             : activities_.IsStillShown(player, CLevel::SavePromotion)     ? kPiggyMore - 1
                                                                           : 0;
    };
    host_.store.onPaid.push_back([this](Purchase& purchase) {
      if (purchase.product.scene == int(ItemSceneID::Shop)) AddSpins(purchase.player, 1);
    });
    OnWish("activity", [this](Player& player, const Wish& wish) {
      const std::int64_t days = wish.Number(1);
      activities_.Begin(player, CLevel(wish.Number()),
                        days > 0 ? host_.gateway.nowMillis() / 1000 + days * kDaySeconds : 0);
      if (GatewayClient* const client = host_.goods.ClientOf(player))
        client->Send(Lobby(REFRESH_ACTIVE_CFG_DATA), *activities_.Load(player));
    });
    OnWish("spins", [this](Player& player, const Wish& wish) { AddSpins(player, int(wish.Number())); });
  }

 private:
  double SaleFor(const Player& player, int currency, double price,
                 bool (Activities::*holds)(const Player&, CLevel) const) const {
    if ((activities_.*holds)(player, CLevel::MultSell)) {
      const auto* const band =
          std::ranges::find_if(kBands, [price](const Band& each) { return price > each.above && price <= each.upTo; });
      return currency != 0 || band == std::end(kBands) ? 0 : band->times;
    }
    for (const Sale& sale : kSales)
      if ((activities_.*holds)(player, sale.kind)) return sale.times;
    return 0;
  }

  // --- The wheel ---
  void AddSpins(const Player& player, int spins) {
    const auto wheel = activities_.Standing<UserDwData>(player, CLevel::Clevel_wheel);
    if (!wheel) return;
    wheel->wheelFreq += spins;
    activities_.Change(player, CLevel::Clevel_wheel, *wheel);
  }
  void SpinWheel(GatewayClient& client, Player& player) {
    const auto wheel = activities_.Standing<UserDwData>(player, CLevel::Clevel_wheel);
    if (!wheel || wheel->wheelFreq < 1) return;
    AddSpins(player, -1);
    const Prize& prize = kPrizes[rng_() % std::size(kPrizes)];
    RewardInfo reward;
    AddTo(reward, prize, player);
    host_.goods.Give(player, reward);
    Award(client, CLevel::Clevel_wheel, std::move(reward),
          msg::Serialize(DreamWheelCollectReward{.stuffID = prize.id}));
  }

  Rng rng_;
};

}  // namespace

// Defined in jackpots.cpp, lottery.cpp and offer_chain.cpp.
void AddJackpots(const FeatureHost& host);
void AddLottery(const FeatureHost& host);
void AddOfferChain(const FeatureHost& host);

namespace Promotions {
void Add(const FeatureHost& host) {
  host.gateway.Add<SalesAndWheel>(host);
  AddJackpots(host);
  AddLottery(host);
  AddOfferChain(host);
}
}  // namespace Promotions
