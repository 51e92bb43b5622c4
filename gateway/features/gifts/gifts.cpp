// Offers for the player's first purchase, and a regular gift for players who have bought something before.

#include "api/purchase_scenes.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/groups.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

// --- Packs for the first purchase. They are offered once a day, when the player leaves the store ---

constexpr auto kFirstScene = std::int32_t(ItemSceneID::FGift);
constexpr const char* kOfferDayKey = "firstGift";  // name of a saved value: the day on which the pack was last offered

struct Pack {
  std::int32_t itemID, showType;
  double price, originPrice;
  std::int64_t coins, diamonds;
};
// One half of the players is offered the first three packs, the other half the last three.
constexpr Pack kPacks[] = {{601, 1, 1.99, 31.99, 48'000'000, 200},     {602, 2, 4.99, 124.99, 200'000'000, 500},
                           {603, 3, 9.99, 499.99, 900'000'000, 1'000}, {604, 4, 1.99, 13.99, 21'000'000, 100},
                           {605, 5, 4.99, 49.99, 80'000'000, 250},     {606, 6, 9.99, 159.99, 288'000'000, 500}};

class FirstGift : public FeaturePart {
 public:
  explicit FirstGift(const FeatureHost& host) : FeaturePart(host), groups_(host, "gift group") {
    for (const Pack& pack : kPacks) {
      ProductInfo product{.itemID = pack.itemID,
                          .showType = pack.showType,
                          .scene = kFirstScene,
                          .price = pack.price,
                          .originPrice = pack.originPrice};
      product.goods = {GoodsLists::SoldCoins(pack.coins), GoodsLists::SoldDiamonds(pack.diamonds),
                       GoodsLists::VipPointsFor(pack.price)};
      host_.store.Sell(std::move(product), {}, [](const Player& player) { return player.paid > 0; });
    }
    Answer<Req_GetDollarPur>(GET_USER_DOLLAR_PUR, [this](GatewayClient& client, Player& player, const auto&) {
      const bool isOffered = host_.players.Number(player.userID, kOfferDayKey) < Today();
      client.Send(Lobby(GET_USER_DOLLAR_PUR),
                  Rsp_GetDollarPur{.pur = player.paid > 0 ? 1 : 0, .dollar = 1, .openStore = isOffered ? 1 : 0});
    });
    Answer<Req_SetOpenStore>(SET_USER_OPEN_STORE, [this](GatewayClient&, Player& player, const auto&) {
      host_.players.SaveValue(player.userID, kOfferDayKey, std::to_string(Today()));
    });
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->storeInfo = StoreInfo{.iceAb = groups_.Of(player)};
      return told;
    });
    AddToAnswer(GET_TODAY_ADVERTISEMENT, [](const Player&) {
      // ID of the lobby's banner for this offer, which the game hides when the offer has ended
      constexpr std::int32_t kBanner = 4001;
      Rsp_GetAdvertisement banners;
      banners.ad.push_back(TodayAdvertisement{.adID = kBanner, .group = 1, .order = 1});
      return banners;
    });
  }

 private:
  std::int64_t Today() const { return Calendar::DayOf(host_.gateway.nowMillis()); }
  const Groups groups_;  // decide which three of the six packs a player sees
};

// --- The regular gift ---

constexpr auto kRegularScene = std::int32_t(ItemSceneID::NormalGift);
constexpr std::int32_t kRegular = 1201;
constexpr double kRegularPrice = 4.99, kTimes = 3;
constexpr std::int64_t kRegularCoins = 24'000'000;  // three times the coins that the store sells for this price

class RegularGift : public FeaturePart {
 public:
  explicit RegularGift(const FeatureHost& host) : FeaturePart(host), offer_(host, "regular") {
    ProductInfo product{.itemID = kRegular, .showType = 1, .scene = kRegularScene, .price = kRegularPrice};
    product.goods = {GoodsLists::SoldCoins(kRegularCoins), GoodsLists::VipPointsFor(kRegularPrice)};
    host_.store.Sell(std::move(product));
    Answer<Req_GetRGPackInfo>(GET_RGPACK_INFO, [](GatewayClient& client, Player& player, const auto&) {
      Rsp_GetRGPackInfo answer{.showType = 1, .showTheme = 1, .multi = kTimes};
      answer.goods = {GoodsLists::Coins(kRegularCoins * player.packWorth)};
      client.Send(Lobby(GET_RGPACK_INFO), answer);
    });
    TellAtLogin([this](const Player& player) {
      constexpr std::int32_t kMinLevel = 5;
      Rsp_GetPlatInfo told;
      told.info = UserCommonInfo();
      told.info->userRGPackInfo = UserRGPackInfo{.hide = offer_.IsFor(player, kMinLevel) ? 0 : 1};
      return told;
    });
  }

 private:
  const GiftOffer offer_;
};

}  // namespace

// Defined in other files of this folder, which have no headers.
void AddBoostPack(const FeatureHost& host);
void AddMonthCards(const FeatureHost& host);
void AddRescuePacks(const FeatureHost& host);
void AddRevealPack(const FeatureHost& host);
void AddSpecialPack(const FeatureHost& host);

namespace Gifts {
void Add(const FeatureHost& host) {
  host.gateway.Add<FirstGift>(host);
  host.gateway.Add<RegularGift>(host);
  AddBoostPack(host);
  AddMonthCards(host);
  AddRescuePacks(host);
  AddRevealPack(host);
  AddSpecialPack(host);
}
}  // namespace Gifts
