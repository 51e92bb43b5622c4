#include "gateway/play/rng.h"
#include "gateway/play/table_game.h"

#include "gateway/features/features.h"
#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "tables_fixture.h"

namespace {

constexpr std::int64_t kBet = 10000, kWin = 70'000;

// A table-wide game whose meter rises by one step with each spin. All players win the same.
struct EasyGame : TableGame {
  using TableGame::TableGame;
  static inline bool waitsForChoice = false;
  Added Adds(const Rsp_Spin&) const override { return {.progress = 1, .credit = 500}; }
  void Play(TCbResult& result, Rng&) const override {
    if (waitsForChoice) return;
    result.cbPlays = "a course";
    std::set<std::int64_t> seen;
    for (const auto& user : result.users)
      if (seen.insert(*user->userID).second) result.usersWin.push_back(TCbUser{.userID = user->userID, .win = kWin});
  }
};

struct Common : SlotMachine {
  explicit Common(TableGame::Meter meter) : game(meter, 3, 1) {
    Read("gateway/machines/theme10000/rules.json");
    gameType = scene = 5;
  }
  const TableGame* CommonGame() const override { return &game; }
  EasyGame game;
};

}  // namespace

struct TableGamesTest : TablesTest, testing::WithParamInterface<TableGame::Meter> {
  TableGamesTest() {
    Gateway& gateway = **inside;
    auto& goods = gateway.Add<Goods>(gateway, *players);
    auto& store = gateway.Add<Store>(gateway, *players, goods);
    AddFeatures({gateway, *players, events, *tables, goods, store, 1});
    tables->Add(std::make_unique<Common>(GetParam()));
    SitDown(5);
  }
  std::vector<std::int32_t> SpinAndHear() {
    machine->all.clear();
    Want("nothing");
    Module<GFW_Table>().SendGameMessage(CMD_SPIN, Req_Spin{.betCoin = kBet});
    RunFor(0.1);
    std::vector<std::int32_t> commands;
    for (const auto& [command, body] : machine->all) commands.push_back(command);
    return commands;
  }
  Events events{folder / "events.txt"};
};
INSTANTIATE_TEST_SUITE_P(, TableGamesTest, testing::Values(TableGame::Meter::Credits, TableGame::Meter::Places));

TEST_P(TableGamesTest, AFullMeterBeginsAGameThatPaysOnce) {
  using Commands = std::vector<std::int32_t>;
  const bool hasPlaces = GetParam() == TableGame::Meter::Places;
  EXPECT_EQ(SpinAndHear(), (Commands{CMD_NOTIFY_CB_SYNC, CMD_SPIN}));
  SitDown(5);  // enters the machine again, where the meter must still have its progress
  EXPECT_EQ(SpinAndHear(), (Commands{CMD_NOTIFY_CB_SYNC, CMD_SPIN}));
  EXPECT_EQ(SpinAndHear(), hasPlaces ? (Commands{CMD_NOTIFY_CB_SYNC, CMD_NOTIFY_CB_TRIGGER, CMD_SPIN})
                                     : (Commands{CMD_NOTIFY_CB_SYNC, CMD_SPIN, CMD_NOTIFY_CB_TRIGGER}));
  const auto& told = *std::ranges::find(machine->all, std::int32_t(CMD_NOTIFY_CB_TRIGGER),
                                        &std::pair<std::int32_t, std::string>::first);
  const auto trigger = msg::Parse<Rsp_NotifyCbTrigger>(told.second);
  EXPECT_EQ(*trigger->master, ServerPlayer().userID);
  EXPECT_EQ(trigger->cbResult->users.size(), hasPlaces ? 3 : 5);
  EXPECT_EQ(SpinAndHear(), Commands{CMD_SPIN});  // spins don't fill the meter while the table-wide game is played

  EXPECT_EQ(Ask(CMD_CB_PLAYER_FINISH, Req_PlayerCbFish()), CMD_NOTIFY_CB_FINISH);
  const std::int64_t before = Coins();
  const Req_CbCollectCoin collect{.triggerTime = trigger->cbResult->triggerTime};
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Ask(CMD_CB_COLLECT_COIN, collect), CMD_CB_COLLECT_COIN);
    EXPECT_EQ(Coins(), before + kWin);
  }
  EXPECT_EQ(SpinAndHear(), (Commands{CMD_NOTIFY_CB_SYNC, CMD_SPIN}));
  const auto next = msg::Parse<Rsp_NotifyCbSync>(machine->all.front().second);
  EXPECT_EQ(*next->master->credit, 500) << "the next game's credit starts again";
  EXPECT_EQ(*next->totalCredit, 1);
}

// In some table-wide games, the player first has to choose something. Spins before the choice still add to the player's
// credit.
TEST_P(TableGamesTest, SpinsBeforeTheChoiceCountForTheGame) {
  if (GetParam() == TableGame::Meter::Places) GTEST_SKIP() << "each place can be taken only once there";
  EasyGame::waitsForChoice = true;
  for (int i = 0; i < 4; ++i) SpinAndHear();
  const auto told = msg::Parse<TCbType1Game>(*msg::Parse<Rsp_Spin>(machine->all.back().second)->cbGame->msgBytes);
  EXPECT_EQ(*told->credits, 4 * 500);
  EXPECT_EQ(*told->cbResult->users.front()->credit, 4 * 500);
}

// With Meter::Places, a table-wide game starts once players have taken all places. A player who leaves during the game
// can already take a place in the next one.
TEST_P(TableGamesTest, LeavingAGameFillsTheNextOne) {
  using Commands = std::vector<std::int32_t>;
  for (int i = 0; i < 3; ++i) SpinAndHear();
  SitDown(5);
  const bool hasPlaces = GetParam() == TableGame::Meter::Places;
  EXPECT_EQ(SpinAndHear(), hasPlaces ? (Commands{CMD_NOTIFY_CB_SYNC, CMD_SPIN}) : Commands{CMD_SPIN});
}

// Each neighbour's credit grows with the neighbour's bet. With much lower bets, the neighbours' credits would look
// worthless.
TEST_P(TableGamesTest, NeighboursPlayWithSimilarBets) {
  constexpr std::int64_t kHighBet = 300'000;
  ServerPlayer().level = 60, ServerPlayer().coins = 100 * kHighBet;
  SitDown(5);
  Want("nothing");
  Spin(kHighBet);
  machine->all.clear();
  RunFor(60);
  const auto told =
      std::ranges::find(machine->all, std::int32_t(CMD_NOTIFY_CB_SYNC), &std::pair<std::int32_t, std::string>::first);
  ASSERT_NE(told, machine->all.end());
  EXPECT_GE(*msg::Parse<Rsp_NotifyCbSync>(told->second)->master->credit, kHighBet);
}
