// Which keys the treasure week brings, and what its chests pay.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/treasure_keys.h"

using namespace PlatEvent;
using namespace TreasureKeys;

namespace {

enum Kind { kSilver, kGold, kPlatinum };
enum Return { kGoOn, kOpens, kFails };

struct TreasureWeek : FeaturesTest {
  TreasureWeek() {
    ServerPlayer().level = 20, ServerPlayer().createTime = now - 30 * kDaySeconds;
    Reconnect();
  }
  void Earn(int kind) {
    if (kind == kSilver) Say(SIGN_AWARD, Req_ReceiveSignAward{.type = 1});
    if (kind == kGold)
      for (const auto& hear : players->onMissionOfTheDay) hear(ServerPlayer(), Calendar::DayOf(now * 1000));
    if (kind == kPlatinum) EXPECT_TRUE(store.Paid(ServerPlayer().userID, 339));
    RunFor(0.1);
  }
  const Rsp_GetTreasureUserInfo& Told() {
    Say(GET_TREASURE_USER_INFO, Req_GetTreasureUserInfo());
    return *told_.operator->();
  }
  // Returns the states of the keys: for each day, a list with one key of each kind.
  std::vector<std::vector<int>> Keys() {
    std::vector<std::vector<int>> keys;
    for (const auto& day : Told().userStatus->keyDayStatus) keys.emplace_back(day->keyTypeStatus);
    return keys;
  }
  std::vector<int> Offers() {
    std::vector<int> offers;
    for (const auto& offer : Told().userStatus->productInfo) offers.push_back(offer->needShow);
    return offers;
  }
  // Tries a key, and returns the coins and diamonds that this pays.
  std::pair<std::int64_t, std::int64_t> Try(int kind, int day) {
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    Say(OPEN_COR_TREASURE_CHEST, Req_OpenCorTreasureChest{.keyType = kind, .index = day});
    return {ServerPlayer().coins - coins, ServerPlayer().diamonds - diamonds};
  }
  const LastSaid<Rsp_OpenCorTreasureChest> tried{OPEN_COR_TREASURE_CHEST};

 private:
  const LastSaid<Rsp_GetTreasureUserInfo> told_{GET_TREASURE_USER_INFO};
};
constexpr std::pair<std::int64_t, std::int64_t> kNothing;

TEST_F(TreasureWeek, EachWayBringsItsKeyOnceADay) {
  const LastSaid<Rsp_TreasureOutCorKey> key(TREASURE_OUT_COR_KEY);
  Wish("treasure day 0\n");
  std::vector<std::vector<int>> keys(kDays, std::vector<int>(kKinds, kNone));
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    SCOPED_TRACE(day);
    const bool isLast = day == kDays - 1;
    for (int kind = 0; kind < kKinds; ++kind) {
      if (day % (kind + 2) != 0) continue;  // the player earns no key of this kind on this day
      for (int time = 0; time < 2; ++time) Earn(kind);
      EXPECT_EQ(key->keyType, kind);
      keys[std::size_t(day)][std::size_t(kind)] = kUntried;
    }
    EXPECT_EQ(Keys(), keys);
    EXPECT_EQ(Told().isoping, isLast);
    EXPECT_EQ(Offers(), std::vector<int>(kKinds, isLast)) << "missed keys are for sale on the last day";
    if (!isLast) EXPECT_EQ(Try(kSilver, 0), kNothing) << "the chests open on the last day";
  }
  EXPECT_EQ(Keys(), std::vector(kDays, std::vector<int>(kKinds, kNone))) << "a new week has no keys";
}

// The player finishes a mission, but doesn't collect its reward, which then comes by mail. The mission's key must come,
// too.
TEST_F(TreasureWeek, AFinishedMissionBringsItsKeyEvenIfUnclaimed) {
  constexpr int kKeyDay = 2;
  Wish("treasure day 2\n");
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  Wish("missions 4\n");
  now += kDaySeconds;
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  const auto keys = Keys();
  for (int day = 0; day < kDays; ++day)
    EXPECT_EQ(keys[std::size_t(day)][kGold], day == kKeyDay ? kUntried : kNone) << day;
}

// On the next day, the game may request the missions or the chests first. The last day's mission must count in both
// cases.
TEST_F(TreasureWeek, TheLastDaysMissionCountsForUnopenedChests) {
  for (const bool asksForMissions : {true, false}) {
    Wish("treasure day 6\n");
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Wish("missions 4\n");
    now += kDaySeconds;
    if (asksForMissions) Say(GET_MISSION_INFO, Req_GetMissionInfo());
    Told();
    const auto mails = Mailbox(host).Of(ServerPlayer())->mail;
    EXPECT_EQ(std::ranges::count(mails, "Treasure week", [](const auto& mail) { return *mail->title; }),
              asksForMissions ? 1 : 2);
  }
}

// The player plays on when a new treasure week starts at midnight. The first mission must bring a key of the new week.
TEST_F(TreasureWeek, TheMissionOfAFirstDayCountsForItsOwnWeek) {
  now = Calendar::BeginOfWeek(Calendar::WeekAt(now * 1000, Calendar::kSunday), Calendar::kSunday) / 1000 - 60;
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  now += 120;
  Wish("missions 4\n");
  now += kDaySeconds;
  EXPECT_EQ(Keys().front()[kGold], kUntried);
}

TEST_F(TreasureWeek, BeginsWithItsLevel) {
  for (const int level : {4, 5}) {
    ServerPlayer().level = level;
    Wish("treasure day 2\n");
    for (int kind = 0; kind < kKinds; ++kind) Earn(kind);
    const bool isOpen = level == 5;
    EXPECT_EQ(Told().cfg->pluginOpen, isOpen);
    EXPECT_EQ(Keys()[2], std::vector<int>(kKinds, isOpen ? kUntried : kNone));
  }
}

TEST_F(TreasureWeek, BeginsDuringPlay) {
  ServerPlayer().level = 4;
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  const LastSaid<Rsp_GetTreasureUserInfo> told{GET_TREASURE_USER_INFO};
  Wish("levels 1\n");
  ASSERT_TRUE(told.operator->()) << "the game doesn't ask again";
  EXPECT_EQ(told->isLock, true);
}

TEST_F(TreasureWeek, TheContentOfAnUnopenedChestComesByMail) {
  std::string keys = "treasure day 0\n";
  for (int day = 0; day < kDays; ++day) keys += FormatText("key {0} {1}\n", int(kPlatinum), day);
  Wish(keys);
  now += kDays * kDaySeconds;
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  const auto mails = Mailbox(host).Of(ServerPlayer());
  std::vector<int> kinds;
  for (const auto& package : mails->mail.back()->packages) kinds.push_back(package->type);
  EXPECT_EQ(kinds, (std::vector<int>{Mailbox::kCoins, Mailbox::kDiamonds, Mailbox::kGift}));
}

// The player orders missing keys, but opens the chest with another key before the payment ends. Instead of the keys,
// the player gets what a chest contains.
TEST_F(TreasureWeek, KeysPaidAfterTheirChestIsOpenPayItsContent) {
  constexpr int kSilverKeys = 611;
  for (int day = 0; day < kDays; ++day) {
    SCOPED_TRACE(day);
    Wish(FormatText("treasure day 6\nkey 0 {0}\nkey 0 6\n", day));
    const Order order = store.Begin(ServerPlayer().userID, kSilverKeys);
    for (const int key : {day, kDays - 1}) Try(kSilver, key);
    EXPECT_FALSE(store.Paid(ServerPlayer().userID, kSilverKeys)) << "they are no longer for sale";
    const std::int64_t before = ServerPlayer().coins;
    EXPECT_TRUE(store.Paid(order));
    EXPECT_EQ(ServerPlayer().coins - before, 4'000'000 * ServerPlayer().packWorth);
  }
}

// The player pays for keys after their week has ended. Instead of the keys, the player gets the coins of a chest.
TEST_F(TreasureWeek, KeysPaidAfterTheirWeekPayTheChestsContent) {
  constexpr int kSilverKeys = 611;
  Wish("treasure day 6\nkey 0 6\n");
  const Order order = store.Begin(ServerPlayer().userID, kSilverKeys);
  now += kDaySeconds;
  EXPECT_FALSE(store.Paid(ServerPlayer().userID, kSilverKeys)) << "they are no longer for sale";
  const std::int64_t before = ServerPlayer().coins;
  EXPECT_TRUE(store.Paid(order));
  EXPECT_EQ(ServerPlayer().coins - before, 4'000'000 * ServerPlayer().packWorth);
  EXPECT_EQ(Keys()[3][kSilver], kNone);
}

TEST_F(TreasureWeek, KeysPaidTwicePayTheChestsContent) {
  constexpr int kSilverKeys = 611;
  Wish("treasure day 6\n");
  const Order first = store.Begin(ServerPlayer().userID, kSilverKeys),
              second = store.Begin(ServerPlayer().userID, kSilverKeys);
  EXPECT_TRUE(store.Paid(first));
  const std::int64_t before = ServerPlayer().coins;
  EXPECT_TRUE(store.Paid(second));
  EXPECT_EQ(ServerPlayer().coins - before, 4'000'000 * ServerPlayer().packWorth);
}

// The player buys keys, and travels east, where the treasure week ends some hours earlier. The keys must keep their
// value.
TEST_F(TreasureWeek, BoughtKeysKeepTheirValueInAnotherTimeZone) {
  constexpr int kSilverKeys = 611;
  now = *Told().cfg->endTime / 1000 - kDaySeconds / 2;
  EXPECT_TRUE(store.Paid(ServerPlayer().userID, kSilverKeys));
  setenv("TZ", "EET-2", 1);
  tzset();
  std::int64_t won = 0;
  for (int day = 0; day < kDays; ++day) won = std::max(won, Try(kSilver, day).first);
  unsetenv("TZ");
  tzset();
  EXPECT_GE(won, 4'000'000 * ServerPlayer().packWorth);
}

// Only one of seven keys opens a chest. A player without this key gets a consolation.
TEST_F(TreasureWeek, ABetterChestPaysMoreAndNoneIsEmpty) {
  std::int64_t before = 0, consoled = 0, diamonds = -1;
  for (int kind = 0; kind < kKinds; ++kind) {
    SCOPED_TRACE(kind);
    std::string keys = "treasure day 6\n";
    for (int day = 0; day < kDays; ++day) keys += FormatText("key {0} {1}\n", kind, day);
    Wish(keys);
    EXPECT_EQ(Offers()[std::size_t(kind)], false) << "no key is missing";
    int right = 0;
    for (; Try(kind, right) == kNothing; ++right) ASSERT_LT(right, kDays) << "none opens it";
    const RewardInfo& prize = *tried->chestReward;
    EXPECT_EQ(tried->returnType, kOpens);
    EXPECT_GT(prize.coin, before);
    EXPECT_GT(prize.gold, diamonds);
    before = prize.coin, diamonds = prize.gold;
    EXPECT_EQ(tried->keySellCoin, (kDays - 1 - right) * ServerPlayer().MinimumGift())
        << "a spin's worth for each untried key";
    EXPECT_EQ(*tried->cfg.front()->num, prize.coin);
    EXPECT_EQ(tried->cfg.size(), prize.gold > 0 ? 3U : 2U);
    EXPECT_FALSE(prize.stamp->stampList.empty());
    for (int day = 0; day < kDays; ++day) {
      EXPECT_EQ(Keys()[std::size_t(day)][std::size_t(kind)], day < right ? kWrong : day == right ? kRight : kSold);
      EXPECT_EQ(Try(kind, day), kNothing);
    }
    EXPECT_EQ(Told().userStatus->chestStatus[std::size_t(kind)], kOpened);

    Wish(FormatText("treasure day 6\nkey {0} {1}\n", kind, right));
    Try(kind, right);
    Wish(FormatText("key {0} {1}\n", kind, (right + 1) % kDays));
    EXPECT_EQ(Keys()[std::size_t((right + 1) % kDays)][std::size_t(kind)], kNone) << "it would open nothing";

    std::string others = "treasure day 6\n";
    for (int day = 0; day < kDays; ++day)
      if (day != right) others += FormatText("key {0} {1}\n", kind, day);
    Wish(others);
    const int last = right == kDays - 1 ? kDays - 2 : kDays - 1;
    for (int day = 0; day < last; ++day) EXPECT_EQ(Try(kind, day), kNothing);
    EXPECT_EQ(Told().userStatus->chestStatus[std::size_t(kind)], kClosed);
    const auto consolation = Try(kind, last);
    EXPECT_EQ(tried->returnType, kFails);
    EXPECT_EQ(consolation, std::pair(std::int64_t(tried->chestReward->coin), std::int64_t(0)));
    EXPECT_GT(consolation.first, consoled);
    EXPECT_LT(consolation.first, before);
    consoled = consolation.first;
    EXPECT_EQ(Keys()[std::size_t(right)][std::size_t(kind)], kRightLost);
    EXPECT_EQ(Told().userStatus->chestStatus[std::size_t(kind)], kFailed);
    EXPECT_EQ(Offers()[std::size_t(kind)], false) << "the chest is settled";
  }
}

}  // namespace
