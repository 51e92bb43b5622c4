#include "gateway/store.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "api/purchase_scenes.h"
#include "base/numbers.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/command_ids.h"
#include "rules/receipts.h"

using namespace PlatEvent;
using nlohmann::json;

namespace {

constexpr MessageId kResult{vexosdk::CMD_ID_PRIVATE, NOTIFY_PAY_RESULT};
constexpr MessageId kPlatInfo{vexosdk::CMD_ID_PRIVATE, GET_PLAT_INFO};
constexpr MessageId kStats{vexosdk::CMD_ID_PRIVATE, GET_USER_STATS_INFO};
constexpr const char *kUnseen = "purchases",  // results of purchases that the player hasn't seen yet
    *kReceipts = "receipts";                  // number of receipts so far
enum CfgType { kCoins = 1, kDiamonds = 2, kStamps = 3, kTimed = 4, kThing = 6 };
enum InfoType { kGold = 2, kGems = 6 };

}  // namespace

void AddTo(RewardInfo& reward, const GoodsCfg& goods, int times) {
  if (goods.type == kCoins) reward.coin += goods.num * times;
  if (goods.type == kDiamonds) reward.gold += std::int32_t(goods.num * times);
  if (goods.type == kThing)
    if (auto thing = msg::Parse<Pro_GoodsInfo>(*goods.param)) {
      thing->num = thing->num * times;
      const auto same = std::ranges::find(reward.rewardGoods, *thing->id, [](const auto& each) { return *each->id; });
      if (same == reward.rewardGoods.end())
        reward.rewardGoods.push_back(thing);
      else
        (*same)->num += *thing->num;
    }
  if (goods.type == kStamps)
    if (const auto pack = msg::Parse<StampPackage>(*goods.param)) {
      // A reward can have only one package of stamps, so further packages are added to it.
      const bool isFirst = !reward.stamp;
      pack->num = pack->num * times + (isFirst ? 0 : *reward.stamp->num);
      pack->type = std::max(*pack->type, isFirst ? 0 : *reward.stamp->type);
      reward.stamp = pack;
    }
  if (goods.type == kTimed)
    if (const auto prop = msg::Parse<PropExpireCfg>(*goods.param))
      reward.propInfo.push_back(PropExpireInfo{.propID = *prop->propID,
                                               .subPropID = *prop->subPropID,
                                               .time = prop->time * times,
                                               .type = *prop->type,
                                               .extInt = *prop->extInt});
}

RewardInfo RewardOf(const ProductInfo& product) {
  RewardInfo reward;
  for (const auto& goods : product.goods) {
    if (goods->type == kGold)
      reward.coin += *goods->num;
    else if (goods->type == kGems)
      reward.gold += std::int32_t(*goods->num);
    else
      reward.rewardGoods.push_back(msg::Clone(*goods));
  }
  // Some products list their coins or diamonds in `props`, too. These are counted only once.
  for (const auto& goods : product.props)
    if (!(goods->type == kCoins && reward.coin > 0) && !(goods->type == kDiamonds && reward.gold > 0))
      AddTo(reward, *goods);
  return reward;
}

Store::Store(Gateway& gateway, Players& players, Goods& goods) : gateway_(gateway), players_(players), goods_(goods) {
  On<Req_GetStoreInfo>({vexosdk::CMD_ID_PRIVATE, GET_STORE_INFO}, [this](GatewayClient& client, const auto&) {
    Rsp_GetStoreInfo answer;
    answer.storeInfo = ShelvesFor(client);
    const Player* const player = players_.Of(client);
    if (player && freeCoins) answer.storeInfo->storeFreeCoinInfo = freeCoins(*player);
    client.Send({vexosdk::CMD_ID_PRIVATE, GET_STORE_INFO}, answer);
  });
  gateway.additions.emplace(kPlatInfo, [this](const GatewayClient& client) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg();
    told.cfg->storeInfo = ShelvesFor(client);
    return msg::Serialize(told);
  });
}

void Store::Sell(ProductInfo product, Bought bought, Asked isGone) {
  if (!sold_.emplace(*product.itemID, Sold{std::move(bought), std::move(isGone)}).second)
    throw std::logic_error("two products are number " + std::to_string(*product.itemID));
  products_.push_back(std::move(product));
}

msg::Sub<ProductInfo> Store::For(const Player& player, const ProductInfo& product) {
  const double points = vipPoints ? vipPoints(player) : 1;
  const auto adapted = msg::Clone(product);
  for (const auto& goods : adapted->goods) {
    if (goods->id == Goods::kVipPoints) goods->num = std::llround(double(*goods->num) * points);
    if (goods->type == kGold) goods->num = goods->num * player.packWorth;
  }
  for (const auto& goods : adapted->props)
    if (goods->type == kCoins) goods->num = goods->num * player.packWorth;
  return adapted;
}

StoreInfo Store::ShelvesFor(const GatewayClient& client) {
  const Player* const player = players_.Of(client);
  StoreInfo shelves;
  for (const auto& product : products_) shelves.productInfos.push_back(player ? For(*player, *product) : product);
  return shelves;
}

double Store::Factor(const Player& player, const ProductInfo& product) {
  const int currency = !product.goods.empty() && product.goods[0]->type == kGold ? 0 : 1;
  const auto ask = [&](const auto& rate) { return rate ? rate(player, currency, product.price) : 0; };
  const double base = RoundEven((rankAdd ? rankAdd(player) : 0) + (vip ? vip(player) : 1), 2);
  const double multiplied = ask(sale);
  return RoundEven(base * ((multiplied > 0 ? multiplied : 1) + ask(coupon)), 3);
}

// --- A purchase ---

Order Store::Begin(std::int64_t userID, int itemID) {
  const auto product = std::ranges::find_if(products_, [&](const auto& each) { return each->itemID == itemID; });
  if (product == products_.end() || userID == 0) return {};
  Player& player = players_.Known(userID);
  if (const Asked& isGone = sold_[itemID].isGone; isGone && isGone(player)) return {};
  constexpr int kOfDiamonds = 1;
  Order order{.userID = userID,
              .at = gateway_.nowMillis(),
              .product = For(player, **product),
              .factor = Factor(player, **product),
              .sale = sale ? sale(player, kOfDiamonds, (*product)->price) : 0,
              .pig = (piggySale ? piggySale(player) : 0) + (piggyGain ? piggyGain(player, itemID) : 0)};
  for (const auto& settle : onOrder) settle(player, order);
  return order;
}

bool Store::Paid(const Order& order) {
  if (!order.product) return false;
  Player& player = players_.Known(order.userID);
  return gateway_.RunInTransaction(goods_.ClientOf(player), [&] { Deliver(player, order); });
}

void Store::Deliver(Player& player, const Order& order) {
  const ProductInfo& product = *order.product;
  const Bought& bought = sold_[product.itemID].bought;
  GatewayClient* const client = goods_.ClientOf(player);
  player.paid += std::llround(product.price * 100);
  players_.Keep(player);
  Rsp_NotifyPayResult result{.info = NextReceipt(player), .itemId = *product.itemID};
  RewardInfo reward = RewardOf(product);
  Purchase purchase{player, product, reward, result, client, order};
  if (bought) bought(purchase);
  goods_.Give(player, reward);
  for (const Bought& hear : onPaid) hear(purchase);
  for (const auto& goods : product.goods) result.goods.push_back(goods);
  result.rewardInfo = std::move(reward);

  auto unseen = Unseen(player);
  unseen.push_back(msg::Clone(result));
  KeepUnseen(player, unseen);
  // during a login, all unseen results are sent a little later
  if (client && !loggedIn_.contains(client)) Tell(*client, result);
}

void Store::GiveCoins(Purchase& purchase) const {
  const double price = purchase.product.price;
  const ProductInfo* pack = nullptr;
  for (const auto& each : products_)
    if (each->scene == int(ItemSceneID::Shop) && !each->goods.empty() && each->goods[0]->type == kGold &&
        (!pack || each->price <= price))
      pack = &*each;
  if (!pack) return;
  const double coins = double(*pack->goods[0]->num * purchase.player.packWorth) * price / pack->price;
  purchase.reward.coin = std::max<std::int64_t>(purchase.reward.coin, std::llround(coins));
}

// --- Unseen results ---

std::string Store::NextReceipt(const Player& player) {
  const std::string number = std::to_string(players_.Number(player.userID, kReceipts) + 1);
  players_.SaveValue(player.userID, kReceipts, number);
  return std::string(kReceipt) + number;
}

void Store::Tell(GatewayClient& client, const Rsp_NotifyPayResult& result) {
  auto& told = sent_[&client];
  std::erase(told, *result.info);
  told.push_back(result.info);
  client.Send(kResult, result);
}
void Store::Left(GatewayClient& client) {
  loggedIn_.erase(&client);
  sent_.erase(&client);
}

auto Store::Unseen(const Player& player) -> std::vector<Result> {
  std::vector<Result> results;
  const json kept = json::from_cbor(players_.LoadValue(player.userID, kUnseen), true, false);
  if (!kept.is_array()) return results;
  for (const json& each : kept)
    if (each.is_binary())
      if (auto result =
              msg::Parse<Rsp_NotifyPayResult>(std::string(each.get_binary().begin(), each.get_binary().end())))
        results.push_back(std::move(result));
  return results;
}
void Store::KeepUnseen(const Player& player, const std::vector<Result>& results) {
  json kept = json::array();
  for (const Result& each : results) {
    const std::string bytes = msg::Serialize(*each);
    kept.push_back(json::binary({bytes.begin(), bytes.end()}));
  }
  std::string bytes;
  if (!results.empty()) json::to_cbor(kept, bytes);
  players_.SaveValue(player.userID, kUnseen, bytes);
}

// Removes the result of a purchase once the player has seen it. The game reports this by a request for statistics
// (`kStats`) without a user ID.
void Store::Overheard(GatewayClient& client, const GatewayMessage& message) {
  // After a login, unseen results are sent this many seconds after the game has requested the lobby's data.
  constexpr double kSendAfter = 4;
  if (message.id == MessageId{vexosdk::CMD_ID_LOGIN}) {
    loggedIn_.insert(&client);
    if (const auto login = msg::Parse<vexosdk::Req_Login>(message.body)) customer_ = login->userID;
  }
  const Player* const player = players_.Of(client);
  if (!player) return;
  if (message.id == kStats) {
    const auto request = msg::Parse<Req_GetUserStatsInfo>(message.body);
    auto& told = sent_[&client];
    if (!request || request->userID.has() || told.empty()) return;
    auto unseen = Unseen(*player);
    const auto seen = std::ranges::find(unseen, told.front(), [](const Result& each) { return *each->info; });
    if (seen != unseen.end()) unseen.erase(seen);
    told.erase(told.begin());
    KeepUnseen(*player, unseen);
  }
  if (message.id == kPlatInfo && loggedIn_.erase(&client)) {
    const auto left = Unseen(*player);
    for (const Result& each : left)
      if (each->info->empty()) each->info = NextReceipt(*player);  // results of an older version have no receipt
    KeepUnseen(*player, left);
    client.After(kSendAfter, [this, &client, left] {
      const Player* const present = players_.Of(client);
      if (!present) return;
      const auto unseen = Unseen(*present);
      // Leaves out results that the player has seen in the meantime, or that were already sent on this connection.
      for (const Result& result : left)
        if (std::ranges::count(unseen, *result->info, [](const Result& each) { return *each->info; }) > 0 &&
            std::ranges::count(sent_[&client], *result->info) == 0)
          Tell(client, *result);
    });
  }
}
