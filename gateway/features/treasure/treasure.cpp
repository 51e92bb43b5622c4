// The treasure week. The player wins keys on each day, and tries them on three chests on the last day.

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/season_worth.h"
#include "gateway/features/shop/shop_products.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/treasure_keys.h"

using namespace PlatEvent;
using namespace TreasureKeys;

namespace {

// Names of numbers that are saved for each player:
//   kWeekStart: the start of the week, if a test has set it
//   kBought and a kind of key, as in "treasure bought 0": the week in which the player bought the missing keys
constexpr const char *kWeekStart = "treasure week", *kBought = "treasure bought ";
enum Kind : std::int32_t { kSign, kPlay, kBuy };
constexpr auto kScene = std::int32_t(ItemSceneID::TreasureGift);
constexpr std::int32_t kLevel = 5, kFirstItem = 611;
constexpr std::int64_t kForKey = 20'000;
// The content of a chest, for a player with the lowest bet. `consolation`: coins that the player gets if no key fits.
struct Prize {
  std::int64_t coins, consolation;
  std::int32_t diamonds, stamps;
  double price;  // price of all missing keys in dollars
  // The chest's coins for a player who has bought the missing keys, instead of `coins`.
  std::int64_t bought;
};
constexpr Prize kPrizes[kKinds] = {{300'000, 150'000, 0, 2, 1.99, 4'000'000},
                                   {600'000, 300'000, 20, 3, 4.99, 10'000'000},
                                   {5'000'000, 600'000, 50, 5, 9.99, 24'000'000}};

class TreasureWeek : public FeaturePart {
 public:
  explicit TreasureWeek(const FeatureHost& host) : FeaturePart(host) {
    for (std::int32_t kind = 0; kind < kKinds; ++kind)
      host.store.Sell(
          Pack(kind), [this, kind](Purchase& purchase) { GiveAll(purchase, kind); },
          [this, kind](const Player& player) { return !LacksKeys(player, Keys(player), kind); });
    host.store.onPaid.push_back([this](Purchase& purchase) { Give(purchase.player, purchase.client, kBuy); });
    // if a week has ended, Keys sends its unclaimed rewards by mail
    Before(GET_PLAT_INFO, [this](const Player& player) { Keys(player); });
    Answer<Req_GetTreasureUserInfo>(GET_TREASURE_USER_INFO, [this](GatewayClient& client, Player& player, const auto&) {
      client.Send(Lobby(GET_TREASURE_USER_INFO), Standing(player));
    });
    Answer<Req_OpenCorTreasureChest>(OPEN_COR_TREASURE_CHEST,
                                     [this](GatewayClient& client, Player& player, const auto& request) {
                                       Try(client, player, request.keyType, request.index);
                                     });
    host.players.onMissionOfTheDay.push_back([this](const Player& player, std::int64_t day) {
      endsMissions_ = true;
      GiveForMission(player, Calendar::DayOf(Now()) - day);
      endsMissions_ = false;
    });
    // Once the player's level unlocks the treasure week, sends the week's data, and gives today's key.
    host.players.onLevel.push_back([this](GatewayClient& client, const Player& player, std::int64_t before) {
      if (before >= kLevel || player.level < kLevel) return;
      client.Send(Lobby(GET_TREASURE_USER_INFO), Standing(player));
      Give(player, &client, kSign);
    });
    OnWish("treasure day", [this](Player& player, const Wish& wish) {
      host_.players.SaveValue(player.userID, kWeekStart,
                              std::to_string(Now() - wish.Number() * kDayMillis - kDayMillis / 2));
      keys_.Forget(player);
    });
    OnWish("key", [this](GatewayClient& client, Player& player, const Wish& wish) {
      Give(player, &client, std::int32_t(wish.Number()), int(wish.Number(1, Today(player))));
    });
  }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    FeaturePart::Overheard(client, message);
    if (message.id != Lobby(SIGN_AWARD)) return;
    client.After(0, [this, &client] {
      if (Player* const player = host_.players.Of(client)) Give(*player, &client, kSign);
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  std::int64_t Number(const Player& player, const char* note) { return host_.players.Number(player.userID, note); }

  // The week starts on Sunday in the server's time zone, unless a test event has set another start.
  std::int64_t Start(const Player& player) {
    const std::int64_t wished = Number(player, kWeekStart);
    if (wished > 0 && Now() < wished + kDays * kDayMillis) return wished;
    return Calendar::BeginOfWeek(Calendar::WeekAt(Now(), Calendar::kSunday), Calendar::kSunday);
  }
  int Today(const Player& player) { return DayAt(Now(), Start(player)); }
  // The first day whose keys count, from 0. New accounts begin on the day on which they were created.
  static int FirstDay(const Player& player, std::int64_t start) { return DayAt(player.createTime * 1000, start); }
  // The day whose key opens the chest. It is random, and differs for each player, week and chest.
  static int RightDay(const Player& player, std::int64_t start, std::int32_t kind) {
    const int first = FirstDay(player, start);
    std::seed_seq all{player.userID, start / (kDays * kDayMillis), std::int64_t(kind)};
    return first + int(Rng(all)() % std::uint64_t(kDays - first));
  }

  // Returns the player's keys of this week. The message has no field for the week's start, so the saved message has the
  // start in `platinumUp`.
  UserTreasureChestInfo Keys(const Player& player) {
    auto kept = keys_.Of(player);
    const std::int64_t start = Start(player);
    // Two starts less than a day apart are the same week: the time zone may have changed.
    const auto isOver = [&] {
      return kept->keyDayStatus.size() != kDays || std::abs(*kept->platinumUp - double(start)) >= double(kDayMillis);
    };
    // Ends the daily missions first, because they may still bring a key for the old week.
    if (isOver() && !endsMissions_) host_.players.endMissions(player), kept = keys_.Of(player);
    if (!isOver()) return std::move(*kept);
    UserTreasureChestInfo fresh{.platinumUp = double(start)};
    for (int day = 0; day < kDays; ++day) {
      TreasureKeyDayStatus keys;
      keys.keyTypeStatus.assign(kKinds, kNone);
      fresh.keyDayStatus.push_back(std::move(keys));
    }
    fresh.chestStatus.assign(kKinds, kClosed);
    keys_.Keep(player, fresh);
    if (kept->keyDayStatus.size() == kDays)
      Mailbox(host_).SendLeft(player, "Treasure week", InChestsLeft(player, *kept));
    return fresh;
  }

  static ProductInfo Pack(std::int32_t kind) {
    const double price = kPrizes[kind].price;
    ProductInfo pack{.itemID = kFirstItem + kind, .scene = kScene, .price = price};
    pack.goods = {GoodsLists::VipPointsFor(price)};
    pack.props = {GoodsLists::StorePointsFor(price)};
    return pack;
  }
  // The keys as they are sent to the game. On the last day, the player can buy the missing keys.
  UserTreasureChestInfo Shown(const Player& player, UserTreasureChestInfo keys) {
    const int today = Today(player);
    // `platinumUp`: the price that the game shows for a key. Any purchase brings a key, so this is the store's lowest
    // price.
    keys.platinumUp = kStorePacks[0].price;
    for (std::int32_t kind = 0; kind < kKinds; ++kind) {
      bool lacks = false;
      for (int day = FirstDay(player, Start(player)); day < today; ++day)
        lacks |= keys.keyDayStatus[day]->keyTypeStatus[kind] == kNone;
      const bool isOffered = lacks && today == kDays - 1 && keys.chestStatus[kind] == kClosed;
      keys.productInfo.push_back(TreasureProductInfo{.needShow = isOffered, .productInfo = Pack(kind)});
    }
    return keys;
  }

  Rsp_GetTreasureUserInfo Standing(const Player& player) {
    const std::int64_t start = Start(player);
    return {.userStatus = Shown(player, Keys(player)),
            .isoping = Today(player) == kDays - 1,
            .isLock = player.level >= kLevel,
            .cfg = TreasureChestCfg{.lockLv = kLevel,
                                    .startTime = start,
                                    .endTime = start + kDays * kDayMillis,
                                    .pluginOpen = player.level >= kLevel}};
  }

  // --- Keys ---

  void Give(const Player& player, GatewayClient* client, std::int32_t kind) {
    Give(player, client, kind, Today(player));
  }
  void Give(const Player& player, GatewayClient* client, std::int32_t kind, int day) {
    if (player.level < kLevel || kind < 0 || kind >= kKinds) return;
    UserTreasureChestInfo keys = Keys(player);
    if (Add(player, keys, kind, day) && client)
      client->Send(Lobby(TREASURE_OUT_COR_KEY),
                   Rsp_TreasureOutCorKey{.keyType = kind, .userStatus = Shown(player, std::move(keys))});
  }
  bool Add(const Player& player, UserTreasureChestInfo& keys, std::int32_t kind, std::int64_t day) {
    if (day < 0 || day >= std::ssize(keys.keyDayStatus)) return false;
    std::int32_t& key = keys.keyDayStatus[std::size_t(day)]->keyTypeStatus[std::size_t(kind)];
    if (key != kNone || keys.chestStatus[std::size_t(kind)] != kClosed) return false;
    key = kUntried;
    keys_.Keep(player, keys);
    return true;
  }
  // Gives the key for a daily mission. The key counts for the mission's day, `passed` days ago, even if that was last
  // week.
  void GiveForMission(const Player& player, std::int64_t passed) {
    const auto kept = keys_.Of(player);
    const std::int64_t today = (Now() - WeekOf(*kept)) / kDayMillis;
    if (today >= kDays && today - passed < kDays)
      Add(player, *kept, kPlay, today - passed);
    else
      Give(player, passed == 0 ? host_.goods.ClientOf(player) : nullptr, kPlay, int(Today(player) - passed));
  }
  bool LacksKeys(const Player& player, const UserTreasureChestInfo& keys, std::int32_t kind) {
    return Today(player) == kDays - 1 && keys.chestStatus[kind] == kClosed &&
           std::ranges::any_of(keys.keyDayStatus,
                               [kind](const auto& day) { return day->keyTypeStatus[kind] == kNone; });
  }
  // Gives the player all missing keys after their purchase. If the keys are of no use any more, gives the chest's
  // content instead.
  void GiveAll(Purchase& purchase, std::int32_t kind) {
    const Player& player = purchase.player;
    UserTreasureChestInfo keys = Keys(player);
    if (!LacksKeys(player, keys, kind)) {
      RewardInfo prize = PrizeOf(player, kind, true);
      prize.rewardGoods = std::move(purchase.reward.rewardGoods);
      purchase.reward = std::move(prize);
      return;
    }
    host_.players.SaveValue(player.userID, kBought + std::to_string(kind), std::to_string(WeekOf(keys)));
    for (const auto& day : keys.keyDayStatus) {
      std::int32_t& key = day->keyTypeStatus[std::size_t(kind)];
      if (key == kNone) key = kUntried;
    }
    keys_.Keep(player, keys);
  }

  // --- Chests ---

  static std::int64_t WeekOf(const UserTreasureChestInfo& keys) { return std::int64_t(*keys.platinumUp); }
  RewardInfo PrizeOf(const Player& player, const UserTreasureChestInfo& keys, std::int32_t kind) {
    return PrizeOf(player, kind, host_.players.Number(player.userID, kBought + std::to_string(kind)) == WeekOf(keys));
  }
  static RewardInfo PrizeOf(const Player& player, std::int32_t kind, bool hasPaid) {
    const Prize& prize = kPrizes[kind];
    RewardInfo all{.coin = hasPaid        ? prize.bought * player.packWorth
                           : kind == kBuy ? prize.coins * player.packWorth
                                          : player.ScaleCoins(prize.coins),
                   .gold = prize.diamonds};
    AddTo(all, GoodsLists::Stamps(kind == kBuy, prize.stamps));
    return all;
  }
  // Returns what the mail at the end of the week contains: the chests that the player could have opened, and
  // consolations.
  RewardInfo InChestsLeft(const Player& player, const UserTreasureChestInfo& keys) {
    RewardInfo left{.coin = 0, .gold = 0};
    for (std::int32_t kind = 0; kind < kKinds; ++kind) {
      const auto count = [&](int status) {
        return std::ranges::count_if(keys.keyDayStatus,
                                     [&](const auto& day) { return day->keyTypeStatus[kind] == status; });
      };
      if (keys.chestStatus[kind] != kClosed || count(kNone) == kDays) continue;
      const int right = RightDay(player, WeekOf(keys), kind);
      if (keys.keyDayStatus[std::size_t(right)]->keyTypeStatus[kind] == kUntried) {
        const RewardInfo prize = PrizeOf(player, keys, kind);
        left.coin += prize.coin + (count(kUntried) - 1) * GiftFor(player, kForKey);
        left.gold += prize.gold;
        AddTo(left, GoodsLists::Stamps(prize.stamp->type, prize.stamp->num));
      } else {
        left.coin += player.ScaleCoins(kPrizes[kind].consolation);
      }
    }
    return left;
  }

  void Try(GatewayClient& client, Player& player, std::int32_t kind, std::int32_t day) {
    enum Return { kGoOn, kChestOpens, kChestFails };
    if (kind < 0 || kind >= kKinds || day < 0 || day >= kDays || Today(player) != kDays - 1) return;
    UserTreasureChestInfo keys = Keys(player);
    const auto key = [&](int of) -> std::int32_t& { return keys.keyDayStatus[std::size_t(of)]->keyTypeStatus[kind]; };
    if (key(day) != kUntried) return;
    const int right = RightDay(player, Start(player), kind);
    Rsp_OpenCorTreasureChest answer{.returnType = kGoOn, .keySellCoin = 0};
    RewardInfo reward{.coin = 0, .gold = 0};
    if (day == right) {
      key(day) = kRight;
      for (int other = 0; other < kDays; ++other)
        if (key(other) == kUntried) key(other) = kSold, answer.keySellCoin += GiftFor(player, kForKey);
      reward = PrizeOf(player, keys, kind);
      answer.cfg = GoodsLists::Of(reward);
      keys.chestStatus[kind] = kOpened;
      answer.returnType = kChestOpens;
    } else {
      key(day) = kWrong;
      std::vector<int> all;
      for (int each = 0; each < kDays; ++each) all.push_back(key(each));
      if (StateOf(all) == Chest::NoKeyLeft) {
        key(right) = kRightLost;
        keys.chestStatus[kind] = kFailed;
        reward.coin = player.ScaleCoins(kPrizes[kind].consolation);
        answer.returnType = kChestFails;
      }
    }
    keys_.Keep(player, keys);
    // Pays before the reply is sent, because the game shows the new balance when the reply arrives.
    host_.players.Pay(client, reward.coin + answer.keySellCoin, Players::BalanceReason::ShownLater);
    RewardInfo more{.gold = *reward.gold, .stamp = reward.stamp};
    host_.goods.Give(player, more);
    answer.chestReward = std::move(reward);
    answer.userStatus = Shown(player, std::move(keys));
    client.Send(Lobby(OPEN_COR_TREASURE_CHEST), answer);
  }

  bool endsMissions_ = false;
  const PlayerRecord<UserTreasureChestInfo> keys_{host_.players, "treasure keys"};
};

}  // namespace

namespace Treasure {
void Add(const FeatureHost& host) { host.gateway.Add<TreasureWeek>(host); }
}  // namespace Treasure
