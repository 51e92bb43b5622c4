// Daily sign-ins with a reward. New accounts begin with a calendar of seven days.

#include <chrono>

#include "api/plat_system.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace std::chrono;

namespace {

constexpr int kDaysInWeek = 7;
enum Kind { kCalendar = 1, kProgram = 2, kChests = 3 };
constexpr std::int32_t kCoins = 1;

// Coins for the seven sign-ins of a week, for beginners.
constexpr std::int64_t kRewards[kDaysInWeek] = {150'000, 150'000, 180'000, 200'000, 240'000, 300'000, 450'000};
// The type of stamp pack in each day's reward.
constexpr std::int32_t kNoStamps = -1, kStamps[kDaysInWeek] = {kNoStamps, kNoStamps, 0, kNoStamps, 0, kNoStamps, 1};
struct Chest {
  std::int32_t signIns;
  std::int64_t coins;
};
constexpr Chest kAllChests[] = {{5, 200'000}, {15, 400'000}, {30, 800'000}};
// Coins for each day in the calendar of new accounts. The last day pays these coins for each earlier sign-in.
constexpr std::int64_t kNewAccountCoins = 300'000;
constexpr std::int32_t kNewAccountMultipliers[kDaysInWeek] = {1, 1, 1, 1, 1, 1, 0};

days DayOf(std::int64_t millis) { return days(Calendar::DayOf(millis)); }

// A yearly festival that decorates the lobby.
struct Festival {
  EnumSpecialActive look;
  month_day first;
  days lasts;
};
constexpr Festival kFestivals[] = {{EnumSpecialActive::ChrisGift, December / 15, days(23)},
                                   {EnumSpecialActive::Chris, December / 15, days(23)},
                                   {EnumSpecialActive::ChunJie, February / 1, days(16)}};
std::vector<msg::Sub<SpecialActiveTime>> FestivalsAt(std::int64_t now) {
  const sys_days today(DayOf(now));
  const auto begin = [](sys_days day) { return Calendar::Begin(day.time_since_epoch().count()); };
  std::vector<msg::Sub<SpecialActiveTime>> all;
  for (const auto& [look, first, lasts] : kFestivals)
    for (const year each : {year_month_day(today).year(), year_month_day(today).year() - years(1)}) {
      const sys_days start = each / first;
      if (today >= start && today < start + lasts)
        all.push_back(
            SpecialActiveTime{.activeType = int(look), .startTime = begin(start), .endTime = begin(start + lasts)});
    }
  return all;
}

SignCfg Row(int day, std::int64_t coins) {
  SignCfg row{.day = day};
  row.rewardCfg.push_back(GoodsCfg{.type = kCoins, .num = coins});
  return row;
}

class SignIns : public FeaturePart {
 public:
  explicit SignIns(const FeatureHost& host) : FeaturePart(host) {
    Answer<Req_ReceiveSignAward>(SIGN_AWARD, [this](GatewayClient& client, Player& player, const auto& request) {
      SignIn(client, player, request.type == kProgram);
    });
    TellAtLogin(&SignIns::LoginData);
    OnWish("signed", [this](Player& player, const Wish& wish) { SetSigned(player, wish); });
    OnWish("age", [this](Player& player, const Wish& wish) {
      player.createTime = Now() / 1000 - seconds(days(wish.Number())).count();
      host_.players.Keep(player);
    });
    OnWish("knows the game", [this](Player& player, const Wish&) {
      player.SkipGuides();
      host_.players.Keep(player);
    });
    OnWish("midnight", [this](Player&, const Wish& wish) { SetClock(seconds(wish.Number())); });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.timeZone = std::int32_t(Calendar::Zone(Now()))};
    told.cfg->sgGroupCfg = Config(player);
    if (Calendar::hasHolidays) told.cfg->specialActive = FestivalsAt(Now());
    told.info = UserCommonInfo();
    told.info->signInfo = info_.Of(player);
    ShowPaid(player, *told.info->signInfo, told.cfg->sgGroupCfg);
    return told;
  }

  std::int64_t InChest(const Player& player, const Chest& chest) const {
    return std::max(chests_.ScaleCoins(player, chest.coins), chests_.ScaleShowCoins(player, chest.coins));
  }

  std::vector<msg::Sub<SignGroupCfg>> Config(const Player& player) const {
    SignGroupCfg calendar{.type = kCalendar}, program{.type = kProgram}, chests{.type = kChests};
    for (int day = 0; day < kDaysInWeek; ++day) {
      calendar.cfg.push_back(Row(day + 1, week_.ScaleShowCoins(player, kRewards[day])));
      if (kStamps[day] != kNoStamps) calendar.cfg.back()->rewardCfg.push_back(GoodsLists::Stamps(kStamps[day], 2));
      program.cfg.push_back(Row(day + 1, week_.ScaleShowCoins(player, kNewAccountCoins)));
      program.cfg.back()->multi = kNewAccountMultipliers[day];
    }
    for (const Chest& chest : kAllChests) chests.cfg.push_back(Row(chest.signIns, InChest(player, chest)));
    return {std::move(calendar), std::move(program), std::move(chests)};
  }

  // For past days, shows the coins that the player was really paid.
  void ShowPaid(const Player& player, const SignInfo& info, const std::vector<msg::Sub<SignGroupCfg>>& groups) {
    const auto paid = paid_.Of(player);
    const bool isNewWeek = HasBit(info.statusDay, kDaysInWeek) && DayOf(*info.successTime) < DayOf(Now());
    if (paid->type == kCalendar && isNewWeek) return;
    for (const auto& group : groups)
      for (const auto& day : paid->cfg) {
        if (group->type == paid->type) group->cfg[std::size_t(day->day - 1)]->rewardCfg.front()->num = *day->coin;
      }
  }
  void NotePaid(const Player& player, Kind kind, int day, std::int64_t coins) {
    auto paid = paid_.Of(player);
    if (paid->type != kind || (kind == kCalendar && day == 0)) paid = SignGroupCfg{.type = kind};
    paid->cfg.push_back(SignCfg{.day = day + 1, .coin = coins});
    paid_.Keep(player, *paid);
  }

  void SignIn(GatewayClient& client, Player& player, bool isNew) {
    const msg::Sub<SignInfo> info = info_.Of(player);
    Rsp_ReceiveSignAward answer;
    if (DayOf(*info->successTime) >= DayOf(Now())) {
      constexpr int kSignedAlready = 1;
      answer.errorCode = kSignedAlready;
    } else {
      info->successTime = Now();
      isNew ? GoOnInProgram(player, *info, answer) : GoOnInCalendar(player, *info, answer);
      info_.Keep(player, *info);
      for (const auto& reward : {answer.rewardInfo, answer.rewardInfoAccrue})
        if (reward) host_.goods.Give(player, *reward);
    }
    answer.successTime = *info->successTime;
    answer.statusDay = isNew ? *info->statusDayNovice : *info->statusDay;
    answer.accumulate = *info->accumulate;
    answer.multi = *info->multi;
    client.Send(Lobby(SIGN_AWARD), answer);
  }

  void GoOnInProgram(const Player& player, SignInfo& info, Rsp_ReceiveSignAward& answer) {
    const int age = int((DayOf(Now()) - DayOf(player.createTime * 1000)).count());
    const int day = std::clamp(age, 0, kDaysInWeek - 1);
    info.statusDayNovice = info.statusDayNovice | 2 << day;
    info.multi += kNewAccountMultipliers[day];
    NotePaid(player, kProgram, day, week_.ScaleShowCoins(player, kNewAccountCoins));
    const std::int64_t coins =
        week_.ScaleShowCoins(player, kNewAccountCoins) * (day == kDaysInWeek - 1 ? std::max(1, int(*info.multi)) : 1);
    answer.rewardInfo = RewardInfo{.coin = coins};
  }

  void GoOnInCalendar(const Player& player, SignInfo& info, Rsp_ReceiveSignAward& answer) {
    if (HasBit(info.statusDay, kDaysInWeek)) info.statusDay = 0;
    int day = 0;
    while (HasBit(info.statusDay, day + 1)) ++day;
    info.statusDay = info.statusDay | 2 << day;
    info.accumulate = info.accumulate >= std::end(kAllChests)[-1].signIns ? 1 : info.accumulate + 1;
    answer.rewardInfo = RewardInfo{.coin = week_.ScaleShowCoins(player, kRewards[day])};
    NotePaid(player, kCalendar, day, answer.rewardInfo->coin);
    if (kStamps[day] != kNoStamps) AddTo(*answer.rewardInfo, GoodsLists::Stamps(kStamps[day], 2));
    for (const Chest& chest : kAllChests)
      if (chest.signIns == info.accumulate) answer.rewardInfoAccrue = RewardInfo{.coin = InChest(player, chest)};
    if (day == kDaysInWeek - 1) week_.End(player);
    if (info.accumulate == std::end(kAllChests)[-1].signIns) chests_.End(player);
  }

  // --- Events ---

  void SetSigned(const Player& player, const Wish& wish) {
    const auto mask = std::int32_t(wish.Number()), count = std::int32_t(wish.Number(1));
    info_.Keep(player, {.successTime = Now() - milliseconds(days(wish.Number(2, 1))).count(),
                        .statusDayNovice = mask,
                        .statusDay = mask,
                        .accumulate = count,
                        .multi = count});
  }
  void SetClock(seconds untilMidnight) {
    const milliseconds ahead = milliseconds(Calendar::NextDay(Now()) - Now()) - untilMidnight;
    host_.gateway.nowMillis = [clock = host_.gateway.nowMillis, ahead] { return clock() + ahead.count(); };
  }

  // The coins that were promised to the player. They are saved, so that a reward never gets smaller before it is paid.
  const SeasonWorth week_{host_, "sign-in week"}, chests_{host_, "sign-in chests"};
  const PlayerRecord<SignInfo> info_{host_.players, "signIn"};
  // The coins that were paid on the latest days.
  const PlayerRecord<SignGroupCfg> paid_{host_.players, "signIn paid"};
};

}  // namespace

// Defined in events.cpp.
void AddDayEvents(const FeatureHost& host);

namespace Days {
void Add(const FeatureHost& host) {
  host.gateway.Add<SignIns>(host);
  AddDayEvents(host);
}
}  // namespace Days
