// The growth fund: certain levels of the player bring coins, and more for who has bought the fund, also afterwards.

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char* kNote = "growth fund";  // a UserPassInfo
constexpr std::int32_t kType = 6, kUnlockLevel = 20, kItem = 2301, kScene = 17;
constexpr std::int32_t kReached[] = {0, 20, 25, 30, 35, 40, 50, 60, 75, 90, 105, 125, 150};
constexpr std::int64_t kFreeCoins = 200'000, kGoldCoins = 1'000'000, kAtOnce = 3'000'000;
constexpr std::int32_t kDiamonds = 10, kMilestone = 4;  // each fourth one also brings diamonds
constexpr double kPrice = 19.99;

class GrowthFund : public MessageTable {
 public:
  explicit GrowthFund(const FeatureHost& host) : host_(host) {
    host.gateway.additions.emplace(Private(GET_PLAT_INFO), [this](const GatewayClient& client) {
      const Player* const player = host_.players.Of(client);
      if (!player) return std::string();
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg{.growUpFundCfg = GrowUpFundCfg{.lvCfg = Config(), .lockLv = kUnlockLevel}};
      told.info = UserCommonInfo{.userGrowUpInfo = UserGrowUpInfo{.passInfo = Of(*player), .deadStatus = 0}};
      return msg::Serialize(told);
    });
    host.players.onLevel.push_back([this](GatewayClient&, Player& player, std::int64_t before) {
      if (PlaceAt(player.level) > PlaceAt(before)) Tell(player, Of(player));
    });
    ProductInfo fund{.itemID = kItem, .showType = 1, .scene = kScene, .price = kPrice};
    fund.goods = {GoodsLists::SoldCoins(kAtOnce), GoodsLists::VipPointsFor(kPrice)};
    host.store.Sell(std::move(fund), [this](Purchase& purchase) {
      const auto pass = Of(purchase.player);
      pass->plusFlag = 1;
      Tell(purchase.player, pass);
    });
  }

  // Other passes are collected by the same message.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Private(COLLECT_PASS_AWARD)) return MessageTable::Received(client, message);
    const auto request = msg::Parse<Req_CollectPassAward>(message.body);
    Player* const player = host_.players.Of(client);
    if (!request || !player || request->type != kType) return false;
    // It is paid once, and told again to who asks again after a lost connection.
    std::string& last = answered_[player->userID];
    if (RewardInfo reward; Collect(*player, reward))
      last = msg::Serialize(GoodsLists::Collected(kType, std::move(reward)));
    if (last.empty())
      client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = COLLECT_PASS_AWARD, .code = 2});
    else
      client.Send(Private(COLLECT_PASS_AWARD), last);
    return true;
  }

 private:
  enum Track { kFree, kGold };
  static std::vector<msg::Sub<GoodsCfg>> GoodsOf(std::int32_t place, Track track) {
    if (place < 1) return {};
    std::vector<msg::Sub<GoodsCfg>> goods = {GoodsLists::Coins((track == kGold ? kGoldCoins : kFreeCoins) * place)};
    if (track == kGold && place % kMilestone == 0) goods.push_back(GoodsLists::Diamonds(kDiamonds * place));
    return goods;
  }
  static PassInfo Config() {
    PassInfo pass{.cfg = PassCfg{.type = kType}};
    for (std::int32_t place = 0; place < std::ssize(kReached); ++place) {
      PassLevelCfg row{.lv = place, .exp = kReached[place], .bigOrSmall = place > 0 && place % kMilestone == 0};
      for (const Track track : {kFree, kGold})
        row.allRewardCfg.push_back(PassRewardCfg{.passType = track, .goodsCfg = GoodsOf(place, track)});
      pass.levelCfgs.push_back(std::move(row));
    }
    return pass;
  }

  msg::Sub<UserPassInfo> Of(const Player& player) const {
    auto pass = msg::Parse<UserPassInfo>(host_.players.Note(player.userID, kNote));
    if (!pass || pass->allColStatus.empty()) {
      pass = UserPassInfo{.plusFlag = 0};
      for (const Track track : {kFree, kGold}) {
        PassColStatus status{.passType = track};
        status.colStatus.push_back(0);
        pass->allColStatus.push_back(std::move(status));
      }
    }
    pass->exp = std::int32_t(player.level);
    pass->lv = PlaceAt(player.level);
    return pass;
  }
  static std::int32_t PlaceAt(std::int64_t level) {
    return std::int32_t(std::ranges::upper_bound(kReached, level) - std::begin(kReached)) - 1;
  }
  // Keeps it, and tells him when he is here.
  void Tell(const Player& player, const msg::Sub<UserPassInfo>& pass) {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(*pass));
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send(
          Private(NOTIFY_USER_PASS_INFO),
          Rsp_NotifyUserPassInfo{
              .type = kType, .userPassInfo = pass, .otherMsg = msg::Serialize(GrowUPPassMsg{.deadStatus = 0})});
  }
  bool Collect(Player& player, RewardInfo& reward) {
    const auto pass = Of(player);
    bool isThere = false;
    for (const Track track : {kFree, kGold}) {
      std::int64_t& collected = pass->allColStatus[std::size_t(track)]->colStatus[0];
      for (std::int32_t place = 1; place <= pass->lv && (track == kFree || pass->plusFlag == 1); ++place) {
        if (HasBit(collected, place)) continue;
        collected |= std::int64_t(1) << place;
        for (const auto& goods : GoodsOf(place, track)) AddTo(reward, *goods);
        isThere = true;
      }
    }
    if (!isThere) return false;
    host_.goods.Give(player, reward);
    Tell(player, pass);
    return true;
  }

  const FeatureHost host_;
  std::map<std::int64_t, std::string> answered_;  // the last reward of each player
};

}  // namespace

void AddFund(const FeatureHost& host) { host.gateway.Add<GrowthFund>(host); }
