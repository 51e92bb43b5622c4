// Two cards that are valid for a month, and bring a reward each day. Uncollected rewards are sent by mail.

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr auto kScene = std::int32_t(ItemSceneID::MonthCard);
constexpr std::int32_t kFirstItem = 801;
constexpr std::int64_t kDays = 30;

struct Card {
  const char* name;
  double price;
  // The card brings this many times the coins that the store sells for the same price.
  std::int32_t times;
  std::int64_t atOnce, daily;
};
constexpr Card kCards[] = {{"Premium Card", 9.99, 10, 30'000'000, 5'000'000},
                           {"Supreme Card", 19.99, 12, 120'000'000, 12'000'000}};

class MonthCards : public FeaturePart {
 public:
  explicit MonthCards(const FeatureHost& host) : FeaturePart(host) {
    for (int kind = 0; kind < int(std::size(kCards)); ++kind) {
      const Card& card = kCards[kind];
      ProductInfo product{
          .itemID = kFirstItem + kind, .showType = kind, .scene = kScene, .price = card.price, .labelAttr = card.times};
      product.goods = {GoodsLists::SoldCoins(card.atOnce), GoodsLists::VipPointsFor(card.price)};
      product.props = {GoodsLists::Coins(card.atOnce)};
      host_.store.Sell(std::move(product), [this, kind](Purchase& purchase) {
        Extend(purchase.player, kind, kDays);
        if (purchase.client) Tell(*purchase.client, purchase.player);
      });
    }
    Answer<Req_GetUserMonthCardInfo>(
        GET_MONTH_CARD_INFO, [this](GatewayClient& client, Player& player, const auto&) { Tell(client, player); });
    Answer<Req_ColMonthCard>(COLLECT_MONTH_CARD_REWARD,
                             [this](GatewayClient& client, Player& player, const auto& request) {
                               Collect(client, player, request.mcType);
                             });
    TellAtLogin([this](const Player& player) {
      SendMissed(player);
      return Rsp_GetPlatInfo();
    });
    // Gives the player the card of type 0 for a number of days.
    OnWish("month card", [this](GatewayClient& client, Player& player, const Wish& wish) {
      Extend(player, 0, wish.Number(0, kDays));
      Tell(client, player);
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  // Loads the player's cards. Here, `collectToday` is the day of the last collected reward. ForGame turns this day into
  // the flag that the game needs.
  msg::Sub<UserMonthCardInfo> Load(const Player& player) {
    auto info = cards_.Of(player);
    for (int kind = int(info->cardInfo.size()); kind < int(std::size(kCards)); ++kind)
      info->cardInfo.push_back(MonthCardInfo{.mcType = kind, .startTime = 0, .endTime = 0, .collectToday = 0});
    for (const auto& card : info->cardInfo) GiveBack(player, *card);
    return info;
  }
  // Gives back the days that a card has lost while the computer's clock was wrong.
  void GiveBack(const Player& player, MonthCardInfo& card) const {
    const std::int64_t until = host_.players.Number(player.userID, kEndKey + std::to_string(*card.mcType));
    const std::int64_t left = until - host_.players.Clock();
    if (left > card.endTime - card.startTime)
      // The clock was ahead when the card was bought, so the saved end is too late.
      KeepEnd(player, card);
    else if (left > 0)
      card.endTime = std::max(*card.endTime, Now() + left);
  }
  void KeepEnd(const Player& player, const MonthCardInfo& card) const {
    host_.players.SaveValue(player.userID, kEndKey + std::to_string(*card.mcType),
                            std::to_string(card.endTime - Now() + host_.players.Clock()));
  }
  std::int32_t Today() const { return std::int32_t(Calendar::DayOf(Now())); }
  msg::Sub<UserMonthCardInfo> ForGame(const Player& player) {
    const auto info = Load(player);
    for (const auto& card : info->cardInfo) card->collectToday = card->collectToday >= Today() ? 1 : 0;
    return info;
  }

  // Sends a mail with the uncollected rewards of all days up to yesterday.
  void SendMissed(const Player& player) {
    const std::int64_t clock = host_.players.Clock();
    const auto info = Load(player);
    for (const auto& card : info->cardInfo) {
      if (card->endTime == 0) continue;
      const int kind = *card->mcType;
      const std::int64_t first = std::max<std::int64_t>(Calendar::DayOf(card->startTime), card->collectToday + 1);
      const std::int64_t from = host_.players.Number(player.userID, kPaidDayKey + std::to_string(kind), first);
      const std::int64_t end =
          host_.players.Number(player.userID, kEndKey + std::to_string(kind), card->endTime - Now() + clock);
      const std::int64_t until = Calendar::DayOf(std::min(clock, end));
      if (from >= until) continue;
      Settle(player, kind, until);
      const Card& offer = kCards[kind];
      Mailbox(host_).Send(player, offer.name, "Here are the daily rewards you hadn't collected.",
                          {.coin = (until - from) * offer.daily * player.packWorth});
    }
  }
  // Saves that the rewards of all days before `day` have been collected or sent.
  void Settle(const Player& player, int kind, std::int64_t day) {
    host_.players.SaveValue(player.userID, kPaidDayKey + std::to_string(kind), std::to_string(day));
  }

  void Extend(const Player& player, int kind, std::int64_t days) {
    SendMissed(player);  // an expired card may still have uncollected rewards, which would be lost when it starts again
    const auto info = Load(player);
    MonthCardInfo& card = *info->cardInfo[kind];
    if (card.endTime <= Now()) {
      card.startTime = card.endTime = Now();
      Settle(player, kind, Calendar::DayOf(host_.players.Clock()));
    }
    card.endTime += days * kDayMillis;
    cards_.Keep(player, *info);
    KeepEnd(player, card);
  }

  void Tell(GatewayClient& client, const Player& player) {
    Rsp_GetUserMonthCardInfo answer{.userMonthCardInfo = ForGame(player)};
    for (int kind = 0; kind < int(std::size(kCards)); ++kind) {
      MonthCardRewardCfg reward{.mcType = kind};
      reward.goods = {GoodsLists::Coins(kCards[kind].daily * player.packWorth)};
      answer.monthCardRewardCfg.push_back(std::move(reward));
    }
    client.Send(Lobby(GET_MONTH_CARD_INFO), answer);
  }

  void Collect(GatewayClient& client, Player& player, int kind) {
    SendMissed(player);
    const auto info = Load(player);
    if (kind < 0 || kind >= int(std::size(kCards))) return;
    MonthCardInfo& card = *info->cardInfo[kind];
    if (card.endTime <= Now() || card.collectToday >= Today()) return;
    card.collectToday = Today();
    Settle(player, kind, Calendar::DayOf(host_.players.Clock()) + 1);
    cards_.Keep(player, *info);
    RewardInfo reward{.coin = kCards[kind].daily * player.packWorth};
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_MONTH_CARD_REWARD),
                Rsp_ColMonthCard{.mcType = kind, .reward = std::move(reward), .userMonthCardInfo = ForGame(player)});
  }

  const PlayerRecord<UserMonthCardInfo> cards_{host_.players, "monthCards"};
  // Names of saved values, each followed by the card's number:
  //   kEndKey: the card's end
  //   kPaidDayKey: the first day whose reward is neither collected nor sent
  const std::string kEndKey = "month card until ", kPaidDayKey = "month card settled ";
};

}  // namespace

void AddMonthCards(const FeatureHost& host) { host.gateway.Add<MonthCards>(host); }
