// The piggy bank: each bet puts coins into two pigs. The player pays to get a pig's coins.

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/shop/coupons.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/piggy_bank.h"

using namespace PlatEvent;

namespace {

constexpr auto kScene = std::int32_t(ItemSceneID::Bank);
constexpr std::int32_t kCoinPig = 1, kNoCoupon = -1;

struct Pig {
  std::int32_t itemID, big;
  double price;
  // Coins in an empty and in a full pig, for players at level 1.
  std::int64_t minCoins, maxCoins;
  std::int64_t stakesPerCoin;  // the pig gets one coin for this many coins that the player bets
  const char* name;            // in the names of the player's saved values
};
constexpr Pig kPigs[] = {{401, 1, 2.99, 4'500'000, 9'000'000, 10, "smallPig"},
                         {402, 2, 9.99, 18'000'000, 36'000'000, 3, "bigPig"}};
constexpr const char* kCouponNote = "piggyCoupon";
constexpr double kFirstGain = 0.5;

class PiggyBank : public FeaturePart {
 public:
  explicit PiggyBank(const FeatureHost& host) : FeaturePart(host) {
    for (const Pig& pig : kPigs) {
      ProductInfo product{.itemID = pig.itemID, .showType = pig.big, .scene = kScene, .price = pig.price};
      product.goods.push_back(GoodsLists::VipPointsFor(pig.price));
      host_.store.Sell(std::move(product), [this, &pig](Purchase& purchase) {
        purchase.reward.coin = CoinsOfPig(CoinsIn(purchase.player, pig), purchase.order.pig);
        Keep(purchase.player.userID, pig, 0);
        host_.players.SaveValue(purchase.player.userID, OpenedNote(pig), "1");
      });
    }
    host_.store.piggyGain = [this](const Player& player, int itemID) {
      const Pig* const pig = std::ranges::find(kPigs, itemID, &Pig::itemID);
      return (pig != std::end(kPigs) && !HasOpened(player, *pig) ? kFirstGain : 0) + CouponOf(player);
    };
    host_.players.onStake.push_back([this](const Player& player, std::int64_t coins) {
      for (const Pig& pig : kPigs)
        Keep(player.userID, pig, std::min(MaxSavings(player, pig), Savings(player, pig) + coins / pig.stakesPerCoin));
    });
    Answer(GET_SAVE_INFO, &PiggyBank::Tell);
    Answer<Req_ChangeSaveCouponTakeEffect>(CHANGE_SAVE_COUPON_EFFECT, [this](GatewayClient& client, Player& player,
                                                                             const auto& request) {
      host_.players.SaveValue(player.userID, kCouponNote, std::to_string(*request.subPropID));
      client.Send(Lobby(CHANGE_SAVE_COUPON_EFFECT), Rsp_ChangeSaveCouponTakeEffect{.subPropID = *request.subPropID});
    });
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.info = UserCommonInfo();
      told.info->userSaveInfo = UserSaveInfo{.couponEffectSubPropID = InEffect(player)};
      return told;
    });
    OnWish("pig full", [this](Player& player, const Wish&) {
      for (const Pig& pig : kPigs) Keep(player.userID, pig, MaxSavings(player, pig));
    });
    OnWish("pig coupon", [this](Player& player, const Wish& wish) {
      GiveCoupon(host_, player, GoodsLists::kPigCoupon, std::int32_t(wish.Number()));
    });
  }

 private:
  static std::int64_t MinCoinsIn(const Player& player, const Pig& pig) { return pig.minCoins * player.packWorth; }
  static std::int64_t MaxSavings(const Player& player, const Pig& pig) {
    return (pig.maxCoins - pig.minCoins) * player.packWorth;
  }
  // What bets have put on top of the least sum. Older versions saved both as one number.
  std::int64_t Savings(const Player& player, const Pig& pig) {
    const std::int64_t before = host_.players.Number(player.userID, pig.name) - MinCoinsIn(player, pig);
    const std::int64_t savings =
        host_.players.Number(player.userID, SavingsNote(pig), std::max<std::int64_t>(before, 0));
    return std::min(savings, MaxSavings(player, pig));
  }
  std::int64_t CoinsIn(const Player& player, const Pig& pig) { return MinCoinsIn(player, pig) + Savings(player, pig); }
  void Keep(std::int64_t userID, const Pig& pig, std::int64_t coins) {
    host_.players.SaveValue(userID, SavingsNote(pig), std::to_string(coins));
  }
  static std::string SavingsNote(const Pig& pig) { return pig.name + std::string("Savings"); }
  static std::string OpenedNote(const Pig& pig) { return std::string("opened ") + pig.name; }
  bool HasOpened(const Player& player, const Pig& pig) {
    return host_.players.Number(player.userID, OpenedNote(pig)) != 0;
  }

  void Tell(GatewayClient& client, Player& player, const Req_SaveInfo&) {
    Rsp_SaveInfo answer;
    for (const Pig& pig : kPigs) {
      const std::int64_t coins = CoinsIn(player, pig);
      SaveProductInfo info{.big = pig.big,
                           .isReachMax = Savings(player, pig) >= MaxSavings(player, pig) ? 1 : 0,
                           .type = kCoinPig,
                           .addCoin = coins,
                           .breakFirst = HasOpened(player, pig),
                           .breakGain = kFirstGain};
      info.productInfo = ProductInfo{.itemID = pig.itemID, .showType = pig.big, .scene = kScene, .price = pig.price};
      answer.saveProductInfo.push_back(std::move(info));
    }
    client.Send(Lobby(GET_SAVE_INFO), answer);
  }

  std::int32_t InEffect(const Player& player) {
    return std::int32_t(host_.players.Number(player.userID, kCouponNote, kNoCoupon));
  }
  double CouponOf(const Player& player) {
    const std::int32_t inEffect = InEffect(player);
    for (const auto& coupon : host_.goods.Timed(player, GoodsLists::kPigCoupon))
      if (coupon->subPropID == inEffect) return *coupon->extInt / 100.0;
    return 0;
  }
};

}  // namespace

void AddPiggy(const FeatureHost& host) { host.gateway.Add<PiggyBank>(host); }
