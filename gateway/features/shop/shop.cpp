// The store: packs, free coins, the exchange of points, the chest that four keys open, and coupons.

#include <chrono>
#include <cmath>

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "gateway/features/shop/coupons.h"
#include "gateway/features/shop/shop_products.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/pack_coins.h"

using namespace PlatEvent;
using namespace std::chrono;
using GoodsLists::Thing, GoodsLists::Timed;

namespace {

enum Info { kProp = 1, kGold = 2, kDiamond = 6 };
enum Cfg { kCoins = 1, kDiamonds = 2, kTimed = 4, kThing = 6 };
constexpr std::int32_t kPoints = Define::C_Common::GoodsID::ExchangeCoin,
                       kKeys = Define::C_Common::GoodsID::ShopTreasure,
                       kDreamBox = Define::C_Common::GoodsID::BuidDreamBox_1;

constexpr std::int64_t kFreeCoins = 90'000, kChestCoins = 2'000'000;
constexpr auto kFreePause = 4h;
constexpr int kKeysOfChest = 4;
// A pack brings one dream box for each 8 dollars of its price.
constexpr std::int64_t kForDreamBox = 8;

// Goods that are sold for points. `point`: the price; `limit`: how many a player can buy in a day, -1: no limit.
struct Exchange {
  std::int32_t point, limit;
  GoodsCfg (*goods)();
};
constexpr Exchange kExchanges[] = {
    {50, -1, [] { return GoodsCfg{.type = kCoins, .num = 500'000}; }},
    {100, 5, [] { return GoodsCfg{.type = kDiamonds, .num = 20}; }},
    {150, 3, [] { return Timed(GoodsLists::kDoubleExp, 30min); }},
    {200, 3, [] { return Timed(GoodsLists::kDoubleCoin, 30min); }},
    {250, 2, [] { return Thing(kKeys, 1); }},
    {500, 1, [] { return GoodsCfg{.type = kCoins, .num = 8'000'000}; }},
};

ProductInfo ProductOf(const StorePack& pack) {
  const std::int64_t dollars = std::llround(pack.price);
  const bool isCoins = pack.showType < 200;
  ProductInfo product{
      .itemID = pack.itemID, .showType = pack.showType, .scene = int(ItemSceneID::Shop), .price = pack.price};
  product.goods.push_back(Pro_GoodsInfo{.id = 0, .type = isCoins ? kGold : kDiamond, .num = pack.amount});
  product.goods.push_back(GoodsLists::VipPointsFor(pack.price));
  product.props.push_back(GoodsCfg{.type = isCoins ? kCoins : kDiamonds, .num = pack.amount});
  product.props.push_back(GoodsLists::StorePointsFor(pack.price));
  if (pack.price > 4) product.props.push_back(Thing(kKeys, 1));
  if (pack.price > 4) product.props.push_back(Thing(kDreamBox, (dollars + kForDreamBox - 1) / kForDreamBox));
  if (pack.price > 19) product.props.push_back(GoodsLists::Stamps(pack.price > 49 ? 2 : 1, 3));
  if (pack.price > 9) product.props.push_back(Timed(GoodsLists::kDoubleExp, 3min * dollars));
  return product;
}

class ShopCounter : public FeaturePart {
 public:
  explicit ShopCounter(const FeatureHost& host) : FeaturePart(host), chestOffer_(host, "chest") {
    for (const StorePack& pack : kStorePacks)
      host_.store.Sell(ProductOf(pack), [](Purchase& purchase) {
        purchase.reward.coin = PackCoins(purchase.reward.coin, purchase.order.factor);
        if (purchase.order.sale > 0) purchase.reward.gold = std::int32_t(*purchase.reward.gold * purchase.order.sale);
      });
    host_.store.onPaid.push_back([this](Purchase& purchase) { FillChest(purchase); });
    host_.store.freeCoins = [this](const Player& player) { return FreeCoinsOf(player); };
    host_.store.coupon = [this](const Player& player, int, double) { return CouponOf(player); };
    TellAtLogin(&ShopCounter::LoginData);
    Answer(COLLECT_STORE_FREE_COIN, &ShopCounter::GiveFreeCoins);
    Answer(EXCHANGE_STORE, &ShopCounter::TakePoints);
    Answer(EXCHANGE_STORE_REFRESH, &ShopCounter::Refresh);
    Answer(STORE_OPEN_CHEST, &ShopCounter::OpenChest);
    Answer(CHANGE_COUPON_TAKE_EFFECT, &ShopCounter::ChangeCoupon);
    OnWish("store points",
           [this](Player& player, std::int64_t number) { host_.goods.Add(player, kPoints, int(number)); });
    OnWish("keys", [this](Player& player, std::int64_t number) { host_.goods.Add(player, kKeys, int(number)); });
    OnWish("coupon", [this](Player& player, std::int64_t percent) {
      GiveCoupon(host_, player, GoodsLists::kCoupon, std::int32_t(percent));
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  // --- Data at login ---
  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg();
    told.cfg->storeInfo = StoreInfo();
    told.cfg->storeInfo->storeFreeCoinInfo = FreeCoinsOf(player);
    for (std::int32_t id = 0; const Exchange& exchange : kExchanges) {
      StoreExchangeCfg offer{.id = ++id, .point = exchange.point, .limitNum = exchange.limit};
      offer.cfg.push_back(GoodsLists::Times(exchange.goods(), player.packWorth));
      told.cfg->exchangeCfg.push_back(std::move(offer));
    }
    told.info = UserCommonInfo();
    told.info->userStoreData = DataOf(player);
    if (player.paid == 0) told.info->userStoreData->chestLimitMill = ChestOfferEnd(player);
    return told;
  }

  // --- Free coins ---
  msg::Sub<StoreFreeCoinInfo> FreeCoinsOf(const Player& player) {
    const std::int64_t coins = std::max(free_.ScaleCoins(player, kFreeCoins), kFreeSpins * free_.Spin(player));
    return StoreFreeCoinInfo{.canCollectTime = *freeKept_.Of(player)->canCollectTime,
                             .coin = std::llround(double(coins) * host_.players.vip(player).freeCoins)};
  }
  void GiveFreeCoins(GatewayClient& client, Player& player, const Req_CollectStoreFreeCoin&) {
    const auto free = FreeCoinsOf(player);
    if (free->canCollectTime <= Now()) {
      free->canCollectTime = Now() + milliseconds(kFreePause).count();
      freeKept_.Keep(player, *free);
      free_.End(player);
      host_.players.Pay(client, *free->coin, Players::BalanceReason::ShownLater);
      for (const auto& hear : host_.players.onBonus) hear(player, Players::kFreeCoins);
    }
    // The reply has the next free coins, not those that were just collected.
    client.Send(Lobby(COLLECT_STORE_FREE_COIN),
                Rsp_CollectStoreFreeCoin{.ret = 0, .storeFreeCoinInfo = FreeCoinsOf(player)});
  }

  // --- Points ---

  // Returns the player's data of the store. On a new day, resets how many goods the player has bought for points.
  msg::Sub<UserStoreDataE> DataOf(const Player& player) {
    auto data = data_.Of(player);
    if (data->refreshTime > Now() / 1000) return data;
    data->refreshTime = Calendar::NextDay(Now()) / 1000;
    data->ownLimitNum.clear();
    for (const Exchange& exchange : kExchanges) data->ownLimitNum.push_back(exchange.limit);
    return data;
  }

  void TakePoints(GatewayClient& client, Player& player, const Req_exchangePoint& request) {
    const auto data = DataOf(player);
    const auto place = std::size_t(*request.id) - 1;
    constexpr std::int32_t kNotEnough = 20;
    if (place >= std::size(kExchanges) || request.num < 1) return Refuse(client, EXCHANGE_STORE);
    std::int32_t& left = data->ownLimitNum[place];
    const std::int64_t price = std::int64_t(kExchanges[place].point) * request.num;
    if ((left >= 0 && left < request.num) || host_.goods.Count(player, kPoints) < price)
      return Refuse(client, EXCHANGE_STORE, kNotEnough);
    if (left >= 0) left -= request.num;
    data_.Keep(player, *data);
    host_.goods.Add(player, kPoints, -int(price));
    RewardInfo reward;
    AddTo(reward, GoodsLists::Times(kExchanges[place].goods(), player.packWorth), request.num);
    host_.goods.Give(player, reward);
    client.Send(
        Lobby(EXCHANGE_STORE),
        Rsp_exchangePoint{
            .point = host_.goods.Count(player, kPoints), .id = *request.id, .num = left, .reward = std::move(reward)});
  }
  void Refresh(GatewayClient& client, Player& player, const Req_RefreshExchangeData&) {
    client.Send(Lobby(EXCHANGE_STORE_REFRESH), Rsp_RefreshExchangeData{.data = DataOf(player)});
  }

  // --- The chest ---
  void OpenChest(GatewayClient& client, Player& player, const Req_OpenStoreChest&) {
    if (host_.goods.Count(player, kKeys) < kKeysOfChest) return;
    host_.goods.Add(player, kKeys, -kKeysOfChest);
    RewardInfo reward{.coin = kChestCoins * player.packWorth};
    host_.goods.Give(player, reward);
    client.Send(Lobby(STORE_OPEN_CHEST), Rsp_OpenStoreChest{.reward = std::move(reward)});
  }

  // Returns when the chest's offer for new players ends, in milliseconds, or -1 if there is no offer.
  std::int64_t ChestOfferEnd(const Player& player) const {
    constexpr std::int64_t kLength = milliseconds(96h).count(), kNoOffer = -1;
    const std::int64_t end = player.createTime * 1000 + kLength;
    return chestOffer_.IsFor(player, 1) && end > Now() ? end : kNoOffer;
  }
  void FillChest(Purchase& purchase) {
    const bool isFirst = purchase.player.paid == std::llround(purchase.product.price * 100);
    if (!isFirst || ChestOfferEnd(purchase.player) < 0) return;
    const int missing = kKeysOfChest - host_.goods.Count(purchase.player, kKeys);
    if (missing <= 0) return;
    host_.goods.Add(purchase.player, kKeys, missing);
    AddTo(purchase.reward, Thing(kKeys, missing));
  }

  // --- Coupons ---
  double CouponOf(const Player& player) {
    const auto data = DataOf(player);
    for (const auto& coupon : host_.goods.Timed(player, GoodsLists::kCoupon))
      if (coupon->subPropID == data->couponEffectSubPropID) return *coupon->extInt / 100.0;
    return 0;
  }
  void ChangeCoupon(GatewayClient& client, Player& player, const Req_ChangeCouponTakeEffect& request) {
    const auto data = DataOf(player);
    const auto coupons = host_.goods.Timed(player, GoodsLists::kCoupon);
    const bool isOwned =
        std::ranges::any_of(coupons, [&](const auto& each) { return each->subPropID == request.subPropID; });
    if (isOwned) data->couponEffectSubPropID = *request.subPropID;
    data_.Keep(player, *data);
    client.Send(Lobby(CHANGE_COUPON_TAKE_EFFECT),
                Rsp_ChangeCouponTakeEffect{.subPropID = *data->couponEffectSubPropID});
  }

  const GiftOffer chestOffer_;
  const SeasonWorth free_{host_, "free coins worth"};
  const PlayerRecord<UserStoreDataE> data_{host_.players, "store"};
  const PlayerRecord<StoreFreeCoinInfo> freeKept_{host_.players, "freeCoins"};
};

}  // namespace

// Defined in piggy.cpp, which has no header.
void AddPiggy(const FeatureHost& host);

namespace Shop {
void Add(const FeatureHost& host) {
  host.gateway.Add<ShopCounter>(host);
  AddPiggy(host);
}
}  // namespace Shop
