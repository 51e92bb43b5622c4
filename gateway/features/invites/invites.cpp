// What the game's pages elsewhere bring, links that lead to the game, and accounts elsewhere to which his is linked.

#include "engine/native_layer.h"
#include "gateway/features/features.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char *kWindows = "invitations shown", *kOnce = "given once", *kLinked = "linked";  // notes
constexpr std::int64_t kGift = 100'000;

class Invitations : public MessageTable {
 public:
  explicit Invitations(const FeatureHost& host) : host_(host) {
    On<Req_PropClientWindow>(Private(PROP_CLIENT_WINDOW), [this](GatewayClient& client, const auto&) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const std::int64_t shown = Kept(player->userID, kWindows) + 1;
      host_.players.SetNote(player->userID, kWindows, std::to_string(shown));
      client.Send(Private(PROP_CLIENT_WINDOW), Rsp_PropClientWindow{.num = std::int32_t(shown)});
    });
    On<Req_LiftTimeAward>(Private(LIFT_TIME_AWARD), [this](GatewayClient& client, const Req_LiftTimeAward& request) {
      GiveOnce(client, request.type);
    });
    On<Req_LimitLinkAward>(Private(LIMIT_LINK_AWARD), [this](GatewayClient& client, const Req_LimitLinkAward& request) {
      Rsp_LimitLinkAward answer{.linkId = request.linkId, .coin = std::exchange(linkCoins_, 0)};
      if (answer.coin > 0) host_.players.Pay(client, answer.coin, Players::Why::ShownLater);
      client.Send(Private(LIMIT_LINK_AWARD), answer);
    });
    On<Req_AccountBindAward>(Private(RECEIVE_ACCOUNT_BIND_AWARD), [this](GatewayClient& client, const auto&) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const std::int64_t coins = Kept(player->userID, kLinked) == 0 ? kGift : 0;
      host_.players.SetNote(player->userID, kLinked, "1");
      if (coins > 0) host_.players.Pay(client, coins, Players::Why::ShownLater);
      client.Send(Private(RECEIVE_ACCOUNT_BIND_AWARD), Rsp_AccountBindAward{.coin = coins, .fbBind = coins > 0});
    });
    host.gateway.additions.emplace(Private(GET_PLAT_INFO),
                                   [this](const GatewayClient& client) { return Told(client); });
    host.gateway.additions.emplace(Private(GET_USER_STATS_INFO), [this](const GatewayClient& client) {
      Rsp_GetUserStatsInfo told;
      if (const Player* const player = host_.players.Of(client)) told.userStatsInfo = StatsOf(*player);
      return msg::Serialize(told);
    });
    host.events.On("bought", [this](GatewayClient& client, const Wish& wish) {
      Player* const player = host_.players.Of(client);
      if (!player) return;
      player->paid = wish.Number() * kDollar;
      host_.players.Keep(*player);
    });
    host.events.On("invited", [this](GatewayClient&, const Wish& wish) {
      constexpr int kInvitation = 2024;
      linkCoins_ = wish.Number();
      NativeLayer::Answer("VexoSDK", "action", kInvitation, R"({"path": "game://open?linkId=friend"})");
    });
  }

 private:
  std::int64_t Kept(std::int64_t userID, const char* note) const { return host_.players.Number(userID, note); }

  // In dollars; who has bought anything has more than none.
  UserStatsInfo StatsOf(const Player& player) const {
    return {.fbBind = std::int32_t(Kept(player.userID, kLinked)),
            .totalPurchase = std::int32_t((player.paid + kDollar - 1) / kDollar)};
  }
  static constexpr std::int64_t kDollar = 100;
  std::string Told(const GatewayClient& client) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.userStatsCfg = UserStatsCfg{.fbCoin = kGift}};
    told.info = UserCommonInfo();
    if (const Player* const player = host_.players.Of(client)) {
      told.info->userIndepInfo = UserIndepInfo{.liftTimeSt = Kept(player->userID, kOnce)};
      // Who is new here has other things to see first.
      constexpr std::int64_t kNew = 30 * 24 * 60 * 60, kEnough = 100;
      const std::int64_t shown =
          host_.gateway.nowMillis() / 1000 - player->createTime < kNew ? kEnough : Kept(player->userID, kWindows);
      told.info->userIndepInfo->clientSum.push_back(std::int32_t(shown));
      told.info->userStatsInfo = StatsOf(*player);
    }
    return msg::Serialize(told);
  }

  void GiveOnce(GatewayClient& client, std::int32_t type) {
    const Player* const player = host_.players.Of(client);
    if (!player || type < 1 || type > 4) return;
    const std::int64_t given = Kept(player->userID, kOnce), bit = 1LL << type;
    const std::int64_t coins = (given & bit) == 0 ? kGift : 0;
    host_.players.SetNote(player->userID, kOnce, std::to_string(given | bit));
    if (coins > 0) host_.players.Pay(client, coins, Players::Why::ShownLater);
    client.Send(Private(LIFT_TIME_AWARD), Rsp_LiftTimeAward{.type = type, .coin = coins, .liftTimeSt = given | bit});
  }

  const FeatureHost host_;
  std::int64_t linkCoins_ = 0;  // that the next link is worth
};

}  // namespace

namespace Invites {
void Add(const FeatureHost& host) { host.gateway.Add<Invitations>(host); }
}  // namespace Invites
