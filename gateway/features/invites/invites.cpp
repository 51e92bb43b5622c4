// Gifts for visiting the game's pages on other sites, for opening the game by a link, and for linking another account.

#include "base/time_units.h"
#include "engine/native_layer.h"
#include "gateway/features/feature_part.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

// Names of saved numbers:
//   kTimesShown: how many invitations the player has seen
//   kGivenRewards: the rewards that were given, with one bit for each
//   kHasLinked: 1 if the player has linked an account
constexpr const char *kTimesShown = "invitations shown", *kGivenRewards = "given once", *kHasLinked = "linked";
constexpr std::int64_t kGift = 300'000;  // coins of each reward, for a beginner; players with higher bets get more

class Invitations : public FeaturePart {
 public:
  explicit Invitations(const FeatureHost& host) : FeaturePart(host) {
    Answer<Req_PropClientWindow>(PROP_CLIENT_WINDOW, [this](GatewayClient& client, Player& player, const auto&) {
      const std::int64_t shown = SavedNumber(player.userID, kTimesShown) + 1;
      host_.players.SaveValue(player.userID, kTimesShown, std::to_string(shown));
      client.Send(Lobby(PROP_CLIENT_WINDOW), Rsp_PropClientWindow{.num = std::int32_t(shown)});
    });
    Answer(LIFT_TIME_AWARD, &Invitations::GiveOnce);
    Answer<Req_LimitLinkAward>(LIMIT_LINK_AWARD, [this](GatewayClient& client, Player&, const auto& request) {
      Rsp_LimitLinkAward answer{.linkId = request.linkId, .coin = 0};
      if (request.linkId == kLinkId) answer.coin = std::exchange(linkCoins_, 0);
      if (answer.coin > 0) host_.players.Pay(client, answer.coin, Players::BalanceReason::ShownLater);
      client.Send(Lobby(LIMIT_LINK_AWARD), answer);
    });
    Answer<Req_AccountBindAward>(
        RECEIVE_ACCOUNT_BIND_AWARD, [this](GatewayClient& client, Player& player, const auto&) {
          const std::int64_t coins = SavedNumber(player.userID, kHasLinked) == 0 ? player.ScaleCoins(kGift) : 0;
          host_.players.SaveValue(player.userID, kHasLinked, "1");
          if (coins > 0) host_.players.Pay(client, coins, Players::BalanceReason::ShownLater);
          client.Send(Lobby(RECEIVE_ACCOUNT_BIND_AWARD), Rsp_AccountBindAward{.coin = coins, .fbBind = coins > 0});
        });
    TellAtLogin(&Invitations::LoginData);
    AddToAnswer(GET_USER_STATS_INFO,
                [this](const Player& player) { return Rsp_GetUserStatsInfo{.userStatsInfo = StatsOf(player)}; });
    OnWish("bought", [this](Player& player, const Wish& wish) {
      player.paid = wish.Number() * kDollar;
      host_.players.Keep(player);
    });
    OnWish("invited", [this](Player&, const Wish& wish) {
      constexpr int kInvitation = 2024;
      linkCoins_ = wish.Number();
      NativeLayer::Answer("VexoSDK", "action", kInvitation,
                          R"({"path": "game://open?linkId=)" + std::string(kLinkId) + "\"}");
    });
  }

 private:
  std::int64_t SavedNumber(std::int64_t userID, const char* note) const { return host_.players.Number(userID, note); }

  // Rounds the total of all purchases up to whole dollars, so that it is never 0 after a purchase.
  UserStatsInfo StatsOf(const Player& player) const {
    return {.fbBind = std::int32_t(SavedNumber(player.userID, kHasLinked)),
            .totalPurchase = std::int32_t((player.paid + kDollar - 1) / kDollar)};
  }
  static constexpr std::int64_t kDollar = 100;
  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.userStatsCfg = UserStatsCfg{.fbCoin = player.ScaleCoins(kGift)}};
    told.info = UserCommonInfo();
    told.info->userIndepInfo = UserIndepInfo{.liftTimeSt = SavedNumber(player.userID, kGivenRewards)};
    // New players get no invitations yet, so their limit counts as reached.
    constexpr std::int64_t kNewPlayerTime = 30 * kDaySeconds, kLimit = 100;
    const std::int64_t shown = host_.gateway.nowMillis() / 1000 - player.createTime < kNewPlayerTime
                                   ? kLimit
                                   : SavedNumber(player.userID, kTimesShown);
    told.info->userIndepInfo->clientSum.push_back(std::int32_t(shown));
    told.info->userStatsInfo = StatsOf(player);
    return told;
  }

  void GiveOnce(GatewayClient& client, Player& player, const Req_LiftTimeAward& request) {
    const std::int32_t type = request.type;
    if (type < 1 || type > 4) return;
    const std::int64_t given = SavedNumber(player.userID, kGivenRewards), bit = 1LL << type;
    const std::int64_t coins = (given & bit) == 0 ? player.ScaleCoins(kGift) : 0;
    host_.players.SaveValue(player.userID, kGivenRewards, std::to_string(given | bit));
    if (coins > 0) host_.players.Pay(client, coins, Players::BalanceReason::ShownLater);
    client.Send(Lobby(LIFT_TIME_AWARD), Rsp_LiftTimeAward{.type = type, .coin = coins, .liftTimeSt = given | bit});
  }

  static constexpr std::string_view kLinkId = "friend";
  // coins for opening the invitation link; 0: no link was opened, or its coins are already paid
  std::int64_t linkCoins_ = 0;
};

}  // namespace

namespace Invites {
void Add(const FeatureHost& host) { host.gateway.Add<Invitations>(host); }
}  // namespace Invites
