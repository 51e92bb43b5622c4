// Timed activities: sales, a piggy sale, and a wheel for which each purchase brings a spin. A wish begins them.

#include "gateway/features/features.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char* kNote = "activities";  // a Rsp_RefreshActive
constexpr std::int64_t kRuns = 3 * 86'400;   // seconds
enum Kind { kDoubleSale = 2, kWheel = 4, kPiggySale = 17 };
constexpr double kSale = 2, kPiggyMore = 1.5;
constexpr std::int32_t kBoth = 2, kShiWu = 20, kProp = 1, kVipPoints = 10001, kKeys = 30002;

// Where the wheel may stop, and what that brings.
struct Prize {
  std::int32_t id;
  std::int64_t coins;
  std::int32_t diamonds, vipPoints, keys;
};
constexpr Prize kPrizes[] = {{10, 50'000},       {11, 80'000},   {12, 120'000},   {3007, 0, 100},  {3013, 0, 0, 500},
                             {4001, 0, 0, 0, 1}, {3008, 0, 250}, {21, 1'000'000}, {22, 2'000'000}, {13, 200'000}};

class Activities : public MessageTable {
 public:
  explicit Activities(const FeatureHost& host) : host_(host), chance_(host.seed) {
    On<Req_CollectActiveReward>(Lobby(COLLECT_ACTIVE_REWARD),
                                [this](GatewayClient& client, const Req_CollectActiveReward& request) {
                                  if (request.type == kWheel) SpinWheel(client);
                                });
    On<Req_RefreshActive>(Lobby(REFRESH_ACTIVE_CFG_DATA),
                          [this](GatewayClient& client, const Req_RefreshActive&) { TellAll(client); });
    host_.gateway.additions.emplace(Lobby(GET_PLAT_INFO), [this](const GatewayClient& client) -> std::string {
      const Player* const player = host_.players.Of(client);
      if (!player) return "";
      const auto all = Load(player->userID);
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->activeCfg = all->cfg;
      told.info = UserCommonInfo();
      told.info->userActiveData = all->activeData;
      return msg::Serialize(told);
    });
    host_.store.sale = [this](const Player& player, int, double) {
      return Find(player.userID, kDoubleSale) ? kSale : 0;
    };
    host_.store.piggySale = [this](const Player& player) {
      return Find(player.userID, kPiggySale) ? kPiggyMore - 1 : 0;
    };
    host_.store.onPaid.push_back([this](Purchase& purchase) {
      if (purchase.product.scene == 1) AddSpins(purchase.player.userID, 1);
    });
    host_.events.On("activity", [this](GatewayClient& client, const Wish& wish) { Begin(client, int(wish.Number())); });
    host_.events.On("spins", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client)) AddSpins(player->userID, int(wish.Number()));
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  msg::Sub<Rsp_RefreshActive> Load(std::int64_t userID) {
    auto all = msg::Parse<Rsp_RefreshActive>(host_.players.Note(userID, kNote));
    if (!all) all = Rsp_RefreshActive();
    std::erase_if(all->activeData, [now = Now()](const auto& each) { return each->endTime <= now; });
    return all;
  }
  void Keep(std::int64_t userID, const Rsp_RefreshActive& all) {
    host_.players.SetNote(userID, kNote, msg::Serialize(all));
  }
  msg::Sub<ActiveData> Find(std::int64_t userID, int kind) {
    const auto all = Load(userID);
    for (const auto& each : all->activeData)
      if (each->type == kind) return each;
    return {};
  }
  void TellAll(GatewayClient& client) {
    if (const Player* const player = host_.players.Of(client))
      client.Send(Lobby(REFRESH_ACTIVE_CFG_DATA), *Load(player->userID));
  }

  static std::string ConfigOf(int kind) {
    if (kind == kPiggySale) return msg::Serialize(ActiveSavePromotionCfg{.coinMulti = kPiggyMore});
    if (kind == kDoubleSale) {
      ActivePromoCfg sale;
      sale.cfg.push_back(ActivePromotionCfg{.type = kBoth, .coinMulti = kSale, .gemsMulti = kSale});
      return msg::Serialize(sale);
    }
    ActiveDreamWheelCfg wheel;
    for (const Prize& prize : kPrizes) wheel.stuffIDs.push_back(prize.id);
    return msg::Serialize(wheel);
  }
  void Begin(GatewayClient& client, int kind) {
    const Player* const player = host_.players.Of(client);
    if (!player || (kind != kDoubleSale && kind != kWheel && kind != kPiggySale)) return;
    const auto all = Load(player->userID);
    std::erase_if(all->cfg, [kind](const auto& each) { return each->type == kind; });
    std::erase_if(all->activeData, [kind](const auto& each) { return each->type == kind; });
    all->cfg.push_back(ActiveCCfg{.type = kind, .cfg = ConfigOf(kind)});
    all->activeData.push_back(
        ActiveData{.type = kind, .data = "", .startTime = std::int32_t(Now()), .endTime = std::int32_t(Now() + kRuns)});
    Keep(player->userID, *all);
  }

  // --- The wheel ---
  void AddSpins(std::int64_t userID, int spins) {
    const auto all = Load(userID);
    for (const auto& each : all->activeData) {
      if (each->type != kWheel) continue;
      const auto wheel = msg::Parse<UserDwData>(*each->data);
      wheel->wheelFreq += spins;
      each->data = msg::Serialize(*wheel);
      Keep(userID, *all);
      for (const auto& client : host_.gateway.Clients())
        if (const Player* const player = host_.players.Of(*client); player && player->userID == userID)
          client->Send(Lobby(NOTIFY_USER_ACTIVE_INFO),
                       Rsp_NotifyUserActiveInfo{.type = kWheel, .userActiveInfo = each});
    }
  }
  void SpinWheel(GatewayClient& client) {
    Player* const player = host_.players.Of(client);
    const auto wheel = player ? Find(player->userID, kWheel) : nullptr;
    if (!wheel || msg::Parse<UserDwData>(*wheel->data)->wheelFreq < 1) return;
    AddSpins(player->userID, -1);
    const Prize& prize = kPrizes[chance_() % std::size(kPrizes)];
    RewardInfo reward{.coin = prize.coins, .gold = prize.diamonds};
    if (prize.vipPoints > 0)
      reward.rewardGoods.push_back(Pro_GoodsInfo{.id = kVipPoints, .type = kShiWu, .num = prize.vipPoints});
    if (prize.keys > 0) reward.rewardGoods.push_back(Pro_GoodsInfo{.id = kKeys, .type = kProp, .num = prize.keys});
    host_.goods.Give(*player, reward);
    client.Send(Lobby(COLLECT_ACTIVE_REWARD),
                Rsp_CollectActiveAward{.type = kWheel,
                                       .rewards = std::move(reward),
                                       .data = msg::Serialize(DreamWheelCollectReward{.stuffID = prize.id})});
  }

  const FeatureHost host_;
  std::mt19937_64 chance_;
};

}  // namespace

namespace Promotions {
void Add(const FeatureHost& host) { host.gateway.Add<Activities>(host); }
}  // namespace Promotions
