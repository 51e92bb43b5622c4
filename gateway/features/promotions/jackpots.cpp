// A jackpot that grows with the player's purchases of a day. In the activity RepeatWin, a pack also pays an earlier win
// a second time.

#include "api/purchase_scenes.h"
#include "gateway/features/activities.h"
#include "gateway/features/calendar.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

// Names of saved numbers.
//   kDayNote and the activity's number: the day for which the player's purchases and jackpot are added up
//   kJackpots: total of all jackpots that the player has won
constexpr const char *kDayNote = "jackpot day", *kJackpots = "jackpots won";
// name of a saved number: the last win that was paid a second time, as a bonus for buying a pack
constexpr const char* kRepeatedWin = "win that came again";
constexpr CLevel kActivities[] = {CLevel::JPBlast, CLevel::RepeatWin};
constexpr std::int64_t kCoins = 1'500'000;  // coins that a player at level 1 gets for $0.99
// ID of the pack that pays an earlier win a second time
constexpr std::int32_t kRecommended = 340;
constexpr std::int32_t kGold = 2;
// The store's scene that sells capsules. Buying a capsule wins no jackpot.

struct Tier {
  double from, upTo;  // purchases of one day in dollars
  std::int32_t bets;  // minimum jackpot, as a multiple of the highest bet at the player's level
  double worth;       // what the jackpot is worth in dollars
};
constexpr Tier kTiers[] = {{1.99, 9.99, 20, 1}, {10, 19.99, 100, 5}, {20, 49.99, 250, 12}, {50, 0, 500, 30}};

std::string Config(const Player& player) {
  DJCfg cfg{.coin = kCoins * player.packWorth};
  for (const Tier& tier : kTiers) {
    DoubleJackPotCfg row{.coinMulti = tier.bets, .priceMulti = tier.worth};
    row.priceLimit = {tier.from};
    if (tier.upTo > 0) row.priceLimit.push_back(tier.upTo);
    cfg.cfg.push_back(std::move(row));
  }
  return msg::Serialize(cfg);
}

class DayJackpots : public ActivityPart {
 public:
  explicit DayJackpots(const FeatureHost& host) : ActivityPart(host), rng_(host.seed) {
    for (const CLevel kind : kActivities) Activities::Make(kind, {.config = Config});
    // Must run before the capsules' handler. That handler saves what the pack has brought, including the jackpot, so
    // that a capsule can multiply it.
    host_.store.onPaid.insert(host_.store.onPaid.begin(), [this](Purchase& purchase) { Pay(purchase); });
    host_.store.onOrder.push_back([this](const Player& player, Order& order) {
      if (order.product->scene == int(ItemSceneID::Gacha)) return;
      for (const CLevel kind : kActivities)
        if (const auto standing = StandingOf(player, kind)) {
          order.jackpot += Add(player, *standing, order.product->price);
          if (standing->storeRecomID == order.product->itemID) order.again = standing->stashCoin;
        }
      if (order.jackpot > 0) order.jackpot += host_.players.Number(player.userID, kJackpots);
    });
    host_.players.onStake.push_back([this](const Player& player, std::int64_t coins) {
      constexpr int kSpinsPerStash = 80, kTimes = 20;
      if (activities_.Runs(player, CLevel::RepeatWin) && rng_() % kSpinsPerStash == 0) SetAside(player, coins * kTimes);
    });
    OnWish("stash", [this](Player& player, const Wish& wish) { SetAside(player, wish.Number()); });
    OnSay(CLevel::RepeatWin, [this](GatewayClient& client, Player& player, const Req_ActiveSend& request) {
      constexpr int kDeclined = 2;
      const auto answer = msg::Parse<RepeatWinSend>(*request.data);
      if (answer && answer->stashCoinSave == kDeclined) SetAside(player, 0);
      Reply(client, CLevel::RepeatWin);
    });
  }

 private:
  // The player's data of an activity. Purchases and jackpots are reset each day.
  msg::Sub<UserDJData> StandingOf(const Player& player, CLevel kind) {
    const auto standing = activities_.Standing<UserDJData>(player, kind);
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    const std::string note = kDayNote + std::to_string(int(kind));
    if (!standing || host_.players.Number(player.userID, note) >= today) return standing;
    host_.players.SaveValue(player.userID, note, std::to_string(today));
    standing->todayPay = 0;
    standing->jpWin = 0;
    activities_.Change(player, kind, *standing);
    return standing;
  }

  void SetAside(const Player& player, std::int64_t coins) {
    const auto standing = StandingOf(player, CLevel::RepeatWin);
    if (!standing) return;
    standing->stashCoin = coins;
    standing->storeRecomID = coins > 0 ? kRecommended : 0;
    if (coins > 0) host_.players.SaveValue(player.userID, kRepeatedWin, "");
    activities_.Change(player, CLevel::RepeatWin, *standing);
  }

  // The jackpot that a player wins by buying packs for `bought` dollars on one day.
  static std::int64_t JackpotFor(const Player& player, double bought) {
    constexpr double kPrice = 0.99, kCent = 0.001;
    std::int64_t coins = 0;
    for (const Tier& tier : kTiers)
      if (bought + kCent >= tier.from) coins = std::int64_t(tier.worth / kPrice * double(kCoins * player.packWorth));
    return coins;
  }

  // Adds a purchase, and returns by how much it raises the day's jackpot.
  static std::int64_t Add(const Player& player, UserDJData& standing, double price) {
    const double before = standing.todayPay;
    standing.todayPay = std::round((before + price) * 100) / 100;
    const std::int64_t coins = JackpotFor(player, standing.todayPay) - JackpotFor(player, before);
    standing.jpWin += coins;
    return coins;
  }

  // Buying packs can win a jackpot. Pays at least the amount that the store has shown.
  void Pay(Purchase& purchase) {
    if (purchase.product.scene == int(ItemSceneID::Gacha)) return;
    const std::int64_t userID = purchase.player.userID, before = host_.players.Number(userID, kJackpots);
    const bool isRepeated = host_.players.Number(userID, kRepeatedWin) == purchase.order.again;
    const std::int64_t again = isRepeated ? 0 : purchase.order.again;
    std::int64_t coins = 0;
    for (const CLevel kind : kActivities)
      if (const auto standing = StandingOf(purchase.player, kind)) {
        coins += Add(purchase.player, *standing, purchase.product.price);
        // `stashCoin`: an earlier win that the store offers again with a pack. If this purchase has paid it, the offer
        // ends.
        if (standing->stashCoin == again) standing->stashCoin = standing->storeRecomID = 0;
        activities_.Change(purchase.player, kind, *standing);
      }
    coins = std::max(coins, purchase.order.jackpot - before);
    if (coins + again == 0) return;
    host_.players.SaveValue(userID, kJackpots, std::to_string(before + coins));
    if (again > 0) host_.players.SaveValue(userID, kRepeatedWin, std::to_string(again));
    RewardInfo won{.coin = coins + again};
    host_.goods.Give(purchase.player, won);
    purchase.reward.coin += *won.coin;
    purchase.result.goods.push_back(Pro_GoodsInfo{.type = kGold, .num = *won.coin});
  }

  Rng rng_;
};

}  // namespace

void AddJackpots(const FeatureHost& host) { host.gateway.Add<DayJackpots>(host); }
