// The lounge. Players get points for spins, and a card for points. Players with a valid card are members.

#include "api/goods_ids.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

// Names of saved numbers:
//   kPass: when the player's lounge pass ends, in seconds since 1970
//   kPoints: the player's lounge points
//   kStampDay: the last day on which the player has got stamps
constexpr const char *kPass = "lounge pass", *kPoints = "lounge points", *kStampDay = "lounge stamps";
constexpr std::int32_t kNormalProp = 2, kExpireProp = 3, kPassProp = 5,
                       kPointsProp = Define::C_Common::GoodsID::LoungePoint;
constexpr std::int32_t kForCard = 1000, kSpins = 50, kPointsForSpins = 20, kPointsForDollar = 5;
constexpr std::int32_t kWelcomed = 6;  // bit of `clientSt` that the game sets after welcoming a member
constexpr double kMoreExp = 1.2;
constexpr std::int64_t kMinBet = 100'000, kCardSeconds = kDaySeconds;
constexpr std::int32_t kMoreBonus = 50;  // percent more for the lobby's bonuses

// Ways to get lounge points, with their numbers in the messages.
enum Ways : std::int32_t { kSpinning = 1, kRoundLevels };
struct BonusWay {
  std::int32_t way, points;
  int bonus;  // number of a timed bonus in Players::onBonus
};
constexpr BonusWay kBonusWays[] = {{3, 30, 1002}, {4, 30, 1001}, {5, 15, 2}, {6, 10, 1}, {7, 10, Players::kFreeCoins}};
constexpr std::int32_t kForRoundLevel = 50;

class LoungeClub : public FeaturePart {
 public:
  explicit LoungeClub(const FeatureHost& host) : FeaturePart(host) {
    Answer<Req_GetUserLoungeInfo>(GET_USER_LOUNGE_INFO, [this](GatewayClient& client, Player& player, const auto&) {
      AddPoints(player, 0);  // if the lounge card has expired, exchanges saved points for a new one
      TellStanding(client, player);
    });
    Answer<Req_CheckClientHall>(CHECK_CLIENT_HALL, [this](GatewayClient& client, Player& player, const auto&) {
      client.Send(Lobby(CHECK_CLIENT_HALL), Rsp_CheckClientHall{.sendFlag = IsNew(player)});
      SendStamps(player);
    });
    // This call adds no points, but renews an expired lounge pass if the player has enough points.
    Before(GET_PLAT_INFO, [this](const Player& player) { AddPoints(player, 0); });
    TellAtLogin(&LoungeClub::LoginData);
    host.players.bonusShares.push_back(
        [this](const Player& player) { return Number(player.userID, kPass) > Now() ? kMoreBonus / 100.0 : 0; });
    host.players.expTimes.push_back(
        [this](const Player& player) { return Number(player.userID, kPass) > Now() ? kMoreExp : 1; });
    host.players.onLevel.push_back([this](GatewayClient&, const Player& player, std::int64_t before) {
      if (const auto rounds = std::int32_t(player.level / 10 - before / 10); rounds > 0)
        AddPoints(player, rounds * kForRoundLevel);
    });
    host.players.onBonus.push_back([this](const Player& player, int bonus) {
      const auto* const way = std::ranges::find(kBonusWays, bonus, &BonusWay::bonus);
      if (way != std::end(kBonusWays)) AddPoints(player, way->points);
    });
    host.store.onPaid.push_back([this](const Purchase& purchase) {
      if (purchase.reward.coin > 0)
        AddPoints(purchase.player, std::int32_t(std::ceil(*purchase.product.price)) * kPointsForDollar);
    });
    OnWish("lounge", [this](Player& player, const Wish& wish) { GivePass(player, wish.Number() * kHourSeconds); });
    OnWish("lounge ends", [this](Player& player, const Wish& wish) { GivePass(player, wish.Number()); });
    OnWish("points", [this](Player& player, const Wish& wish) {
      AddPoints(player, std::int32_t(wish.Number()) - Number(player.userID, kPoints));
    });
  }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    FeaturePart::Overheard(client, message);
    if (message.id != MessageId{vexosdk::CMD_ID_GAME_MESSAGE, Slot2::CMD_SPIN}) return;
    const auto spin = msg::Parse<Slot2::Req_Spin>(message.body);
    const Player* const player = host_.players.Of(client);
    if (!spin || !player || spin->betCoin < kMinBet) return;
    const auto standing = standing_.Of(player->userID);
    standing->spin += 1;
    const bool isFull = standing->spin >= kSpins;
    if (isFull) standing->spin = 0;
    standing_.Keep(player->userID, *standing);
    if (!isFull) return;
    AddPoints(*player, kPointsForSpins);
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  std::int32_t Number(std::int64_t userID, const char* note) const {
    return std::int32_t(host_.players.Number(userID, note));
  }
  void TellStanding(GatewayClient& client, const Player& player) {
    Rsp_GetUserLoungeInfo answer;
    answer.userLoungeInfo = standing_.Of(player.userID);
    client.Send(Lobby(GET_USER_LOUNGE_INFO), answer);
  }

  // True for a member whom the game hasn't welcomed yet.
  bool IsNew(const Player& player) const {
    return Number(player.userID, kPass) > Now() && !HasBit(player.clientSt, kWelcomed);
  }
  PropInfo PassOf(std::int64_t userID) const {
    const std::int32_t until = Number(userID, kPass);
    return {
        .propType = kExpireProp,
        .data = msg::Serialize(ExpireProp{.propID = kPassProp, .subPropID = 0, .expireTime = until, .totalNum = 1})};
  }
  PropInfo PointsOf(std::int64_t userID) const {
    return {.propType = kNormalProp,
            .data = msg::Serialize(NormalProp{.propID = kPointsProp, .totalNum = Number(userID, kPoints)})};
  }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    constexpr std::int32_t kUnlockLevel = 8, kOnTheRoad = 23;
    LoungeCfg cfg{.unlockLv = kUnlockLevel, .cardPt = kForCard, .betCoin = kMinBet, .fixMore = kMoreBonus};
    cfg.lonugeAdd = {LonugeAdd{.type = kSpinning, .lgPoint = kPointsForSpins, .count = kSpins},
                     LonugeAdd{.type = kRoundLevels, .lgPoint = kForRoundLevel}};
    for (const BonusWay& way : kBonusWays) cfg.lonugeAdd.push_back(LonugeAdd{.type = way.way, .lgPoint = way.points});
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    told.cfg->loungeCfg = std::move(cfg);
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kOnTheRoad, .needLv = kUnlockLevel});
    told.info = UserCommonInfo();
    told.info->userLoungeInfo = standing_.Of(player.userID);
    told.info->userPropInfo.push_back(PointsOf(player.userID));
    if (Number(player.userID, kPass) > Now()) told.info->userPropInfo.push_back(PassOf(player.userID));
    return told;
  }

  // Sends a change of lounge cards or points. Then sends the lounge's data, so that the game refreshes its pages.
  void TellChange(const Player& player, PropInfo prop) {
    constexpr std::int32_t kChanged = 1;
    Rsp_PropInfo change{.type = kChanged};
    change.prop.push_back(std::move(prop));
    GatewayClient* const client = host_.goods.ClientOf(player);
    if (!client) return;
    client->Send(Lobby(GET_ALL_PROP_INFO), change);
    TellStanding(*client, player);
  }

  // Adds points, and exchanges them for cards. Players can have two cards at most: the current card, and the next one.
  void AddPoints(const Player& player, std::int32_t more) {
    const std::int32_t before = Number(player.userID, kPoints);
    std::int32_t points = before + more;
    for (; points >= kForCard && IsPlaceFree(player); points -= kForCard) GiveCard(player);
    if (points == before) return;
    host_.players.SaveValue(player.userID, kPoints, std::to_string(points));
    TellChange(player, PointsOf(player.userID));
  }
  bool IsPlaceFree(const Player& player) {
    return Number(player.userID, kPass) <= Now() || standing_.Of(player.userID)->canGetMill <= Now() * 1000;
  }
  void GiveCard(const Player& player) {
    const std::int64_t until = Number(player.userID, kPass);
    if (until <= Now()) return GivePass(player, kCardSeconds);
    const auto standing = standing_.Of(player.userID);
    standing->canGetMill = until * 1000;
    standing_.Keep(player.userID, *standing);
    host_.players.SaveValue(player.userID, kPass, std::to_string(until + kCardSeconds));
    TellChange(player, PassOf(player.userID));
  }

  // Sends members their daily stamps by mail.
  void SendStamps(const Player& player) {
    constexpr std::int32_t kStamps = 3;
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    if (Number(player.userID, kPass) <= Now() || Number(player.userID, kStampDay) >= today) return;
    host_.players.SaveValue(player.userID, kStampDay, std::to_string(today));
    mailbox_.Send(player, "Lounge", "Here are today's stamps for you as a member.",
                  {.stamp = StampPackage{.type = 0, .star = 3, .num = kStamps}});
  }
  void GivePass(const Player& player, std::int64_t seconds) {
    if (Number(player.userID, kPass) <= Now()) {
      Player& saved = host_.players.Known(player.userID);
      saved.clientSt &= ~(std::int64_t(1) << kWelcomed);
      host_.players.Keep(saved);
    }
    host_.players.SaveValue(player.userID, kPass, std::to_string(Now() + seconds));
    TellChange(player, PassOf(player.userID));
    SendStamps(player);
  }

  const Mailbox mailbox_{host_};
  const PlayerRecord<UserLoungeInfo> standing_{host_.players, "lounge"};
};

}  // namespace

namespace Lounge {
void Add(const FeatureHost& host) { host.gateway.Add<LoungeClub>(host); }
}  // namespace Lounge
