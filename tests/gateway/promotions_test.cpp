// Sales, jackpots and the lottery.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/bet_table.h"
#include "gateway/features/activities.h"
#include "gateway/features/bingo/bingo_cards.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

enum StorePack { kFor2 = 339, kFor5, kFor10, kFor20, kFor50, kFor100 };

struct Promotions : FeaturesTest {
  Promotions() {
    constexpr std::int64_t kWednesday = 1'700'611'200;  // no sale runs on this day
    now = kWednesday + kDaySeconds / 2;
    ServerPlayer().level = 9;  // below level 10, no events start by themselves
    ServerPlayer().coins = 100'000'000;
    Reconnect();
    // gives the highest VIP tier, so that no purchase raises the tier and its bonus
    goods.addVipPoints(ServerPlayer(), 100'000'000);
  }
  std::int64_t GainOf(const std::function<void()>& step) {
    const std::int64_t before = ServerPlayer().coins;
    step();
    return ServerPlayer().coins - before;
  }
  std::int64_t Buy(int item) {
    return GainOf([&] { EXPECT_TRUE(store.Paid(ServerPlayer().userID, item)); });
  }
  void Begin(CLevel kind) { activities.Begin(ServerPlayer(), kind); }

  Activities activities{host};
};

TEST_F(Promotions, SalesMultiplyWhatTheStoreSells) {
  const struct {
    CLevel sale;
    std::vector<double> times;  // factors by which the sale multiplies the packs for $5, $10, $20, $50 and $100
  } cases[] = {{CLevel::ThreeSell, {1.5, 1.5, 1.5, 1.5, 1.5}},
               // the same factors as before, because the previous sale is still running
               {CLevel::DoubelSell, {1.5, 1.5, 1.5, 1.5, 1.5}},
               {CLevel::MultSell, {1.5, 1.5, 2, 2, 2.5}}};
  std::vector<std::int64_t> usual;
  for (int pack = kFor5; pack <= kFor100; ++pack) usual.push_back(Buy(pack));
  for (const auto& [sale, times] : cases) {
    Begin(sale);
    for (int pack = kFor5; pack <= kFor100; ++pack) {
      const auto place = std::size_t(pack - kFor5);
      EXPECT_EQ(double(Buy(pack)), double(usual[place]) * times[place]) << int(sale) << ", " << pack;
    }
  }
}

// The game shows the sale until the notice of its end arrives, so the sale must be valid until then.
TEST_F(Promotions, ASaleIsValidWhileItIsStillShown) {
  const std::int64_t usual = Buy(kFor5);
  activities.Begin(ServerPlayer(), CLevel::HalloweenPromoteShop, now + 60);
  for (const auto& [seconds, times] : {std::pair(59, 2), {4, 2}, {30, 1}}) {
    now += seconds;
    EXPECT_EQ(Buy(kFor5), usual * times) << seconds;
  }
}

// Each purchase of a day raises the player's jackpot, and pays this increase at once.
TEST_F(Promotions, ADaysPurchasesWinTheJackpotsOfTheirTable) {
  // Coins that a beginner gets for one dollar: the pack for $0.99 has 1,500,000 coins.
  constexpr double kForACoin = 1'500'000 / 0.99;
  const std::int64_t for2 = Buy(kFor2), for10 = Buy(kFor10), for50 = Buy(kFor50);
  Begin(CLevel::JPBlast);
  const struct {
    int pack;
    std::int64_t usual;
    double dollars;  // the day's jackpot after this purchase
  } cases[] = {{kFor2, for2, 1}, {kFor2, for2, 1}, {kFor10, for10, 5}, {kFor10, for10, 12}, {kFor50, for50, 30}};
  const std::int64_t times = ServerPlayer().packWorth;
  for (int day = 0; day < 2; ++day, now += kDaySeconds) {
    double won = 0;
    for (const auto& each : cases) {
      const double more = (each.dollars - std::exchange(won, each.dollars)) * kForACoin * double(times);
      EXPECT_NEAR(double(Buy(each.pack) - each.usual), more, 2) << each.pack << " on day " << day;
    }
    if (day == 0) Begin(CLevel::JPBlast);
  }
}

// The sale's table shows each jackpot in dollars, and as a multiple of the bet. The jackpot must be worth both.
TEST_F(Promotions, AJackpotIsWorthTheBetsOfItsTable) {
  for (int level = 10; level < 2'000; level += 1 + level / 20) {
    ServerPlayer().level = level;
    Reconnect();
    Begin(CLevel::JPBlast);
    const auto cfg = msg::Parse<DJCfg>(*activities.Load(ServerPlayer())->cfg.back()->cfg);
    const std::int64_t highest = BetTable::Lowest(BetTable::OpenAt(level)).back();
    for (const auto& tier : cfg->cfg)
      EXPECT_GE(double(*cfg->coin) / 0.99 * tier->priceMulti, double(highest * tier->coinMulti)) << level;
  }
}

TEST_F(Promotions, EachDaysPurchasesWinItsOwnJackpot) {
  const std::int64_t usual = Buy(kFor10);
  for (const CLevel kind : {CLevel::JPBlast, CLevel::RepeatWin}) {
    Begin(kind);
    const std::int64_t first = Buy(kFor10) - usual;
    EXPECT_GT(first, 0) << int(kind);
    now += kDaySeconds;
    EXPECT_EQ(Buy(kFor10) - usual, first) << int(kind);
    activities.End(ServerPlayer(), kind);
    now -= kDaySeconds;
  }
}

// In the sale RepeatWin, a purchase also pays an earlier win. It must do so even if the sale ends during the payment.
TEST_F(Promotions, APaidWinIsRepeatedWhateverHappensDuringThePayment) {
  constexpr int kGivesUp = 2;
  constexpr std::int64_t kWin = 1'000'000'000;
  for (const bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    Begin(CLevel::RepeatWin);
    Wish("stash " + std::to_string(kWin));
    const Order order = store.Begin(ServerPlayer().userID, kFor5);
    if (isOver)
      activities.End(ServerPlayer(), CLevel::RepeatWin);
    else
      Say(ACTIVE_OF_C_SEND, Req_ActiveSend{.type = int(CLevel::RepeatWin),
                                           .data = msg::Serialize(RepeatWinSend{.stashCoinSave = kGivesUp})});
    EXPECT_GT(GainOf([&] { store.Paid(order); }), kWin);
    EXPECT_LT(Buy(kFor5), kWin) << "paid only once";
  }
}

// The player orders just before midnight, and pays after midnight. The purchase must still win the jackpot of the first
// day.
TEST_F(Promotions, APurchasePaidAfterMidnightWinsTheJackpotOfItsDay) {
  constexpr std::int64_t kWin = 1'000'000'000;
  const std::int64_t usual = Buy(kFor5);
  for (const CLevel kind : {CLevel::JPBlast, CLevel::RepeatWin}) Begin(kind);
  Wish("stash " + std::to_string(kWin));
  const Order order = store.Begin(ServerPlayer().userID, kFor5);
  for (const CLevel kind : {CLevel::JPBlast, CLevel::RepeatWin}) activities.End(ServerPlayer(), kind);
  const double jackpots = 2 * 1'500'000 / 0.99 * double(ServerPlayer().packWorth);
  EXPECT_NEAR(double(GainOf([&] { store.Paid(order); }) - usual - kWin), jackpots, 2);
}

// The player starts two orders, and then pays both. Only one of them may win the jackpot and repeat the earlier win.
TEST_F(Promotions, TwoOrdersWinTheDailyJackpotAndAnEarlierWinOnce) {
  constexpr std::int64_t kWin = 1'000'000'000;
  const std::int64_t usual = Buy(kFor5);
  for (const CLevel kind : {CLevel::JPBlast, CLevel::RepeatWin}) Begin(kind);
  Wish("stash " + std::to_string(kWin));
  const Order first = store.Begin(ServerPlayer().userID, kFor5), second = store.Begin(ServerPlayer().userID, kFor5);
  EXPECT_GT(GainOf([&] { store.Paid(first); }), usual + kWin);
  EXPECT_EQ(GainOf([&] { store.Paid(second); }), usual);
}

TEST_F(Promotions, BoughtSpinsComeToTheCardThatTheyWereOrderedFor) {
  const auto playsWith = [this](int card) { Say(CACHE_BINGO_PAY_INDEX, Req_CacheBingoPayIndex{.bingoIndex = card}); };
  for (int card = 0; card < 2; ++card) Wish("bingo card 1");
  playsWith(1);
  const Order order = store.Begin(ServerPlayer().userID, 2701);
  playsWith(2);
  store.Paid(order);
  EXPECT_EQ(BingoCards(host).Load(ServerPlayer(), 1)->spinTimes, 9);
}

TEST_F(Promotions, TicketsComeForSpinsAndDollarsAndWinByTheirMatches) {
  constexpr CLevel kLottery = CLevel::Lottery;
  const auto lottery = [this] { return activities.Standing<UserLLotteryData>(ServerPlayer(), kLottery); };
  Begin(kLottery);
  // The last purchase brings no tickets.
  const struct {
    int pack, tickets, left;
  } purchases[] = {{kFor2, 1, 2}, {kFor2, 1, 4}, {kFor2, 2, 1}, {kFor20, 6, 1}, {1201, 6, 1}};
  for (const auto& [pack, tickets, left] : purchases) {
    Buy(pack);
    EXPECT_EQ(lottery()->ticketNum, tickets) << pack;
    EXPECT_EQ(lottery()->pur, left) << pack;
  }
  for (int spin = 0; spin < 60; ++spin) players->Stake(*gateway.Clients().back(), 20'000);
  EXPECT_EQ(lottery()->ticketNum, 6) << "the bets were too low";
  for (int spin = 0; spin < 60; ++spin) players->Stake(*gateway.Clients().back(), 30'000);
  EXPECT_EQ(lottery()->ticketNum, 7) << "one a day";
  now += kDaySeconds;
  Say(GET_PLAT_INFO, Req_GetPlatInfo{});
  EXPECT_EQ(lottery()->spin, 0) << "the next ticket can be earned";
  LuckyLotterySend sent;
  const std::vector<std::vector<int>> tickets = {{1, 2, 3}, {3, 2, 9}, {1, 8, 9}, {7, 8, 9}, {5, 5, 6}, {12, 13, 1}};
  for (const auto& ticket : tickets) sent.number.insert(sent.number.end(), ticket.begin(), ticket.end());
  Say(ACTIVE_OF_C_SEND, Req_ActiveSend{.type = int(kLottery), .data = msg::Serialize(sent)});
  EXPECT_EQ(lottery()->ticketNum, 3) << "no ticket has a number twice, or above 12";
  Wish("draw 3 1 2");
  const auto drawn = lottery();
  const std::int64_t times = drawn->ticketData[0]->ticketWin / 30'000'000;
  EXPECT_GE(times, 1);
  std::int64_t all = 0;
  for (std::size_t i = 0; i < drawn->ticketData.size(); ++i) {
    const auto& ticket = *drawn->ticketData[i];
    const auto matches = std::ranges::count_if(ticket.ticket, [](int number) { return number <= 3; });
    EXPECT_EQ(ticket.ticketWin, times * (matches == 3 ? 30'000'000 : matches == 2 ? 3'000'000 : 0)) << i;
    all += ticket.ticketWin;
  }
  EXPECT_EQ(drawn->ticketData.size(), 7U) << "tickets without numbers take part";
  const auto collect = [&] {
    return GainOf([this] { Say(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = int(kLottery)}); });
  };
  EXPECT_EQ(collect(), all);
  EXPECT_EQ(collect(), 0);
}

TEST_F(Promotions, EachPurchaseInTheStoreBringsASpinOfTheWheel) {
  const LastSaid<Rsp_CollectActiveAward> award(COLLECT_ACTIVE_REWARD);
  Begin(CLevel::Clevel_wheel);
  const auto spins = [this] {
    return int(activities.Standing<UserDwData>(ServerPlayer(), CLevel::Clevel_wheel)->wheelFreq);
  };
  const auto spin = [&] {
    return GainOf([this] { Say(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = int(CLevel::Clevel_wheel)}); });
  };
  EXPECT_EQ(spin(), 0);
  Buy(kFor2);
  Buy(1201);
  EXPECT_EQ(spins(), 1);
  const std::int64_t won = spin();
  EXPECT_EQ(won, *award->rewards->coin);
  EXPECT_EQ(spins(), 0);
  EXPECT_EQ(spin(), 0);
}

}  // namespace
