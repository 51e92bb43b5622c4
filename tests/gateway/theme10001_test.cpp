#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1001.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10001/piggy_coins.h"
#include "tables_fixture.h"

namespace {

constexpr std::int32_t kScene = 101;
// the unit of prizes on the map: three times the default bet
constexpr std::int64_t kStake = 3 * 30000;

TPiggyMapInfo MapOf(const Rsp_Spin& spin) { return std::move(*msg::Parse<TPiggyMapInfo>(*spin.mapInfo->msgBytes)); }
TPiggyFreeGame FreeGameOf(const Rsp_Spin& spin) {
  return std::move(*msg::Parse<TPiggyFreeGame>(*spin.freeGame->msgBytes));
}

std::int64_t CountOf(const TWheelInfo& wheel, std::int32_t first, std::int32_t last) {
  std::int64_t count = 0;
  for (const auto& reel : wheel.reels)
    count +=
        std::ranges::count_if(reel->symbols, [&](std::int32_t symbol) { return symbol >= first && symbol <= last; });
  return count;
}

// Returns the win that the reels show. A jackpot counts only if there is a key on the first reel.
template <class Game>
std::int64_t ShownWin(const Game& game) {
  const bool hasKey = std::ranges::count(game.wheel->reels[0]->symbols, 10) != 0;
  const bool showsJackpot = CountOf(*game.wheel, 11, 14) > 0 && hasKey;
  EXPECT_EQ(game.jpWin.size(), showsJackpot ? 1 : 0);
  return game.baseWin + (hasKey && !game.jpWin.empty() ? *game.jpWin.front()->jpWin : 0);
}

}  // namespace

struct PiggyMachineTest_10001 : TablesTest {
  PiggyMachineTest_10001() {
    ServerPlayer().coins = 10'000'000'000;
    ServerPlayer().level = 1'000'000'000;  // high enough that no level-up adds coins
    SitDown(kScene);
  }

  // Plays a turn, and returns the balance at its end. `isRestless`: the player leaves and returns after each reply.
  std::int64_t PlayTurn(std::int64_t bet, bool isRestless = false) {
    Spin(bet);
    msg::Sub<Rsp_Spin> spin = machine->spin;
    const std::int32_t pending = spin->featureList.back();
    EXPECT_EQ(spin->featureList.size(), pending == 1 ? 1 : 2);
    EXPECT_EQ(LineWins(*rules, 1001, *spin->themeInfo, bet), *spin->themeInfo->baseWin);
    std::int64_t won = ShownWin(*spin->themeInfo);
    const auto leaveAndReturn = [&] {
      if (!isRestless) return;
      StartGateway();
      Enter(kScene);
      spin = machine->entered->lastSpin;
      EXPECT_EQ(spin->featureList, (std::vector{1, pending}));
      won = spin->themeInfo->ngWin + spin->freeGame->fgWin;
    };
    ++turns[pending];
    if (pending == 1) return spin->coin + won;
    leaveAndReturn();
    while (pending == 2 && spin->freeGame->freeSpins > 0) {
      Spin(bet);
      spin = machine->spin;
      won += ShownWin(*spin->freeGame);
      CheckFreeSpin(*spin);
      leaveAndReturn();
    }
    if (pending == 3) won += spin->bonusGame->bonusWin;
    const std::int64_t shown = spin->coin + won;
    EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = pending == 3}), CMD_COLLECT_COIN);
    return shown;
  }
  void CheckFreeSpin(const Rsp_Spin& spin) {
    const TFreeGame& game = *spin.freeGame;
    const TPiggyFreeGame own = FreeGameOf(spin);
    const std::int32_t rows = std::int32_t(game.wheel->reels[0]->symbols.size());
    EXPECT_EQ(LineWins(*rules, own.mapFg ? 1018 + rows : 1011, game, game.bet) +
                  CountOf(*game.wheel, 2021, 2022) * own.perPiggyWin,
              *game.baseWin);
    if (own.mapFg) EXPECT_EQ(game.triggerFreeSpins, 0);
  }

  std::unique_ptr<SlotMachine> rules = SlotMachine::Load("gateway/machines/theme10001/rules.json");
  std::map<std::int32_t, int> turns;  // number of turns that have led to each feature
};

TEST_F(PiggyMachineTest_10001, TheGameShowsTheGatewaysBalance) {
  const char* const wishes[] = {"nothing",   "coins 9", "win 20",    "map",       "wheel 8",
                                "free game", "stage 7", "jackpot 0", "jackpot 1", "free game\njackpot 2\njackpot 3"};
  for (int i = 0; i < 1500; ++i) {
    if (i % 5 == 0) Want(wishes[i / 5 % std::size(wishes)]);
    ++now;
    ASSERT_EQ(PlayTurn(rules->bets[std::size_t(i % 7) % rules->bets.size()]), Coins()) << "turn " << i;
    ASSERT_EQ(Coins(), ServerPlayer().coins);
  }
  EXPECT_GT(turns[2], 80);
  EXPECT_GT(turns[3], 40);
}

TEST_F(PiggyMachineTest_10001, TheConversationFileFollowsTheSameRules) {
  (*inside)->Add<Conversation>(**inside, "gateway/conversations/machine_10001.txt");
  SitDown(kScene);
  for (const std::int32_t brings : {1, 1, 3, 1, 2, 2}) {
    turns.clear();
    EXPECT_EQ(PlayTurn(30000), Coins());
    EXPECT_EQ(turns[brings], 1);
  }
}

TEST_F(PiggyMachineTest_10001, ANewPlayersFirstSpinsBringNoFeature) {
  for (int visit = 0; visit < 200; ++visit) {
    ServerPlayer().totalSpin = 0;
    for (int spin = 0; spin < 2; ++spin) EXPECT_GE(*Spin(30000).themeInfo->baseWin, 30000);
    EXPECT_EQ(machine->spin->featureList.size(), 1);
  }
}

TEST_F(PiggyMachineTest_10001, ReentryAtEveryStepChangesNothing) {
  for (const char* const wish : {"wheel 4", "free game", "map", "stage 12 6", "jackpot 2", "nothing"}) {
    Want(wish);
    EXPECT_EQ(PlayTurn(30000, true), Coins()) << wish;
  }
}

TEST_F(PiggyMachineTest_10001, AWheelIsPaidOnceEvenIfTheReplyIsLost) {
  Want("wheel 8");
  const std::int64_t before = *Spin(30000).coin;
  Module<GFW_Table>().SendGameMessage(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1});
  Frame();
  Enter(kScene);
  EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0}), CMD_NOTIFY_ERROR_MSG);
  Enter(kScene);
  EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1}), CMD_COLLECT_COIN);
  EXPECT_EQ(Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1}), CMD_NOTIFY_ERROR_MSG);
  EXPECT_EQ(Coins(), before + 8 * kStake);
}

TEST_F(PiggyMachineTest_10001, CoinsMoveThePiggyOnFromTheBetThatOpensTheMeter) {
  const auto credits = [&](std::int64_t bet) {
    Want("coins 2");
    return *MapOf(Spin(bet)).mapCredits;
  };
  EXPECT_EQ(credits(10000), 0);
  const std::int32_t first = credits(30000);
  EXPECT_GE(first, 12);
  EXPECT_EQ(credits(10000), first);

  std::int32_t stage = 0;
  while (stage == 0) {
    const std::int32_t before = *MapOf(*machine->spin).mapCredits;
    PlayTurn(60000);
    const TPiggyMapInfo map = MapOf(*machine->spin);
    stage = map.stage;
    if (stage == 0) EXPECT_TRUE(map.mapCredits >= before && map.mapCredits < map.mapNeedCredits);
    if (stage == 1) EXPECT_EQ(map.mapCredits, 0);
  }
  EXPECT_EQ(turns[3], 1);
  EXPECT_GT(*MapOf(*machine->spin).avgBet, kStake);
}

TEST_F(PiggyMachineTest_10001, SixCoinsBringFreeGamesWhosePiggiesPayWhatTheyShowed) {
  for (const int coins : {5, 6, 9}) {
    Want(("coins " + std::to_string(coins)).c_str());
    const Rsp_Spin& spin = Spin(30000);
    std::int64_t shown = 0;
    for (const auto& reel : spin.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols)
        if (PiggyCoins::IsDrawn(symbol)) shown += PiggyCoins::WorthOf(symbol, 30000);
    EXPECT_EQ(spin.featureList.back(), coins < 6 ? 1 : 2) << coins;
    if (coins >= 6) EXPECT_EQ(FreeGameOf(spin).perPiggyWin, shown);
    while (coins >= 6 && machine->spin->freeGame->freeSpins > 0) Spin(30000);
    if (coins >= 6) Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0});
  }
}

TEST_F(PiggyMachineTest_10001, BoostersHelpInTheNextBuilding) {
  struct Visit {
    const char* wish;
    std::int32_t stage;
    std::size_t rows;
    std::int32_t spins;
    std::int64_t piggy;  // what each piggy symbol pays in free games, in units of kStake
  };
  constexpr Visit kVisits[] = {{"wheel 1", 1, 0, 0, 0},     {"wheel 2", 2, 0, 0, 0}, {"map", 3, 3, 6, 1},
                               {"wheel 2", 4, 0, 0, 0},     {"wheel 1", 5, 0, 0, 0}, {"wheel 1", 6, 0, 0, 0},
                               {"map", 7, 4, 4, 3},         {"wheel 1", 8, 0, 0, 0}, {"stage 12", 12, 3, 6, 3},
                               {"stage 18 5", 18, 5, 4, 4}, {"wheel 1", 1, 0, 0, 0}, {"wheel 1", 2, 0, 0, 0},
                               {"map", 3, 3, 6, 2}};
  for (const Visit& visit : kVisits) {
    SCOPED_TRACE(std::string(visit.wish) + ", step " + std::to_string(visit.stage));
    Want(visit.wish);
    const Rsp_Spin& spin = Spin(30000);
    EXPECT_EQ(MapOf(spin).stage, visit.stage);
    if (visit.rows > 0) {
      EXPECT_EQ(spin.freeGame->freeSpins, visit.spins);
      EXPECT_EQ(FreeGameOf(spin).perPiggyWin, visit.piggy * kStake);
      EXPECT_EQ(Spin(30000).freeGame->wheel->reels[0]->symbols.size(), visit.rows);
      while (machine->spin->freeGame->freeSpins > 0) Spin(30000);
    }
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = visit.rows == 0});
  }
}
