#include "gateway/play/player_jackpots.h"
#include "gateway/play/slot_machine.h"
#include "gateway/turns.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1002.msg.h"
#include "protocol/Theme1010.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "tables_fixture.h"

namespace {

template <class Game>
void CheckWin(const SlotMachine& rules, std::int32_t wheel, const Game& game, std::int64_t bet) {
  std::int64_t win = LineWins(rules, wheel, game, bet);
  for (const auto& jackpot : game.jpWin) win += jackpot->jpWin;
  EXPECT_EQ(win, *game.baseWin);
}

}  // namespace

// A new machine opens some frames late, because simulated players play there first. Meanwhile, the player chooses
// another machine.
TEST_F(TablesTest, ThePlayerSitsAtTheMachineChosenLast) {
  constexpr std::int32_t kNewMachine = 1003, kKnownMachine = 1000;
  std::int32_t played = 0;
  tables->OnAnswer([&](auto&, const SlotMachine& machine, auto&, bool) { played = machine.scene; });
  Module<GFW_Table>().ReqEnterTable(kNewMachine, true, -1, -1, -1, 0, "");
  SitDown(kKnownMachine);
  RunFor(0.5);
  Spin(30'000);
  EXPECT_EQ(played, kKnownMachine);
}

TEST_F(TablesTest, TheBalanceIsRightAfterEverySpin) {
  const auto loaded = SlotMachine::Load("gateway/machines/theme10000/rules.json");
  const SlotMachine& rules = *loaded;
  const std::int64_t begin = Coins();
  const char* wishes[] = {"nothing", "win 1", "win 10", "free game", "jackpot 0", "jackpot 4"};
  int freeGames = 0, freeSpins = 0;
  std::size_t jackpots = 0;
  ServerPlayer().coins += 1'000'000'000, ServerPlayer().level = 30;  // enough coins for all spins
  players->Pay(*(*inside)->Clients().back(), 0, Players::BalanceReason::Gift);
  SitDown();
  for (int i = 0; i < 4000; ++i) {
    if (i % 5 == 0) Want(wishes[i / 5 % std::size(wishes)]);
    ++now;
    const std::int64_t bet = rules.bets[std::size_t(i % 7) % rules.bets.size()], before = Coins();
    const std::int64_t told = changes;
    const Rsp_Spin& spin = Spin(bet);
    ASSERT_EQ(*spin.coin, before - bet);
    CheckWin(rules, rules.wheel, *spin.themeInfo, bet);
    jackpots += spin.themeInfo->jpWin.size();
    std::int64_t won = spin.themeInfo->baseWin;
    const bool free = spin.featureList.size() == 2;
    ASSERT_EQ(spin.featureList, free ? std::vector<std::int32_t>({1, 2}) : std::vector<std::int32_t>({1}));
    if (free) {
      std::int64_t sum = 0;
      for (int left = spin.freeGame->freeSpins; left > 0; ++freeSpins) {
        const Rsp_Spin& next = Spin(bet);
        ASSERT_EQ(*next.freeGame->freeSpins, left - 1 + next.freeGame->triggerFreeSpins);
        left = next.freeGame->freeSpins;
        CheckWin(rules, rules.freeWheel, *next.freeGame, bet);
        jackpots += next.freeGame->jpWin.size();
        sum += next.freeGame->baseWin;
        ASSERT_EQ(sum, *next.freeGame->fgWin);
      }
      const std::int64_t shown = Coins();
      ASSERT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), CMD_COLLECT_COIN);
      EXPECT_EQ(Coins() - shown, sum);
      won += sum;
      ++freeGames;
    }
    ASSERT_EQ(Coins(), ServerPlayer().coins);
    ASSERT_EQ(changes - told, Coins() - before);
    ASSERT_GE(Coins(), before - bet + won);  // more coins than that, if the spin has brought a new level
  }
  EXPECT_GT(freeGames, 100);
  EXPECT_GT(freeSpins, 800);
  EXPECT_GT(ServerPlayer().level, 10);
  EXPECT_GT(jackpots, 100);
  EXPECT_EQ(ServerPlayer().jpHit, jackpots) << "the profile counts each jackpot";
  EXPECT_GT(ServerPlayer().biggestJp, 0);
  EXPECT_NE(Coins(), begin);
}

TEST_F(TablesTest, RefusedRequestsCostNothing) {
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = 30001}), BET_COIN_ERROR);
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = -30000}), BET_COIN_ERROR);
  EXPECT_EQ(Refusal(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), ERROR_FEATURE_COLLECT);
  ServerPlayer().coins = 29'999;
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = 30000}), NO_COIN);
  EXPECT_EQ(ServerPlayer().coins, 29'999);
  Ask(CMD_BANKRUPTCY_PROTECTION, Req_BankruptcyProtection());
  EXPECT_EQ(ServerPlayer().coins, 29'999);  // no help, because the player can still pay a lower bet
  ServerPlayer().coins = 9'999;
  Ask(CMD_BANKRUPTCY_PROTECTION, Req_BankruptcyProtection());
  EXPECT_EQ(Coins(), 309'999);

  Want("free game");
  Spin(10000);
  EXPECT_EQ(Refusal(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), ERROR_FEATURE_COLLECT);
  while (Spin(10000).freeGame->freeSpins > 0);
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = 10000}), ERROR_SPIN_FEATURE);

  Module<GFW_Table>().ReqLeaveTable(true);
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = 10000}), NEED_RENTER_THEME);
}

TEST_F(TablesTest, ANewPlayerFindsFilledMetersButStartsTheMapAtItsBeginning) {
  constexpr std::int32_t kBuckets = 1010, kWoods = 1002;
  SitDown(kBuckets);
  const Rsp_Spin& found = *machine->entered->lastSpin;
  EXPECT_EQ(*found.themeInfo->ngWin, 0);
  EXPECT_LE(found.featureList.size(), 1U);
  for (const std::int64_t bet : machine->entered->betList) {
    std::int32_t gathered = 0;
    for (const auto& row : OwnMessage<TBuffaloThemeInfo>(found.themeInfo).collectStatus)
      if (row->bet == bet) gathered = std::accumulate(row->status.begin(), row->status.end(), 0);
    EXPECT_GT(gathered, 0) << bet;
  }
  SitDown(kWoods);
  const auto woods = OwnMessage<THoodMapInfo>(machine->entered->lastSpin->mapInfo);
  EXPECT_EQ(*woods.stage, 0);
  EXPECT_GT(*woods.mapCredits, 0);
}

TEST_F(TablesTest, ALongWaitForAFeatureAlsoCountsAtTheNextMachine) {
  constexpr int kSpins = 110, kNextMachine = 1003;
  ServerPlayer().coins += 1'000'000'000;
  for (int i = 0; i < kSpins; ++i) {
    Want("nothing");
    ASSERT_EQ(Spin(10'000).featureList.size(), 1U);
  }
  Enter(kNextMachine);
  const auto getsIt = [this] { return Spin(10'000).featureList.size() > 1; };
  EXPECT_TRUE(getsIt() || getsIt() || getsIt()) << "usually, a feature takes about 40 spins";
}

TEST_F(TablesTest, AFreeGameWaitsForThePlayer) {
  Want("free game");
  Spin(60000);
  const std::int32_t table = Module<GFW_Table>().GetTableInfo()->tableID;
  Enter();  // re-entry before the first free spin
  EXPECT_EQ(*machine->entered->lastSpin->curFeature, 2);
  EXPECT_EQ(machine->entered->lastSpin->freeGame->wheel->reels.size(), 5);
  Spin(60000);
  const std::string left = msg::ToText(*Spin(60000).freeGame);

  now += 1199;
  StartGateway();  // restarts the gateway
  Enter();
  EXPECT_EQ(Module<GFW_Table>().GetTableInfo()->tableID, table);
  EXPECT_EQ(msg::ToText(*machine->entered->lastSpin->freeGame), left);
  Module<GFW_Table>().ReqLeaveTable(true);
  RunFor(0.1);
  now += 1200;
  SitDown();
  EXPECT_NE(Module<GFW_Table>().GetTableInfo()->tableID, table);
  while (Spin(60000).freeGame->freeSpins > 0);
  EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), CMD_COLLECT_COIN);
  SitDown();
  EXPECT_EQ(machine->entered->lastSpin->featureList, std::vector<std::int32_t>{1});
}

TEST_F(TablesTest, ALostReplyIsRepeatedWithoutCharge) {
  Want("win 3");
  Module<GFW_Table>().SendGameMessage(CMD_SPIN, Req_Spin{.betCoin = 30000});
  Frame();  // the gateway has received the request, and its reply is on the way
  Reconnect();
  const std::int64_t coins = ServerPlayer().coins;
  EXPECT_GE(coins, Player::newcomer.coins + 2 * 30000);

  machine.emplace(*this);
  machine->Register();
  Module<GFW_Table>().ReqEnterTable(1000, true, -1, -1, -1, 0, "");
  Module<GFW_Table>().SendGameMessage(CMD_SPIN, Req_Spin{.betCoin = 30000});
  RunFor(0.1);
  EXPECT_GE(*machine->spin->themeInfo->baseWin, 3 * 30000);
  EXPECT_EQ(Coins(), coins);
  Module<GFW_Table>().SendGameMessage(CMD_ENTER_EXTRA, Req_EnterExtra());
  Want("nothing");
  Spin(30000);
  EXPECT_EQ(Coins(), coins - 30000);
}

// The first bets are unlocked one by one, so that a new player isn't broke after a few spins at the highest bet.
TEST_F(TablesTest, BetsGrowWithTheLevelAndTheLoungeHasHigherOnes) {
  EXPECT_GE(Player::newcomer.coins / BetsAt(1).back(), 50);
  std::int64_t before = 0;
  for (const std::int64_t level : {1, 9, 30, 75, 150, 500, 2'000, 5'000}) {
    SCOPED_TRACE(level);
    const std::vector<std::int64_t> bets = BetsAt(level);
    EXPECT_TRUE(std::ranges::is_sorted(bets, std::less_equal()));
    EXPECT_GT(bets.back(), std::exchange(before, bets.back()));
    EXPECT_GT(LoungeBets(level).back(), bets.back());
  }
}

TEST_F(TablesTest, ThreeLevelsCanBeReachedInADay) {
  constexpr int kSpins = 130;
  for (const std::int64_t level : {10, 40, 100, 150, 549, 2'000}) {
    ServerPlayer().level = level, ServerPlayer().points = 0;
    ServerPlayer().coins = std::numeric_limits<std::int64_t>::max() / 2;
    const std::int64_t bet = BetsAt(level).back();
    GatewayClient& client = *(*inside)->Clients().back();
    for (int spin = 0; spin < kSpins; ++spin) players->Stake(client, bet);
    players->CheckLevel(client);
    EXPECT_GE(ServerPlayer().level, level + 3);
  }
}

TEST_F(TablesTest, AMachineProposesTheUsualBetIfItLastsForThirtySpins) {
  ServerPlayer().level = 50;
  struct Case {
    std::int64_t usual, coins, proposed;
  };
  for (const Case& each : {Case{600'000, 18'000'000, 600'000},
                           {600'000, 3'400'000, 90'000},
                           {600'000, 1'220'000, 30'000},
                           {150'000, 400'000, 10'000},
                           {30'000, 100'000'000, 30'000}}) {
    SCOPED_TRACE(each.coins);
    // The player has played with the usual bet in scene 1000, and never in scene 1002.
    for (const std::int32_t scene : {1000, 1002}) {
      ServerPlayer().usualBet = each.usual, ServerPlayer().coins = each.coins;
      Enter(scene);
      EXPECT_EQ(*machine->entered->defaultBet, each.proposed) << scene;
    }
    ServerPlayer().coins = 100'000'000;
    Enter();
    Want("nothing");
    Spin(each.usual);
    Sleep();
  }
}

TEST_F(TablesTest, ALowerBetForLackOfCoinsIsNotTheUsualOne) {
  constexpr int kSpins = 40;
  ServerPlayer().usualBet = 60'000, ServerPlayer().coins = 1'000'000;
  Enter();
  Want("nothing");
  Spin(30'000);
  Enter();
  for (const std::int32_t scene : {1000, 1002}) {
    Enter(scene);
    EXPECT_EQ(*machine->entered->defaultBet, 30'000) << "the player has just chosen it";
  }
  Enter();
  for (int spin = 0; spin < kSpins; ++spin) {
    Want("nothing");
    Spin(10'000);
  }
  Sleep();
  ServerPlayer().coins = 2'000'000;
  Enter();
  EXPECT_EQ(*machine->entered->defaultBet, 60'000);
}

TEST_F(TablesTest, AnOpenFeatureKeepsItsBetAfterARestart) {
  ServerPlayer().level = 50, ServerPlayer().usualBet = 10'000, ServerPlayer().coins = 100'000'000;
  Enter();
  Want("free game");
  Spin(300'000);
  StartGateway();
  Enter();
  EXPECT_EQ(*machine->entered->defaultBet, 300'000);
}

TEST_F(TablesTest, AMachineCanAddItsOwnPartsToAReply) {
  struct Mapped : SlotMachine {
    void Complete(Rsp_Spin& answer, const Plan&, const Result&, Rng&) const override {
      answer.mapInfo = TMapInfo{.msgBytes = "map"};
      answer.themeInfo->baseWin = 7;
    }
  };
  auto map = std::make_unique<Mapped>();
  map->Read("gateway/machines/theme10000/rules.json");
  map->gameType = map->scene = 5;
  tables->Add(std::move(map));
  SitDown(5);
  Want("nothing");
  EXPECT_EQ(*Spin(10000).mapInfo->msgBytes, "map");
  EXPECT_EQ(Coins(), Player::newcomer.coins - 10000 + 7);
}

// A machine where a choice leads to two free games, and each free spin brings a bonus with a jackpot.
struct Generous : SlotMachine {
  static constexpr std::int64_t kCoins = 5000;
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result&, Rng&) const override {
    if (answer.curFeature == FEATURE_MAIN_GAME) return answer.featureList.push_back(FEATURE_PICK_GAME);
    TBonusGame bonus{.bet = plan.bet};
    bonus.jpShow = plan.jackpots->Shown(plan.bet);
    bonus.jpWin.push_back(plan.jackpots->Win(0, plan.bet));
    bonus.bonusWin = kCoins + bonus.jpWin.front()->jpWin;
    answer.bonusGame = std::move(bonus);
    answer.featureList.push_back(FEATURE_BONUS_GAME);
  }
  bool Picked(Rsp_Spin& last, const Req_DoPick& pick, const Plan& plan, Rng&) const override {
    if (last.featureList.back() != FEATURE_PICK_GAME || pick.pickType != 2) return false;
    last.featureList = {FEATURE_MAIN_GAME, FEATURE_FREE_GAME};
    last.finishedFeatures = {FEATURE_PICK_GAME};
    last.freeGame = TFreeGame{.freeSpins = 2, .totalFreeSpins = 2, .bet = plan.bet};
    return true;
  }
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    last.mapInfo = TMapInfo{.msgBytes = std::to_string(*last.freeGame->freeSpins) + " left"};
  }
};

TEST_F(TablesTest, FeaturesWithinFeaturesArePaidOnce) {
  auto generous = std::make_unique<Generous>();
  generous->Read("gateway/machines/theme10000/rules.json");
  generous->gameType = generous->scene = 5;
  tables->Add(std::move(generous));
  SitDown(5);
  Want("nothing\nnothing\nnothing");
  const std::int64_t before = Coins();
  Spin(10000);
  const Req_DoPick pick{.featureGame = 2, .pickType = 2};
  EXPECT_EQ(Refusal(CMD_DO_PICK, Req_DoPick{.featureGame = 2, .pickType = 9}), ERROR_FEATURE_LIST);
  EXPECT_EQ(Refusal(CMD_SPIN, Req_Spin{.betCoin = 10000}), ERROR_SPIN_FEATURE);
  std::vector<std::int32_t> heard;
  tables->OnFeature([&](GatewayClient&, const SlotMachine&, const Rsp_Spin& spin) {
    if (spin.curFeature == FEATURE_PICK_GAME) heard = spin.featureList;
  });
  EXPECT_EQ(Ask(CMD_DO_PICK, pick), CMD_DO_PICK);
  EXPECT_EQ(heard, std::vector<std::int32_t>{FEATURE_FREE_GAME});
  EXPECT_EQ(Refusal(CMD_DO_PICK, pick), ERROR_FEATURE_LIST);

  std::int64_t won = 0;
  std::vector<std::int64_t> jackpots;
  now += 400;
  for (const int left : {1, 0}) {
    const Rsp_Spin& spin = Spin(10000);
    EXPECT_EQ(spin.freeGame->freeSpins, left);
    EXPECT_EQ(spin.featureList, (std::vector<std::int32_t>{1, 2, 3}));
    const TBonusGame& bonus = *spin.bonusGame;
    EXPECT_EQ(*bonus.jpShow[0]->jpWin, *bonus.jpWin[0]->jpWin);
    jackpots.push_back(bonus.jpWin[0]->jpWin);
    won += bonus.bonusWin;
    now += 60;
    // The player leaves during the free games, and comes back.
    Enter(5);
    EXPECT_EQ(*machine->entered->lastSpin->curFeature, FEATURE_FREE_GAME);
    Module<GFW_Table>().SendGameMessage(CMD_ENTER_EXTRA, Req_EnterExtra());
    EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1}), CMD_COLLECT_COIN);
    EXPECT_FALSE(machine->collected->themeInfo);  // not sent, since none of its fields has changed
    EXPECT_EQ(*machine->collected->mapInfo->msgBytes, std::to_string(left) + " left");
  }
  EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), CMD_COLLECT_COIN);
  EXPECT_EQ(Coins(), before - 10000 + won);
  EXPECT_LT(jackpots[1], jackpots[0]);  // the second win is smaller, since the first win has reset the jackpot
}
