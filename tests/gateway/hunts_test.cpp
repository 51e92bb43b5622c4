// The hunts' costs, points and prizes.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/command_ids.h"
#include "rules/fortune_lines.h"

using namespace PlatEvent;

namespace {

constexpr int kWorldHunt = 1, kGoldenSlot = 2, kCost = 100;
constexpr std::int64_t kBet = 30'000;

struct HuntRules : FeaturesTest {
  HuntRules() {
    ServerPlayer().level = 60, ServerPlayer().coins = 10'000'000'000;
    Reconnect();
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    SitDown();
  }
  void TakePart(int hunt, int select = 1) {
    Say(CHANGE_HUNT_SWITCH, Req_ChangeHuntSwitch{.select = select, .huntID = hunt});
  }
  // Spins without a win, and returns the spin's cost.
  std::int64_t SpinInVain(std::int64_t bet = kBet) {
    const std::int64_t before = ServerPlayer().coins;
    Want("nothing");
    Spin(bet);
    return before - ServerPlayer().coins;
  }
  void Gather(int points) {
    Wish("hunt points " + std::to_string(points) + "\n");
    SpinInVain();
  }
  template <class T>
  msg::Sub<T> Standing(int hunt) {
    const LastSaid<Rsp_GetUserHuntInfo> info(GET_USER_HUNT_INFO);
    Say(GET_USER_HUNT_INFO, Req_GetUserHuntInfo());
    return msg::Parse<T>(*info->userHuntInfo->huntInfos.at(std::size_t(hunt - 1))->info);
  }

  LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
};

TEST_F(HuntRules, EachHuntAddsItsShareToTheCostOfASpin) {
  const auto& cfg = told->cfg->huntCfg;
  const std::int64_t world = kBet * cfg->treaCfg->betIncr / 100, small = kBet * cfg->risiCfg->betIncr / 100;
  EXPECT_EQ(SpinInVain(), kBet);
  TakePart(kWorldHunt);
  EXPECT_EQ(SpinInVain(), kBet + world);
  TakePart(kGoldenSlot);
  EXPECT_EQ(SpinInVain(), kBet + world + small);
  TakePart(kWorldHunt, 0);
  EXPECT_EQ(SpinInVain(), kBet + small);
  const int unlocks = told->info->userHuntInfo->huntInfos.front()->unlockLv;
  ServerPlayer().level = unlocks;
  EXPECT_EQ(SpinInVain(10'000), 12'500);
  ServerPlayer().level = unlocks - 1;
  EXPECT_EQ(SpinInVain(10'000), 10'000);
}

// Bets are grouped into levels. A higher bet brings more points only if it belongs to a higher level.
TEST_F(HuntRules, HigherBetsBringMorePointsForTheWorldHunt) {
  constexpr int kSpins = 30;
  Object listener;
  std::map<int, std::vector<int>> gained;
  std::map<int, int> all;
  GFW_GamePrivate::gamePrivateMsgEvent.Add(listener, [&](std::int32_t id, std::string_view body) {
    if (id != NOTIFY_HUNT_PT_ADD_NEW) return;
    const auto more = msg::Parse<Rsp_HuntPtAddNew>(body);
    gained[*more->huntID].push_back(more->addPt.at(0));
    EXPECT_EQ(*more->totalPt, all[*more->huntID] += more->addPt.at(0));
  });
  TakePart(kWorldHunt), TakePart(kGoldenSlot);
  const auto least = [&](int hunt, std::size_t bet) {
    gained.clear();
    for (int spin = 0; spin < kSpins; ++spin) SpinInVain(machine->entered->betList.at(bet));
    EXPECT_EQ(gained[hunt].size(), kSpins);
    return std::ranges::min(gained[hunt]);
  };
  const auto& steps = told->cfg->huntCfg->treaCfg->showGear;
  const int lowest = least(kWorldHunt, 0);
  int before = lowest;
  for (std::size_t bet = 1; bet < 6; ++bet) {
    const int now = least(kWorldHunt, bet);
    EXPECT_EQ(now > before, std::ranges::count(steps, int(bet)) == 1) << bet;
    before = now;
  }
  EXPECT_EQ(least(kGoldenSlot, 5), lowest);
}

// New cards fill a book. Every fifth duplicate adds free games, which start when the book is full.
TEST_F(HuntRules, CardsFillBooksAndFullOnesOpenFreeGames) {
  constexpr int kOpenings = 50, kMachine = 1070, kOfferAt = 3;
  const LastSaid<Rsp_CheckOpenHuntLuck> offer(CHECK_OPEN_HUNT_LUCK);
  const LastSaid<Rsp_OpenHuntTreasure> opened(OPEN_HUNT_TREASURE);
  const auto& cfg = *told->cfg->huntCfg->treaCfg;
  const int cost = cfg.openCost;
  struct Book {
    std::set<int> cards;
    int doubles = 0, more = 0;
    bool operator==(const Book&) const = default;
  };
  std::vector<Book> books(cfg.codex.size());
  std::map<int, int> drawn;  // how many cards were drawn, by the number of stars on the card
  int full = -1, games = 0;
  TakePart(kWorldHunt);
  Gather(kOpenings * cost + cost - 1);
  for (int i = 1; i <= kOpenings; ++i) {
    const std::int64_t diamonds = ServerPlayer().diamonds;
    Say(CHECK_OPEN_HUNT_LUCK, Req_CheckOpenHuntLuck());
    EXPECT_EQ(offer->extraCost > 0, i == kOfferAt);
    if (i == kOfferAt) Say(OPEN_HUNT_TREASURE, Req_OpenHuntTreasure{.use = 1});
    EXPECT_EQ(diamonds - ServerPlayer().diamonds, i == kOfferAt ? *offer->extraCost : 0);
    std::vector<int> cards(opened->repeatCards.begin(), opened->repeatCards.end());
    cards.insert(cards.end(), opened->cards.begin(), opened->cards.end());
    EXPECT_EQ(cards.size(), i == kOfferAt ? 8 : 7);
    EXPECT_EQ(opened->extraCards.size(), i == kOfferAt);
    for (const int card : cards) {
      const auto number = std::size_t(card / 10);
      const TreaCodexCfg& rules = *cfg.codex.at(number);
      const auto row = std::ranges::find(rules.cards, card, [](const auto& each) { return *each->cardID; });
      ASSERT_NE(row, rules.cards.end()) << card;
      ++drawn[(*row)->star];
      Book& book = books.at(number);
      const bool isNew = book.cards.insert(card).second;
      if (!isNew && ++book.doubles == rules.process) book.doubles = 0, book.more += rules.extraSpin;
      if (book.cards.size() < rules.cards.size()) continue;
      EXPECT_EQ(full, -1) << "no other book gets full before the free games are played";
      full = int(number), games = rules.freeSpin + book.more;
      book = {};
    }
    std::vector<Book> shown;
    for (const auto& book : opened->treaInfo->codexInfo)
      shown.push_back({{book->cardIDs.begin(), book->cardIDs.end()}, *book->process, *book->extraSpin});
    EXPECT_EQ(shown, books) << i;
    EXPECT_EQ(*opened->treaInfo->treaPoint, (kOpenings - i) * cost + cost - 1);
    EXPECT_EQ(*opened->treaInfo->awardIndex, full);
  }
  ASSERT_GE(full, 0);
  EXPECT_EQ(*tables->Prize(ServerPlayer().userID, kMachine)->last->freeGame->freeSpins, games);
  EXPECT_GT(drawn[1], 2 * drawn[5]) << "the more stars, the rarer";
  const int cards = int(opened->cards.size());
  Say(OPEN_HUNT_TREASURE, Req_OpenHuntTreasure());
  EXPECT_EQ(opened->cards.size(), cards) << "one point is missing";
  EXPECT_EQ(*Standing<TreaSureHuntInfo>(kWorldHunt)->treaPoint, cost - 1);
  Gather(1);
  ServerPlayer().diamonds = 4;
  Say(OPEN_HUNT_TREASURE, Req_OpenHuntTreasure{.use = 1});
  EXPECT_EQ(opened->cards.size() + opened->repeatCards.size(), 7) << "there are too few diamonds for another card";
  EXPECT_EQ(ServerPlayer().diamonds, 4);
}

// The golden slot is a small slot machine, whose spins cost points.
TEST_F(HuntRules, TheGoldenSlotPaysThePrizesThatItShows) {
  const LastSaid<Rsp_RisingFortuneSpin> spun(RISING_FORTUNE_SPIN);
  const LastSaid<Rsp_CollectRisingSpin> paid(COLLECT_RISING_SPIN);
  const LastSaid<Rsp_GetRankList> ranking(GET_RANK_LIST);
  const auto points = [&] {
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = 105});
    return *ranking->userRankInfo->score;
  };
  TakePart(kGoldenSlot);
  Gather(kCost - 1);
  Say(RISING_FORTUNE_SPIN, Req_RisingFortuneSpin());
  EXPECT_FALSE(spun.operator->()) << "one point is missing";
  Gather(1);
  // After each spin, the lowest symbol disappears from the reels. When symbol 9 wins, all symbols are back.
  // For each spin: the symbol that wins (0: none), and the lowest symbol afterwards.
  const std::pair<int, int> spins[] = {{0, 2}, {3, 3}, {0, 4}, {4, 5}, {0, 6}, {7, 7}, {8, 8}, {0, 9}, {9, 1}, {9, 1}};
  int lowest = 1;
  for (const auto& [wish, next] : spins) {
    const auto before = Standing<RisingFortuneInfo>(kGoldenSlot);
    EXPECT_TRUE(std::ranges::is_sorted(before->lineCoin));
    SpinInVain(300'000);
    EXPECT_EQ(Standing<RisingFortuneInfo>(kGoldenSlot)->lineCoin, before->lineCoin) << "a spin is due";
    if (wish > 0) Wish("boss " + std::to_string(wish) + "\n");
    for (int asked = 0; asked < 2; ++asked) Say(RISING_FORTUNE_SPIN, Req_RisingFortuneSpin());
    const auto& items = spun->result->itemList;
    EXPECT_GE(std::ranges::min(items), lowest);
    const int line = spun->result->lineID;
    if (wish > 0) EXPECT_EQ(line, wish);
    EXPECT_EQ(line, std::ranges::count(items, items[0]) == 3 ? *items.begin() : 0);
    const std::int64_t coins = ServerPlayer().coins, score = points();
    for (int asked = 0; asked < 2; ++asked) Say(COLLECT_RISING_SPIN, Req_CollectRisingSpin());
    EXPECT_EQ(ServerPlayer().coins - coins, before->lineCoin.at(std::size_t(line)));
    EXPECT_EQ(*spun->result->totalWin, ServerPlayer().coins - coins);
    const auto& bosses = told->cfg->huntCfg->risiCfg->bossAdd;
    const int boss = line - FortuneLines::kFirstBoss;
    EXPECT_EQ(points() - score, 10 + (boss < 0 ? 0 : bosses.at(std::size_t(boss))));
    lowest = *paid->risiInfo->sLevel + 1;
    if (wish > 0 || line == 0) EXPECT_EQ(lowest, next);
    EXPECT_LT(*paid->risiInfo->pt, kCost);
    const auto after = Standing<RisingFortuneInfo>(kGoldenSlot);
    EXPECT_NE(after->lineCoin, before->lineCoin) << "prizes depend on the bets again";
    Gather(kCost - *after->pt);
  }

  // A grand prize is announced to all players once.
  const LastSaid<Rsp_GetBroadcastList> news(GET_BROADCAST_LIST);
  const auto announced = [&] {
    Say(GET_BROADCAST_LIST, Req_GetBroadcastList());
    const auto wins = msg::Parse<WinBroad>(*news->broadInfos.at(0)->broad);
    return wins->msg.size() > 1 ? *wins->msg[0]->show : 0;
  };
  const std::int64_t when = announced();
  EXPECT_GT(when, now * 1000);
  now += 5;
  EXPECT_EQ(announced(), when);
  Wish("hunt games 0 3\n");
  EXPECT_EQ(announced(), 0);
}

// The panel shows a prize for each place in the ranking. A mail must bring this prize.
TEST_F(HuntRules, APlaceInTheGoldenSlotsRankingPaysWhatThePanelShows) {
  const LastSaid<Rsp_GetRankList> ranking(GET_RANK_LIST);
  const auto& awards = told->cfg->huntCfg->risiCfg->awardCfg;
  std::set<int> places;
  for (const int points : {1, 15, 60, 70, 75, 80, 85, 90, 95}) {
    players->SaveValue(ServerPlayer().userID, "extra bet points", std::to_string(points));
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = 105});
    const int place = ranking->userRankInfo->rank;
    int above = 0;
    for (const auto& other : ranking->rankInfoList)
      above += other->userID != ServerPlayer().userID && other->score >= points;
    EXPECT_EQ(place, above + 1);
    places.insert(place);
    now += kWeekSeconds;
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = 105});
    EXPECT_EQ(*ranking->userRankInfo->score, 0);
    const auto award = std::ranges::find_if(awards, [place](const auto& each) { return place <= each->rank; });
    ASSERT_NE(award, awards.end());
    const auto mails = Mailbox(host).Of(ServerPlayer());
    const auto mail = std::ranges::find(mails->mail, "Golden Slot", [](const auto& each) { return *each->title; });
    ASSERT_NE(mail, mails->mail.end());
    EXPECT_EQ(*(*mail)->packages.at(0)->num, *(*award)->goods.front()->num) << place;
    EXPECT_TRUE((*mail)->content->ends_with("No. " + std::to_string(place) + "!"));
    mails->mail.erase(mail);
    Mailbox(host).Keep(ServerPlayer(), *mails);
  }
  EXPECT_GE(places.size(), 6U);
}

}  // namespace
