// Tests of the stamps that players collect in an album.

#include "features_fixture.h"

#include <numeric>

#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "gateway/player_record.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace StampRules;

namespace {

struct StampsTest : FeaturesTest {
  StampsTest() {
    Reconnect();
    ServerPlayer().level = 20;
    ServerPlayer().diamonds = 19;
  }
  std::vector<std::int32_t> Album() const { return albums.Counts(*players->Of(*gateway.Clients().back())); }
  void SetCopies(const StampAlbums::Changes& copies) {
    std::vector<std::int32_t> counts(kAlbum);
    for (const auto& [place, number] : copies) counts[std::size_t(place)] = number;
    albums.KeepCounts(ServerPlayer(), counts);
  }
  int Owned() const {
    const std::vector<std::int32_t> album = Album();
    return std::accumulate(album.begin(), album.end(), 0);
  }
  int Spins() { return albums.Standing(ServerPlayer()).shinyCollect; }
  StampAlbums albums{host};
};

// A full book pays, and later books pay more. The full album pays, too, and more in each round up to the third.
TEST_F(StampsTest, FullBooksAndAlbumsPay) {
  for (const std::int64_t album : {50'000'000, 80'000'000, 120'000'000, 120'000'000}) {
    for (int book = 0; book < kBooks; ++book) {
      for (int place = book * kInBook; place < (book + 1) * kInBook; ++place) {
        const std::int64_t before = ServerPlayer().coins;
        albums.Change(ServerPlayer(), {{place, 1 + place % 2}});
        const bool isFull = place % kInBook == kInBook - 1, isAll = place == kAlbum - 1;
        ASSERT_EQ(ServerPlayer().coins - before, (isFull ? 500'000 + 100'000 * book : 0) + (isAll ? album : 0))
            << place;
        albums.Change(ServerPlayer(), {{place, 1}});
      }
    }
    EXPECT_GT(ServerPlayer().coins, 0);
    const LastSaid<Rsp_ResetCurSeasonStamp> round(RESET_CUR_SEASON_STAMP);
    const std::int64_t before = ServerPlayer().coins;
    for (int time = 0; time < 2; ++time) Say(RESET_CUR_SEASON_STAMP, Req_ResetCurSeasonStamp{.clickType = 1});
    EXPECT_EQ(ServerPlayer().coins - before, *round->changeCoin);
    EXPECT_EQ(std::ranges::count(Album(), 0), kAlbum) << "the new album is empty";
  }
  EXPECT_EQ(albums.Standing(ServerPlayer()).seasonRound, 5);
}

TEST_F(StampsTest, AnAlbumThatAnOlderVersionSavedGoesOn) {
  const int quarter = albums.Quarter(ServerPlayer());
  StampSeasonInfo old{.season = quarter};
  old.num.assign(kAlbum, 1);
  const std::int32_t season = quarter % 5 + 1;
  PlayerRecord<StampSeasonInfo>(*players, "stamps of season " + std::to_string(season)).Keep(ServerPlayer(), old);
  albums.Keep(ServerPlayer(), UserStampInfo{.season = season, .seasonRound = 3});
  EXPECT_EQ(Owned(), kAlbum);
  EXPECT_EQ(albums.Standing(ServerPlayer()).seasonRound, 3);
  albums.Change(ServerPlayer(), {{0, 1}});
  EXPECT_EQ(Owned(), kAlbum + 1);
  EXPECT_EQ(albums.Standing(ServerPlayer()).seasonRound, 3);
  albums.NextSeason(ServerPlayer());
  EXPECT_EQ(Owned(), 0);
}

// Spins that shiny stamps bring:
//   - the first copy of a stamp: three
//   - each further copy: one
//   - a certain number of different stamps: the additional spins in `goals`
TEST_F(StampsTest, ShinyStampsBringSpins) {
  const std::map<int, int> goals{{5, 3}, {9, 5}, {13, 8}, {17, 12}, {21, 20}};
  int expected = 0;
  for (int shiny = 1; shiny <= kBooks; ++shiny) {
    const int place = shiny * kInBook - 1;
    albums.Change(ServerPlayer(), {{place - 1, 1}});
    EXPECT_EQ(Spins(), expected) << "it isn't shiny";
    albums.Change(ServerPlayer(), {{place, 1}});
    expected += 3 + (goals.contains(shiny) ? goals.at(shiny) : 0);
    EXPECT_EQ(Spins(), expected) << shiny;
    albums.Change(ServerPlayer(), {{place, 1}});
    EXPECT_EQ(Spins(), ++expected) << "another copy";
  }
}

TEST_F(StampsTest, TheStarHouseTradesDuplicatesForWhatItShows) {
  enum { kRandom = -4, kVersatile, kCoins, kFree, kPack = 1, kDream };
  const struct {
    int ware, stars, coins, stamps;
  } cases[] = {
      {kPack, 20, 0, 3}, {kCoins, 40, 2'000'000, 0}, {kRandom, 80, 0, 3}, {kDream, 150, 0, 3}, {kVersatile, 160, 0, 0}};
  const auto trade = [this](int ware, int number, int stamp = 1) {
    const LastSaid<Rsp_ExchangeStarHouse> answer(EXCHANGE_STAR_HOUSE);
    Req_ExchangeStarHouse request{.type = ware};
    request.exStamp.push_back(StampInfo{.season = albums.Season(ServerPlayer()), .stampID = stamp, .num = number});
    Say(EXCHANGE_STAR_HOUSE, request);
    return answer->reward;
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.ware);
    SetCopies({{0, c.stars + 1}});
    EXPECT_FALSE(trade(c.ware, c.stars - 1)) << "too few";
    EXPECT_FALSE(trade(c.ware, c.stars + 1)) << "one copy has to be kept";
    EXPECT_EQ(Album().front(), c.stars + 1);
    if (c.ware == kDream) {
      EXPECT_FALSE(trade(c.ware, c.stars)) << "it costs twenty diamonds, too";
      ServerPlayer().diamonds = 20;
    }
    const std::int64_t coins = ServerPlayer().coins;
    const auto reward = trade(c.ware, c.stars);
    ASSERT_TRUE(reward);
    int stamps = 0;
    if (reward->stamp)
      for (const auto& stamp : reward->stamp->stampList) stamps += stamp->num;
    EXPECT_EQ(stamps, c.stamps);
    EXPECT_EQ(ServerPlayer().coins - coins, c.coins);
    EXPECT_EQ(Owned(), 1 + c.stamps);
  }
  EXPECT_EQ(ServerPlayer().diamonds, 0);
  EXPECT_EQ(goods.Timed(ServerPlayer(), GoodsLists::kMagicStamp).size(), 1U);

  SetCopies({{8, 4}});
  const int spins = Spins();
  EXPECT_TRUE(trade(kCoins, 3, 9)) << "shiny ones count thrice";
  EXPECT_EQ(Spins(), spins);

  const auto takesFree = [&] { return trade(kFree, 0).has(); };
  EXPECT_TRUE(takesFree());
  now += 86'399;
  EXPECT_FALSE(takesFree());
  now += 1;
  EXPECT_TRUE(takesFree());
}

// Players can exchange a magic stamp for any missing stamp, but a mystic stamp only for a common one.
TEST_F(StampsTest, MagicStampsBecomeMissingStamps) {
  const struct {
    bool isMystic;
    int place;
    bool can;
  } cases[] = {{false, 0, false}, {true, 0, false}, {true, 6, false}, {true, 8, false},
               {true, 5, true},   {false, 6, true}, {false, 8, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.place);
    SetCopies({{0, 1}});
    const std::int32_t prop = c.isMystic ? GoodsLists::kMysticStamp : GoodsLists::kMagicStamp;
    Wish("magic stamp " + std::to_string(prop));
    const std::size_t before = goods.Timed(ServerPlayer(), prop).size();
    Req_ExchangeMagicStamp request{.highLow = c.isMystic};
    request.magicEx = StampInfo{.season = albums.Season(ServerPlayer()), .stampID = c.place + 1, .num = 1};
    Say(EXCHANGE_MAGIC_STAMP, request);
    EXPECT_EQ(Album()[std::size_t(c.place)], c.can || c.place == 0);
    EXPECT_EQ(goods.Timed(ServerPlayer(), prop).size(), before - c.can);
  }
}

TEST_F(StampsTest, TheShinySlotPaysWhatItShows) {
  const struct {
    int prize, coins, diamonds, stamps;
  } cases[] = {{1, 300'000, 0, 0}, {2, 0, 10, 0}, {3, 0, 0, 3}, {4, 0, 0, 3}, {5, 5'000'000, 0, 3}};
  Wish("shiny spins 5");
  int left = 5;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.prize);
    SetCopies({});
    Wish("shiny prize " + std::to_string(c.prize));
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    const LastSaid<Rsp_SpinShiny> spin(SPIN_SHINY);
    Say(SPIN_SHINY, Req_SpinShiny{.spinAll = 0});
    EXPECT_EQ(*spin->type, c.prize);
    EXPECT_EQ(Spins(), --left);
    EXPECT_EQ(ServerPlayer().coins, coins) << "it isn't collected yet";
    for (int time = 0; time < 2; ++time) Say(COLLECT_SHINY_SPIN, Req_CollectShinySpin());
    EXPECT_EQ(ServerPlayer().coins - coins, c.coins);
    EXPECT_EQ(ServerPlayer().diamonds - diamonds, c.diamonds);
    EXPECT_EQ(Owned(), c.stamps);
    left = Spins();  // counted again, because the new stamp may be a shiny one, which brings further spins
  }
  SetCopies({});
  Wish("shiny spins 3");
  const std::int64_t coins = ServerPlayer().coins;
  for (const std::int32_t all : {0, 1}) {
    Wish("shiny prize 1");
    Say(SPIN_SHINY, Req_SpinShiny{.spinAll = all});
  }
  EXPECT_GE(ServerPlayer().coins - coins, 600'000) << "including the earlier unclaimed prize";
  int brought = 0;
  const std::vector<std::int32_t> album = Album();
  for (int place = kInBook - 1; place < kAlbum; place += kInBook)
    if (const int copies = album[std::size_t(place)]; copies > 0) brought += 3 + copies - 1;
  EXPECT_EQ(Spins(), brought) << "only the spins from new shiny stamps are left";
}

// Players whose album is nearly empty get stamps after fewer spins.
TEST_F(StampsTest, SpinsBringStamps) {
  SitDown();
  ServerPlayer().coins = 10'000'000;
  constexpr struct {
    int kinds, spins;
  } kCases[] = {{0, 70}, {35, 70}, {36, 160}};
  for (const auto& [kinds, spins] : kCases) {
    std::vector<std::int32_t> counts(kAlbum);
    std::fill_n(counts.begin(), kinds, 1);
    albums.KeepCounts(ServerPlayer(), counts);
    int played = 0;
    for (; Owned() == kinds && played < 200; ++played) {
      now += 600;  // time for another page over the reels
      Want("nothing");
      Spin(10'000);
    }
    EXPECT_THAT(Owned() - kinds, testing::AnyOf(8, 9)) << kinds;
    EXPECT_THAT(played, testing::AllOf(testing::Ge(spins), testing::Le(spins + 2)))
        << "a gem or an invitation may be first";
  }
}

TEST_F(StampsTest, AStarJourneyPaysStepByStep) {
  const struct {
    int more;
    std::int64_t coins, diamonds;
  } steps[] = {{9, 0, 0}, {1, 600'000, 0}, {19, 0, 0}, {1, 1'500'000, 50}, {29, 0, 0}, {1, 4'500'000, 150}, {90, 0, 0}};
  Activities activities(host);
  activities.Begin(ServerPlayer(), CLevel::Star_Jounery);
  for (const auto& step : steps) {
    Wish("stars " + std::to_string(step.more));
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    for (int time = 0; time < 2; ++time)
      Say(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = std::int32_t(CLevel::Star_Jounery)});
    EXPECT_EQ(ServerPlayer().coins - coins, step.coins) << step.more;
    EXPECT_EQ(ServerPlayer().diamonds - diamonds, step.diamonds) << step.more;
  }
}

}  // namespace
