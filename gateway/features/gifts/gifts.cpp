// Packs for a special price: for the first purchase, and one that is there every day for those who have bought before.

#include "gateway/features/calendar.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }

// --- The first purchase: offered once a day after a visit to the store ---

constexpr std::int32_t kFirstScene = 6;
constexpr const char *kOffered = "firstGift", *kGroup = "gift group";  // the day on which it was offered

struct Pack {
  std::int32_t itemID, showType;
  double price, originPrice;
  std::int64_t coins, diamonds;
};
constexpr Pack kPacks[] = {{601, 1, 1.99, 31.99, 48'000'000, 200},     {602, 2, 4.99, 124.99, 187'500'000, 500},
                           {603, 3, 9.99, 499.99, 750'000'000, 1'000}, {604, 4, 1.99, 13.99, 21'000'000, 100},
                           {605, 5, 4.99, 49.99, 75'000'000, 250},     {606, 6, 9.99, 159.99, 240'000'000, 500}};

class FirstGift : public MessageTable {
 public:
  explicit FirstGift(const FeatureHost& host) : host_(host) {
    for (const Pack& pack : kPacks) {
      ProductInfo product{.itemID = pack.itemID,
                          .showType = pack.showType,
                          .scene = kFirstScene,
                          .price = pack.price,
                          .originPrice = pack.originPrice};
      product.goods = {GoodsLists::SoldCoins(pack.coins), GoodsLists::SoldDiamonds(pack.diamonds),
                       GoodsLists::VipPointsFor(pack.price)};
      host_.store.Sell(std::move(product));
    }
    On<Req_GetDollarPur>(Lobby(GET_USER_DOLLAR_PUR), [this](GatewayClient& client, const Req_GetDollarPur&) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const bool isOffered = host_.players.Note(player->userID, kOffered) != Today();
      client.Send(Lobby(GET_USER_DOLLAR_PUR),
                  Rsp_GetDollarPur{.pur = player->paid > 0 ? 1 : 0, .dollar = 1, .openStore = isOffered ? 1 : 0});
    });
    On<Req_SetOpenStore>(Lobby(SET_USER_OPEN_STORE), [this](GatewayClient& client, const Req_SetOpenStore&) {
      if (const Player* const player = host_.players.Of(client))
        host_.players.SetNote(player->userID, kOffered, Today());
    });
    // Two groups see it in two ways.
    host_.events.On(kGroup, [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client))
        host_.players.SetNote(player->userID, kGroup, std::to_string(wish.Number()));
    });
    host_.gateway.additions.emplace(Lobby(GET_PLAT_INFO), [this](const GatewayClient& client) {
      const Player* const player = host_.players.Of(client);
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->storeInfo = StoreInfo{.iceAb = player && host_.players.Note(player->userID, kGroup) == "1" ? 1 : 0};
      return msg::Serialize(told);
    });
    host_.gateway.additions.emplace(Lobby(GET_TODAY_ADVERTISEMENT), [](const GatewayClient&) {
      constexpr std::int32_t kBanner = 4001;  // the game shows it to those for whom the pack is
      Rsp_GetAdvertisement banners;
      banners.ad.push_back(TodayAdvertisement{.adID = kBanner, .group = 1, .order = 1});
      return msg::Serialize(banners);
    });
  }

 private:
  std::string Today() const { return std::to_string(Calendar::DayOf(host_.gateway.nowMillis())); }
  const FeatureHost host_;
};

// --- The regular one ---

constexpr std::int32_t kRegularScene = 12, kRegular = 1201;
constexpr double kRegularPrice = 4.99, kTimes = 3;
constexpr std::int64_t kRegularCoins = 22'500'000;

class RegularGift : public MessageTable {
 public:
  explicit RegularGift(const FeatureHost& host) : host_(host), offer_(host, "regular") {
    ProductInfo product{.itemID = kRegular, .showType = 1, .scene = kRegularScene, .price = kRegularPrice};
    product.goods = {GoodsLists::SoldCoins(kRegularCoins), GoodsLists::VipPointsFor(kRegularPrice)};
    host_.store.Sell(std::move(product));
    On<Req_GetRGPackInfo>(Lobby(GET_RGPACK_INFO), [](GatewayClient& client, const Req_GetRGPackInfo&) {
      Rsp_GetRGPackInfo answer{.showType = 1, .showTheme = 1, .multi = kTimes};
      answer.goods = {GoodsLists::Coins(kRegularCoins)};
      client.Send(Lobby(GET_RGPACK_INFO), answer);
    });
    host_.gateway.additions.emplace(Lobby(GET_PLAT_INFO), [this](const GatewayClient& client) {
      constexpr std::int32_t kFrom = 5;
      const Player* const player = host_.players.Of(client);
      Rsp_GetPlatInfo told;
      told.info = UserCommonInfo();
      told.info->userRGPackInfo = UserRGPackInfo{.hide = player && offer_.IsFor(*player, kFrom) ? 0 : 1};
      return msg::Serialize(told);
    });
  }

 private:
  const FeatureHost host_;
  const GiftOffer offer_;
};

}  // namespace

// In files of their own.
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
