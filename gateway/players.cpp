#include "gateway/players.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "gateway/bet_table.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"

namespace {

constexpr std::int64_t kStakePerPoint = 1000;
constexpr std::int64_t kLevelReward = 150'000;
constexpr int kFavourites = 3;  // number of most played machines in a profile
// A bet is only proposed if the coins pay for this number of spins.
constexpr std::int64_t kSpinsToLast = 30;

struct Column {
  const char* name;
  std::variant<std::int64_t Player::*, std::string Player::*> field;
};
// Columns of the table `players`; the first one is the key. Add new columns at the end: older files then get them, too.
constexpr Column kColumns[] = {
    {"userID", &Player::userID},
    {"nickName", &Player::nickName},
    {"picUrl", &Player::picUrl},
    {"picUrl2", &Player::picUrl2},
    {"sex", &Player::sex},
    {"createTime", &Player::createTime},
    {"logins", &Player::logins},
    {"coins", &Player::coins},
    {"level", &Player::level},
    {"points", &Player::points},
    {"totalSpin", &Player::totalSpin},
    {"totalWins", &Player::totalWins},
    {"biggestWin", &Player::biggestWin},
    {"jpHit", &Player::jpHit},
    {"biggestJp", &Player::biggestJp},
    {"guideDot", &Player::guideDot},
    {"clientSt", &Player::clientSt},
    {"pbStatus", &Player::pbStatus},
    {"country", &Player::country},
    {"frame", &Player::frame},
    {"theme", &Player::theme},
    {"hasOwnName", &Player::hasOwnName},
    {"hasOwnPicture", &Player::hasOwnPicture},
    {"silverAt", &Player::silverAt},
    {"goldAt", &Player::goldAt},
    {"miniSlotSteps", &Player::miniSlotSteps},
    {"wheelSteps", &Player::wheelSteps},
    {"diamonds", &Player::diamonds},
    {"paid", &Player::paid},
    {"usualBet", &Player::usualBet},
    {"worth", &Player::worth},
    {"proposedBet", &Player::proposedBet},
    {"packWorth", &Player::packWorth},
    {"giftBet", &Player::giftBet},
};

// The factor for purchased coins. A purchase pays for about the same number of spins at each level.
std::int64_t PackWorthAt(std::int64_t level) {
  constexpr std::int64_t kFrom = 30, kSquare = 160, kPart = 2;
  const std::int64_t early = 1 + level / 5 + std::max<std::int64_t>(level - kFrom, 0) * 2 / 5;
  const std::int64_t highest = BetTable::Lowest(BetTable::OpenAt(level)).back();
  return std::max({early, level * level / kSquare, highest / BetTable::kFirst / kPart});
}

constexpr std::int64_t kNobody = 0;
// name of a saved text with two numbers:
// - the device's clock at the last save
// - how far the gateway's time was ahead of that clock
constexpr const char* kClock = "clock";

std::string ListOfColumns(const char* each) {
  std::string list;
  for (const Column& column : kColumns) list += (list.empty() ? "" : ", ") + std::string(each ? each : column.name);
  return list;
}

Database::Value Get(const Player& player, const Column& column) {
  return std::visit([&](auto field) { return Database::Value(player.*field); }, column.field);
}

std::string TextOf(const Database::Value& value) {
  const auto* number = std::get_if<std::int64_t>(&value);
  return number ? std::to_string(*number) : std::get<std::string>(value);
}

std::int64_t WithBit(std::int64_t bits, std::int32_t number) { return bits | std::int64_t(1) << (number & 63); }

constexpr MessageId kWho{vexosdk::CMD_ID_USER_INFO};

std::string Who(const Player& player, std::int64_t now) {
  vexosdk::Ans_Pro_GetUserInfo info{.userID = player.userID};
  info.baseInfo = vexosdk::Ans_BaseInfo{.gd = 0,
                                        .nikeName = player.nickName,
                                        .picUrl = player.picUrl,
                                        .loginNum = std::int32_t(player.logins),
                                        .loginIP = 0,
                                        .lastLoginTime = std::int32_t(now),
                                        .createTime = std::int32_t(player.createTime),
                                        .picUrl2 = player.picUrl2,
                                        .sex = std::int32_t(player.sex),
                                        .ipInfo = player.country};
  info.gameInfo = vexosdk::Ans_GameInfo{.bean = player.coins,
                                        .points = player.points,
                                        .win = 0,
                                        .loss = 0,
                                        .equal = 0,
                                        .esc = 0,
                                        .org = 0,
                                        .title = 0,
                                        .orgState = 0,
                                        .gameTime = 0,
                                        .serverTime = std::int32_t(now),
                                        .createTime = std::int32_t(player.createTime),
                                        .vipLv = 0,
                                        .gameGd = std::int32_t(player.diamonds)};
  return msg::Serialize(info);
}

}  // namespace

void Player::SkipGuides() {
  // bits of `clientSt` that mark the notices about the first island, the VIP club and the league as seen
  constexpr std::int64_t kNews = 1 << 5 | 1 << 11 | 1 << 14;
  totalSpin = std::max<std::int64_t>(totalSpin, 100);
  clientSt |= kNews;
  pbStatus = 0;
}

std::int64_t Player::ScaleCoins(std::int64_t beginners) const { return beginners * (giftBet / BetTable::kFirst); }

std::int64_t Player::ScaleShowCoins(std::int64_t beginners) const {
  constexpr std::int64_t kUsual = 40;
  return beginners * (std::min(proposedBet, kUsual * giftBet) / BetTable::kFirst);
}

std::int64_t Player::MinimumGift() const {
  constexpr std::int64_t kUsual = 5;
  return std::min(proposedBet, kUsual * giftBet);
}
std::int64_t Player::MinimumEarned() const {
  constexpr std::int64_t kProposed = 3, kUsual = 9;
  return std::min(kProposed * proposedBet, kUsual * giftBet);
}

std::int64_t Player::Fitting(const std::vector<std::int64_t>& bets, std::int64_t usual) const {
  // The usual bet is an average, which lags behind rising bets. So the result may be higher by a tenth.
  constexpr std::int64_t kMargin = 10;
  const std::int64_t most = std::min(usual + usual / kMargin, coins / kSpinsToLast);
  const auto above = std::ranges::upper_bound(bets, most);
  return above == bets.begin() ? bets.front() : *std::prev(above);
}

Players::Players(Gateway& gateway, const std::string& file)
    : gateway_(gateway), clock_(gateway.nowMillis), base_(file) {
  gateway.runInTransaction = [this](const std::function<void()>& handle) { base_.RunInTransaction(handle); };
  base_.Run("CREATE TABLE IF NOT EXISTS players (userID INTEGER PRIMARY KEY)");
  base_.Run("CREATE TABLE IF NOT EXISTS notes (userID INTEGER, name, bytes, PRIMARY KEY (userID, name))");
  base_.Run(
      "CREATE TABLE IF NOT EXISTS spins (userID INTEGER, machine INTEGER, count INTEGER, "
      "PRIMARY KEY (userID, machine))");
  std::vector<std::string> present;
  for (const Database::Row& row : base_.Run("PRAGMA table_info(players)")) present.push_back(TextOf(row[1]));
  const Player fresh;
  for (const Column& column : kColumns) {
    gateway.values[column.name] = [this, &column](const GatewayClient& client) {
      const Player* player = Of(client);
      return TextOf(Get(player ? *player : Player(), column));
    };
    if (std::ranges::count(present, column.name) != 0) continue;
    const Database::Value otherwise = Get(fresh, column);
    const bool isText = std::holds_alternative<std::string>(otherwise);
    base_.Run("ALTER TABLE players ADD COLUMN " + std::string(column.name) + " DEFAULT " +
              (isText ? "'" + TextOf(otherwise) + "'" : TextOf(otherwise)));
  }
  const auto byLevel = [&](const char* name, std::int64_t (*value)(std::int64_t level)) {
    gateway.values[name] = [this, value](const GatewayClient& client) {
      const Player* player = Of(client);
      return std::to_string(value(player ? player->level : 1));
    };
  };
  gateway.additions.emplace(kWho, [this](const GatewayClient& client) {
    const Player* player = Of(client);
    return Who(player ? *player : Player(), gateway_.nowMillis() / 1000);
  });
  byLevel("needExp", NeedExp);
  byLevel("nextLevel", [](std::int64_t level) { return level + 1; });
  byLevel("nextNeedExp", [](std::int64_t level) { return NeedExp(level + 1); });
  for (int place = 0; place < kFavourites; ++place)
    gateway.values["favourite" + std::to_string(place + 1)] = [this, place](const GatewayClient& client) {
      return Favourite(client, place);
    };
  AnswerSteps();
  AnswerProfile();
  StartClock();
}

// Starts the gateway's time. It never goes back, even if the device's clock does. Otherwise a daily gift could be
// collected twice.
void Players::StartClock() {
  // `kLatest`: December 1, 2037, because messages can't contain times after January 2038
  constexpr std::int64_t kYear = 31'557'600'000, kLatest = 2'143'238'400'000;
  std::int64_t shown = 0, ahead = 0;
  std::istringstream(LoadValue(kNobody, kClock)) >> shown >> ahead;
  const std::int64_t now = clock_(), latest = shown + ahead;
  if (now >= latest) return;
  // False if the device's clock was changed: set back, or set forward by more than a year.
  const bool hasGoneOn = now >= shown && now - shown < kYear;
  ahead = std::min(hasGoneOn ? ahead : latest - now, kLatest - now);
  gateway_.nowMillis = [clock = clock_, ahead] { return clock() + ahead; };
}

// Returns the experience points that lead from this level to the next. The usual bet brings them in 80 spins, and at
// the first levels in fewer.
std::int64_t Players::NeedExp(std::int64_t level) {
  constexpr std::int64_t kEach = 100, kLevels = 15, kSpins = 80, kFirstEvening = 44;
  const std::int64_t usual = kSpins * BetTable::UsualAt(level) / kStakePerPoint;
  return level > kFirstEvening ? usual : std::min(kEach * level * (1 + level / kLevels), usual);
}

Player* Players::Of(const GatewayClient& client) {
  const auto found = userIDs_.find(&client);
  return found == userIDs_.end() ? nullptr : &Known(found->second);
}

Player& Players::Known(std::int64_t userID) {
  const auto [place, fresh] = players_.try_emplace(userID);
  Player& player = place->second;
  if (!fresh) return player;
  const auto rows = base_.Run("SELECT " + ListOfColumns(nullptr) + " FROM players WHERE userID = ?", {userID});
  if (rows.empty()) {
    player = Player::newcomer;
    player.userID = userID;
    player.createTime = gateway_.nowMillis() / 1000;
  } else {
    for (std::size_t i = 0; i < std::size(kColumns); ++i)
      std::visit(
          [&]<class T>(T Player::* field) {
            if (const auto* value = std::get_if<T>(&rows[0][i])) player.*field = *value;
          },
          kColumns[i].field);
  }
  return player;
}

void Players::Keep(const Player& player) {
  static const std::string statement =
      "REPLACE INTO players (" + ListOfColumns(nullptr) + ") VALUES (" + ListOfColumns("?") + ")";
  Database::Row row;
  for (const Column& column : kColumns) row.push_back(Get(player, column));
  base_.Run(statement, row);
  const std::int64_t shown = clock_();
  SaveValue(kNobody, kClock, FormatText("{0} {1}", shown, gateway_.nowMillis() - shown));
}

std::string Players::LoadValue(std::int64_t userID, const std::string& name) {
  const auto rows = base_.Run("SELECT bytes FROM notes WHERE userID = ? AND name = ?", {userID, name});
  return rows.empty() ? "" : TextOf(rows[0][0]);
}
std::int64_t Players::Number(std::int64_t userID, const std::string& name, std::int64_t otherwise) {
  return NumberOr(LoadValue(userID, name), otherwise);
}
void Players::SaveValue(std::int64_t userID, const std::string& name, const std::string& bytes) {
  base_.Run("REPLACE INTO notes (userID, name, bytes) VALUES (?, ?, ?)", {userID, name, bytes});
}

// ---- Coins and levels ----

void Players::Pay(GatewayClient& client, std::int64_t coins, BalanceReason why) {
  Player* player = Of(client);
  if (!player) return;
  player->coins = BoundedAdd(player->coins, coins);
  Keep(*player);
  TellBalance(client, coins, player->coins, why);
}

void Players::TellBalance(GatewayClient& client, std::int64_t change, std::int64_t coins, BalanceReason why) {
  const Player* player = Of(client);
  client.Send({vexosdk::CMD_ID_USER_CHG}, vexosdk::Ans_UserInfoChg{.reason = 1,
                                                                   .subreason = std::int32_t(why),
                                                                   .chgcoin = change,
                                                                   .coin = coins,
                                                                   .points = player ? player->points : 0,
                                                                   .activeVal = 0});
}

void Players::TellAll(GatewayClient& client) {
  if (const Player* player = Of(client)) client.Send(kWho, Who(*player, gateway_.nowMillis() / 1000));
}

void Players::Stake(GatewayClient& client, std::int64_t coins) {
  Player* player = Of(client);
  if (!player) return;
  double times = vip(*player).exp;
  for (const auto& more : expTimes) times *= more(*player);
  const std::int64_t counted = std::min(coins, 2 * BetTable::UsualAt(player->level));
  player->points += std::llround(double(counted / kStakePerPoint) * times);
  ++player->totalSpin;
  for (const auto& hear : onStake) hear(*player, coins);
  Pay(client, -coins, BalanceReason::Spin);
}

void Players::Win(GatewayClient& client, std::int64_t coins, BalanceReason why) {
  Player* player = Of(client);
  if (!player || coins < 1) return;
  player->totalWins = BoundedAdd(player->totalWins, coins);
  player->biggestWin = std::max(player->biggestWin, coins);
  Pay(client, coins, why);
}

void Players::CountJackpots(GatewayClient& client, const std::vector<std::int64_t>& won) {
  Player* player = Of(client);
  if (!player) return;
  for (const std::int64_t coins : won) {
    ++player->jpHit;
    player->biggestJp = std::max(player->biggestJp, coins);
  }
}

PlatEvent::Pro_PointLevelUpInfo Players::LevelInfo(const Player& player, std::int64_t level) const {
  constexpr std::int32_t kCoins = 2;
  PlatEvent::Pro_PointLevelUpInfo info{.pointLvl = std::int32_t(level), .needExp = NeedExp(level)};
  info.rewardGoods.push_back(PlatEvent::Pro_GoodsInfo{.type = kCoins, .num = kLevelReward});
  if (addToLevel) addToLevel(player, info);
  return info;
}

void Players::CheckLevel(GatewayClient& client) {
  Player* player = Of(client);
  if (!player || player->points < NeedExp(player->level)) return;
  PlatEvent::Rsp_PointLevelUp notice;
  const std::int64_t before = player->level;
  std::int64_t coins = 0;
  while (player->points >= NeedExp(player->level)) {
    player->points -= NeedExp(player->level++);
    notice.levelUpInfo.push_back(LevelInfo(*player, player->level));
    coins += notice.levelUpInfo.back()->rewardGoods.front()->num;
  }
  notice.nextLevelInfo = LevelInfo(*player, player->level + 1);
  if (addToNotice) addToNotice(client, *player, notice);
  Pay(client, coins, BalanceReason::LevelUp);  // paid before the notice is sent: the game then shows the coins arriving
  client.Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::POINT_LEVEL_UP}, notice);
  hasLeveledUp_.insert(&client);
  for (const auto& hear : onLevel) hear(client, *player, before);
}

// ---- Machines ----

void Players::Played(GatewayClient& client, std::int32_t machine, std::int64_t bet) {
  // `usualBet` is an average of about the last 20 bets, or of the last 8 for new players.
  constexpr std::int64_t kNewPlayer = 400, kAveraged = 20, kAveragedIfNew = 8;
  if (Player* const player = Of(client)) {
    // Players who bet less because their coins run out keep their usual bet.
    player->lastBet = bet, player->lastBetAt = gateway_.nowMillis() / 1000;
    const bool isInNeed = bet < player->usualBet && player->coins < kSpinsToLast * player->usualBet;
    if (!isInNeed)
      player->usualBet += (bet - player->usualBet) / (player->totalSpin < kNewPlayer ? kAveragedIfNew : kAveraged);
    base_.Run("INSERT INTO spins VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET count = count + 1",
              {player->userID, std::int64_t(machine)});
  }
}

std::string Players::Favourite(const GatewayClient& client, int place) {
  const Player* player = Of(client);
  if (!player) return "0";
  const auto rows =
      base_.Run("SELECT machine FROM spins WHERE userID = ? ORDER BY count DESC, machine LIMIT 1 OFFSET ?",
                {player->userID, std::int64_t(place)});
  return rows.empty() ? "0" : TextOf(rows[0][0]);
}

// ---- Login, rewards and profile ----

void Players::Overheard(GatewayClient& client, const GatewayMessage& message) {
  if (message.id != MessageId{vexosdk::CMD_ID_LOGIN}) return;
  const auto login = msg::Parse<vexosdk::Req_Login>(message.body);
  if (!login) return;
  userIDs_[&client] = login->userID;
  Player& player = Known(login->userID);
  ++player.logins;
  Appraise(player);
  if (!login->nickName->empty() && !player.hasOwnName) player.nickName = login->nickName;
  if (!login->picUrl->empty() && !player.hasOwnPicture) player.picUrl = login->picUrl;
  if (!login->picUrl2->empty()) player.picUrl2 = login->picUrl2;
  player.sex = *login->sex;
  Keep(player);
}

void Players::Appraise(Player& player) const {
  player.proposedBet = std::max(BetTable::kFirst, player.Fitting(BetTable::All(), player.usualBet));
  player.giftBet = std::min(player.proposedBet, BetTable::UsualAt(player.level));
  player.packWorth = PackWorthAt(player.level);
  constexpr std::int64_t kPart = 2;
  player.worth = std::max<std::int64_t>(player.giftBet / BetTable::kFirst / kPart, 1);
}

Player Players::Grown(const Player& player) const {
  Player now = player;
  Appraise(now);
  for (const auto field : {&Player::proposedBet, &Player::giftBet, &Player::worth, &Player::packWorth})
    now.*field = std::max(now.*field, player.*field);
  return now;
}

void Players::FollowBets(GatewayClient& client) {
  Player* const player = Of(client);
  if (!player) return;
  const Player now = Grown(*player);
  const bool hasRisen = hasLeveledUp_.erase(&client) > 0;
  if (!hasRisen && now.proposedBet == player->proposedBet && now.giftBet == player->giftBet) return;
  *player = now;
  Keep(*player);
  client.Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_DATA_READY},
              PlatEvent::Rsp_UserDataReady{.status = 0, .allReady = true});
}

void Players::AnswerSteps() {
  using namespace PlatEvent;
  const auto on = [this]<class Request>(std::int32_t command, void (*change)(Player&, Request&)) {
    steps_.On<Request>({vexosdk::CMD_ID_PRIVATE, command}, [this, change](GatewayClient& client, Request& request) {
      if (Player* player = Of(client)) {
        change(*player, request);
        Keep(*player);
      }
    });
  };
  on(DOT_NOVICE_GUIDE, +[](Player& player, Req_DotNoviceGuide& request) { player.guideDot = *request.guideDot; });
  on(
      PLUGIN_BOOT_STATUS,
      +[](Player& player, Req_PluginBoot& request) { player.pbStatus = WithBit(player.pbStatus, *request.pluginPos); });
  steps_.On<Req_OperClientStatus>({vexosdk::CMD_ID_PRIVATE, OPER_CLIENT_STATUS},
                                  [this](GatewayClient& client, Req_OperClientStatus& request) {
                                    Player* player = Of(client);
                                    if (!player) return;
                                    player->clientSt = WithBit(player->clientSt, *request.type);
                                    Keep(*player);
                                    Rsp_OperClientStatus answer;
                                    answer.type = request.type;
                                    answer.clientSt = player->clientSt;
                                    client.Send({vexosdk::CMD_ID_PRIVATE, OPER_CLIENT_STATUS}, answer);
                                  });
}

void Players::AnswerProfile() {
  using namespace PlatEvent;
  const auto on = [this]<class Request>(MessageId id, void (*change)(GatewayClient&, Player&, Request&)) {
    steps_.On<Request>(id, [this, change](GatewayClient& client, Request& request) {
      Player* player = Of(client);
      if (!player) return;
      change(client, *player, request);
      Keep(*player);
    });
  };
  on(
      {vexosdk::CMD_ID_USER_UPDATEUSERINFO},
      +[](GatewayClient& client, Player& player, vexosdk::Req_UpdateUserInfo& request) {
        if (!request.nickName->empty()) player.nickName = request.nickName, player.hasOwnName = 1;
        if (!request.picUrl->empty()) player.picUrl = request.picUrl, player.hasOwnPicture = 1;
        client.Send({vexosdk::CMD_ID_USER_UPDATEUSERINFO}, vexosdk::Ans_NormalReturn{.retCode = 1});
      });
  on(
      {vexosdk::CMD_ID_PRIVATE, CHANGE_USER_PICURL},
      +[](GatewayClient&, Player& player, Req_ChangeUserPicUrl& request) {
        player.picUrl = request.picUrl, player.hasOwnPicture = 1;
      });
  on(
      {vexosdk::CMD_ID_PRIVATE, CHOOSE_PROP_USES},
      +[](GatewayClient& client, Player& player, Req_ChoosePropUses& request) {
        constexpr std::int32_t kFrame = 1, kTheme = 3;
        const std::int64_t prop = NumberOr<std::int64_t>(*request.propStr);
        if (request.type == kFrame) player.frame = prop;
        if (request.type == kTheme) player.theme = prop;
        client.Send({vexosdk::CMD_ID_PRIVATE, CHOOSE_PROP_USES}, Rsp_ChoosePropUses());
      });
  on(
      {vexosdk::CMD_ID_PRIVATE, CHANGE_USER_IP_INFO},
      +[](GatewayClient& client, Player& player, Req_ChangeUserIpInfo& request) {
        player.country = request.ipLocation;
        client.Send({vexosdk::CMD_ID_PRIVATE, CHANGE_USER_IP_INFO}, Rsp_ChangeUserIpInfo{.ipLocation = player.country});
      });
}
