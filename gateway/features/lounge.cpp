// The lounge. Who spins collects points for a card; while one lasts he is a member.

#include "gateway/features/features.h"
#include "protocol/PlatData.msg.h"
#include "protocol/ThemeCommon.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char *kPass = "lounge pass", *kStanding = "lounge", *kPoints = "lounge points";  // notes
constexpr std::int32_t kNormalProp = 2, kExpireProp = 3, kPassProp = 5, kPointsProp = 100010;
constexpr std::int32_t kForCard = 1000, kSpins = 50, kPointsForSpins = 20;
constexpr std::int64_t kLeastBet = 100'000, kCardSeconds = 24 * 60 * 60;
constexpr std::int32_t kMoreBonus = 50;  // per cent of the lobby's bonuses

class LoungeClub : public MessageTable {
 public:
  explicit LoungeClub(const FeatureHost& host) : host_(host) {
    On<Req_GetUserLoungeInfo>(Private(GET_USER_LOUNGE_INFO), [this](GatewayClient& client, const auto&) {
      if (const Player* const player = host_.players.Of(client)) TellStanding(client, *player);
    });
    On<Req_CheckClientHall>(Private(CHECK_CLIENT_HALL), [this](GatewayClient& client, const auto&) {
      client.Send(Private(CHECK_CLIENT_HALL), Rsp_CheckClientHall{.sendFlag = std::exchange(isNew_, false)});
    });
    host.gateway.additions.emplace(Private(GET_PLAT_INFO),
                                   [this](const GatewayClient& client) { return Told(client); });
    host.players.bonusShares.push_back(
        [this](const Player& player) { return Kept(player.userID, kPass) > Now() ? kMoreBonus / 100.0 : 0; });
    host.events.On("lounge", [this](GatewayClient& client, const Wish& wish) {
      constexpr std::int64_t kHour = 60 * 60;
      GivePass(client, wish.Number() * kHour);
    });
    host.events.On("lounge ends", [this](GatewayClient& client, const Wish& wish) { GivePass(client, wish.Number()); });
    host.events.On("points", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client))
        AddPoints(client, std::int32_t(wish.Number()) - Kept(player->userID, kPoints));
    });
  }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != MessageId{vexosdk::CMD_ID_GAME_MESSAGE, Slot2::CMD_SPIN}) return;
    const auto spin = msg::Parse<Slot2::Req_Spin>(message.body);
    const Player* const player = host_.players.Of(client);
    if (!spin || !player || spin->betCoin < kLeastBet) return;
    const auto standing = StandingOf(player->userID);
    standing->spin += 1;
    const bool isFull = standing->spin >= kSpins;
    if (isFull) standing->spin = 0;
    Keep(player->userID, *standing);
    if (!isFull) return;
    AddPoints(client, kPointsForSpins);
    TellStanding(client, *player);
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  std::int32_t Kept(std::int64_t userID, const char* note) const {
    return std::int32_t(host_.players.Number(userID, note));
  }
  msg::Sub<UserLoungeInfo> StandingOf(std::int64_t userID) {
    return msg::Parse<UserLoungeInfo>(host_.players.Note(userID, kStanding));
  }
  void Keep(std::int64_t userID, const UserLoungeInfo& standing) {
    host_.players.SetNote(userID, kStanding, msg::Serialize(standing));
  }
  void TellStanding(GatewayClient& client, const Player& player) {
    Rsp_GetUserLoungeInfo answer;
    answer.userLoungeInfo = StandingOf(player.userID);
    client.Send(Private(GET_USER_LOUNGE_INFO), answer);
  }

  PropInfo PassOf(std::int64_t userID) const {
    const std::int32_t until = Kept(userID, kPass);
    return {
        .propType = kExpireProp,
        .data = msg::Serialize(ExpireProp{.propID = kPassProp, .subPropID = 0, .expireTime = until, .totalNum = 1})};
  }
  PropInfo PointsOf(std::int64_t userID) const {
    return {.propType = kNormalProp,
            .data = msg::Serialize(NormalProp{.propID = kPointsProp, .totalNum = Kept(userID, kPoints)})};
  }

  std::string Told(const GatewayClient& client) {
    constexpr std::int32_t kUnlockLevel = 8, kOnTheRoad = 23;
    LoungeCfg cfg{.unlockLv = kUnlockLevel, .cardPt = kForCard, .betCoin = kLeastBet, .fixMore = kMoreBonus};
    constexpr std::int32_t kPerWay[] = {kPointsForSpins, 50, 30, 30, 15, 10, 10};
    for (std::int32_t way = 0; way < std::ssize(kPerWay); ++way)
      cfg.lonugeAdd.push_back(LonugeAdd{.type = way + 1, .lgPoint = kPerWay[way], .count = way == 0 ? kSpins : 0});
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    told.cfg->loungeCfg = std::move(cfg);
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kOnTheRoad, .needLv = kUnlockLevel});
    told.info = UserCommonInfo();
    if (const Player* const player = host_.players.Of(client)) {
      told.info->userLoungeInfo = StandingOf(player->userID);
      told.info->userPropInfo.push_back(PointsOf(player->userID));
      if (Kept(player->userID, kPass) > Now()) told.info->userPropInfo.push_back(PassOf(player->userID));
    }
    return msg::Serialize(told);
  }

  void TellChange(GatewayClient& client, PropInfo prop) {
    constexpr std::int32_t kChanged = 1;
    Rsp_PropInfo change{.type = kChanged};
    change.prop.push_back(std::move(prop));
    client.Send(Private(GET_ALL_PROP_INFO), change);
  }

  // Who has enough of them gets a card. A second one waits until the first has ended.
  void AddPoints(GatewayClient& client, std::int32_t more) {
    const Player* const player = host_.players.Of(client);
    if (!player) return;
    std::int32_t points = Kept(player->userID, kPoints) + more;
    const bool isEnough = points >= kForCard && Kept(player->userID, kPass) <= Now();
    if (isEnough) points -= kForCard;
    host_.players.SetNote(player->userID, kPoints, std::to_string(points));
    TellChange(client, PointsOf(player->userID));
    if (isEnough) GivePass(client, kCardSeconds);
  }

  void GivePass(GatewayClient& client, std::int64_t seconds) {
    const Player* const player = host_.players.Of(client);
    if (!player) return;
    isNew_ = Kept(player->userID, kPass) <= Now();
    host_.players.SetNote(player->userID, kPass, std::to_string(Now() + seconds));
    TellChange(client, PassOf(player->userID));
  }

  const FeatureHost host_;
  bool isNew_ = false;  // a pass of which the client hasn't asked yet
};

}  // namespace

namespace Lounge {
void Add(const FeatureHost& host) { host.gateway.Add<LoungeClub>(host); }
}  // namespace Lounge
