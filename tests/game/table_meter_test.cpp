// Games that all players at a machine play together, and that begin once a meter is full.

#include <filesystem>

#include "api/bets.h"
#include "api/constants.h"
#include "api/slot.h"
#include "api/tables_model.h"
#include "engine/input.h"
#include "features/mail/messages.h"
#include "framework/ui_kit.h"
#include "gateway/database.h"
#include "gateway/play/table_game.h"
#include "machine_fixture.h"
#include "machines.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/social/social_system.h"
#include "slot/systems/turn.h"
#include "ui/panels/snapshot.h"

struct TableMeterGame {
  std::string machine, fill, panel, collect;  // `fill`: the spin that fills the meter
};

struct TableMeterSpins : MachineFixture, testing::WithParamInterface<TableMeterGame> {
  TableMeterSpins() : MachineFixture(GetParam().machine) {}
  void Happens(const std::string& event) {
    constexpr double kSoundTime = 3;
    TriggerEvents(event + "\n");
    game.Wait(kSoundTime);
  }
  void PlayToThePrize() {
    AdvanceUntil([&] {
      if (game.Sees("OkBtn")) game.Tap("OkBtn");
      return game.Sees(GetParam().collect);
    });
  }
  // Presses all that is offered, until the next turn can begin.
  void PlayOn() {
    constexpr double kTimeout = 300;
    AdvanceUntil(
        [&] {
          if (game.Sees("OkBtn")) game.Tap("OkBtn");
          if (const std::string collect = GetParam().collect + "/ButtonCollect"; game.Sees(collect)) game.Tap(collect);
          return !Model<ISlotGameModel>()->WaitingSocial && IsIdle();
        },
        kTimeout);
    game.Wait(1);
    EXPECT_EQ(Coins(), ServerValue());
    game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
  }
};
INSTANTIATE_TEST_SUITE_P(
    , TableMeterSpins,
    testing::Values(TableMeterGame{"1011", "coins 5 5 5", "UISocialWheel_10011", "UISocialCollect_10011"},
                    TableMeterGame{"1016", "tickets 10 10 10", "UICbMain_10016", "UICbCollect_10016"}),
    [](const auto& row) { return FolderNumber(row.param.machine); });

// Some symbols on the reels fill the meter. They fly to the meter one by one, from any cell.
TEST_P(TableMeterSpins, SymbolsForTheMeterFlyThere) {
  constexpr int kLanded = 10;
  std::string wish = GetParam().fill.substr(0, GetParam().fill.find(' '));
  for (int i = 0; i < kLanded; ++i) wish += " 1";
  Wish(wish);
  game.Tap("ButtonSpin");
  const Node& layer = *UIKit::Root().GetTransform(UILevel::PopUI);
  std::ptrdiff_t most = 0;
  const auto fly = [&] {
    most =
        std::max(most, std::ranges::count_if(layer.Children(), [](const Node* node) { return !node->Get<UIPanel>(); }));
    return IsIdle();
  };
  game.Until(fly, 60);
  EXPECT_EQ(most, kLanded);
  game.Wait(1);  // the meter's number changes a moment after the last symbol has arrived
  EXPECT_EQ(game.Text("TableCount").substr(0, 6), std::to_string(kLanded) + " OF ");
}

TEST_P(TableMeterSpins, ReentryPaysAGameThatWasLeft) {
  Wish(GetParam().fill);
  game.Tap("ButtonSpin");
  game.Until(GetParam().panel, 60);
  const std::int64_t before = ServerValue();
  game.Wait(12);
  Leave();
  GoIn();
  game.Until(GetParam().collect);
  PlayOn();
  EXPECT_GT(ServerValue(), before);
}

// The player leaves before pressing COLLECT, so the prize isn't paid yet. After re-entry, COLLECT must be there again.
TEST_P(TableMeterSpins, ReentryShowsAnUnclaimedPrize) {
  Wish(GetParam().fill);
  game.Tap("ButtonSpin");
  game.Until(GetParam().panel, 60);
  const std::int64_t before = ServerValue();
  PlayToThePrize();
  Leave();
  EXPECT_EQ(ServerValue(), before);
  GoIn();
  game.Until(GetParam().collect);
  PlayOn();
  EXPECT_GT(ServerValue(), before);
}

TEST_P(TableMeterSpins, AMissingReplyEndsTheGame) {
  PlayTurn("nothing");
  const std::int64_t before = ServerValue();
  Happens("table game lost\ntable game other");
  game.Until([] { return Model<ISlotGameModel>()->WaitingSocial; });
  PlayOn();
  EXPECT_EQ(ServerValue(), before);
}

struct AtTheDiceTown_10016 : MachineFixture {
  AtTheDiceTown_10016() : MachineFixture("1016") {}
};

// A large prize of the table-wide game must have a big-win celebration.
TEST_F(AtTheDiceTown_10016, ThePrizeIsCelebrated) {
  Wish("tickets 10 10 10");
  game.Tap("ButtonSpin");
  AdvanceUntil([this] {
    if (game.Sees("OkBtn")) game.Tap("OkBtn");
    return game.Sees("UIBigwin_10016");
  });
  EXPECT_TRUE(game.Sees("UICbMain_10016"));
  FinishTurn(false);
  EXPECT_FALSE(game.Sees("UICbMain_10016"));
}

// The hold-and-spin hides the table's meter while another player fills it.
TEST_F(AtTheDiceTown_10016, ANeighboursGameWaitsForTheEndOfAHoldAndSpin) {
  Wish("respin 1 0 1");
  game.Tap("ButtonSpin");
  game.Until("Respins", 60);
  TriggerEvents("table game other\n");
  AdvanceUntil("UICbMain_10016");
  EXPECT_FALSE(Model<ISlotGameModel>()->SpinResult);
}

// A table-wide game interrupts a spin, which is finished afterwards.
struct InterruptedSpin : MachineFixture, testing::WithParamInterface<TableMeterGame> {
  InterruptedSpin() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(
    , InterruptedSpin,
    testing::Values(TableMeterGame{"1007", "fish 2003 2001 2009\nwin 1", "UISocial_10007", "theme10007_collect"},
                    TableMeterGame{"1011", "scatters 3\nnothing", "UISocialWheel_10011", "UISocialCollect_10011"}),
    [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(InterruptedSpin, IsFinishedAfterTheGame) {
  constexpr double kInterruptTime = 4, kTimeout = 400;
  Wish(GetParam().fill);
  game.Tap("ButtonSpin");
  game.Wait(kInterruptTime);
  TriggerEvents("table game other\n");
  game.Until(GetParam().panel, 30);
  ASSERT_TRUE(Model<ISlotGameModel>()->SpinResult);
  const auto spin = *Model<ISlotGameModel>()->SpinResult->curMill;
  AdvanceUntil(
      [&] {
        for (const char* const button : {"OkBtn", "ButtonOk"})
          if (game.Sees(button)) game.Tap(button);
        return !Model<ISlotGameModel>()->WaitingSocial;
      },
      kTimeout);
  ASSERT_TRUE(Model<ISlotGameModel>()->SpinResult);
  EXPECT_EQ(*Model<ISlotGameModel>()->SpinResult->curMill, spin);
  FinishTurn();
  EXPECT_EQ(Coins(), ServerValue());
}

struct UnderAStorm_10011 : MachineFixture {
  UnderAStorm_10011() : MachineFixture("1011") {}
  void PlayTheStormAndFinishTheTurn() {
    constexpr double kTimeout = 400;
    AdvanceUntil("UISocialWheel_10011");
    AdvanceUntil(
        [&] {
          if (game.Sees("OkBtn")) game.Tap("OkBtn");
          return !Model<ISlotGameModel>()->WaitingSocial;
        },
        kTimeout);
    FinishTurn();
    EXPECT_EQ(Coins(), ServerValue());
  }
};

// The storm is this machine's table-wide game. It begins with the same curtain as the free games.
TEST_F(UnderAStorm_10011, FreeGamesBeginEvenIfItInterruptsTheirCurtain) {
  constexpr double kNoticeTime = 1, kInterruptTime = 0.95;
  Wish("free game\nnothing\n");
  game.Tap("ButtonSpin");
  game.Until("UIFreeDialog_10011/ButtonCollect", 60);
  game.Wait(1);
  TriggerEvents("\n");
  game.Until([this] { return !std::filesystem::exists(folder + "/next_events.txt"); });
  TriggerEvents("table game other\n");
  game.Wait(kNoticeTime - kInterruptTime);
  game.Tap("UIFreeDialog_10011/ButtonCollect");
  game.Until([] { return bool(Model<ISlotGameModel>()->CBGameResult); });
  ASSERT_TRUE(game.Sees("UIFreeChange_10011"));
  PlayTheStormAndFinishTheTurn();
}

// The storm may begin in the very frame in which the respins' board replaces the one with the meter.
TEST_F(UnderAStorm_10011, RespinsBeginEvenIfItInterruptsTheirCurtain) {
  for (int round = 0; round < 4; ++round) {
    Wish("respin 23 26 28\n");
    game.Tap("ButtonSpin");
    game.Until("UIBonusChange_10011", 60);
    TriggerEvents("table game other\n");
    PlayTheStormAndFinishTheTurn();
  }
}

struct AtTheContest_10007 : MachineFixture {
  AtTheContest_10007() : MachineFixture("1007") {}
};

// If another player starts the table-wide game now, this player must still get to the lobby.
TEST_F(AtTheContest_10007, LobbyLeadsOutEvenIfANeighbourStartsTheGame) {
  constexpr double kSoundTime = 3;
  PlayTurn("nothing");
  game.Tap("BtnMenu");
  game.Wait(1);
  TriggerEvents("table game other\n");
  game.Hold("Exit", kSoundTime);
  game.Until("GameEntry_1007");
}

struct AtTwoTables_10019 : MachineFixture {
  AtTwoTables_10019() : MachineFixture("1019") {}
};

// The player leaves while the reels still turn. The table-wide game that was won must not begin in the next machine.
TEST_F(AtTwoTables_10019, AGameThatWasLeftBeginsInNoOtherMachine) {
  Wish("table game");
  game.Tap("ButtonSpin");
  game.Until([] { return Model<ISocialModel>()->IsTrigger; });
  const std::int64_t won = SocialSystem::Current().GetSocailTotalWin(*Model<ISocialModel>()->CBResult);
  ASSERT_GT(won, 0);
  Leave();
  machine = "1024";
  Enter();
  PlayTurn("nothing");

  // The table-wide game still belongs to machine 1019. It pays when the player comes back to this machine.
  const std::int64_t before = ServerValue();
  Leave();
  game.Wait(Define::C_Common::SocialProgressWait / 1000.0);
  machine = "1019";
  GoIn();
  AdvanceUntil([&] { return ServerValue() == before + won; });
}

struct GameThatWasLeft : AtTwoTables_10019 {
  std::int64_t before = 0, won = 0;
  GameThatWasLeft() {
    Wish("table game");
    game.Tap("ButtonSpin");
    game.Until("UISocial_10019", 60);
    before = ServerValue();
    won = SocialSystem::Current().GetSocailTotalWin(*Model<ISocialModel>()->CBResult);
    Leave();
  }
  // Adds table-wide games that the player has missed. They are copies of the one that the gateway has saved.
  void PlayedBefore(int games) const {
    Database base(folder + "/players.db");
    const std::string note = "table game 1019";
    const auto kept = base.Run("SELECT bytes FROM notes WHERE name = ?", {note});
    ASSERT_EQ(kept.size(), 1U);
    const auto table = msg::Parse<Slot2::TSocialGameType1>(std::get<std::string>(kept[0][0]));
    for (int more = 1; more <= games; ++more) {
      auto other = msg::Clone(*table->cbResult.front());
      other->triggerTime -= more * 1000;
      table->cbResult.push_back(std::move(other));
    }
    base.Run("UPDATE notes SET bytes = ? WHERE name = ?", {msg::Serialize(*table), note});
  }
};

TEST_F(GameThatWasLeft, IsAnnouncedOnReentryAndTicketsCountMeanwhile) {
  GoIn();
  game.Until("UISocialTip");
  game.Tap("UISocialTip/btnClose");
  const std::size_t taken = Model<ISocialModel>()->SocialGameType1->socialUsers.size();
  PlayTurn("tickets 3");
  EXPECT_GT(Model<ISocialModel>()->SocialGameType1->socialUsers.size(), taken);
}

TEST_F(GameThatWasLeft, HasItsWinsInTheInboxOnce) {
  const auto waiting = [] { return Model<ITablesModel>()->TriggerWinsList().size(); };
  ASSERT_EQ(waiting(), 1U);
  game.Wait(Define::C_Common::SocialProgressWait / 1000.0);
  PlayedBefore(2);
  ReqGetUserAllSocialWin();
  game.Wait(1);
  ASSERT_EQ(waiting(), 3U);
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("nSocial");
  game.Wait(0.5);
  game.Tap("UIEmailItemSocial/BtnEntry");
  game.Tap("tipSocialFinish/BtnCollect");
  game.Wait(3);
  EXPECT_EQ(ServerValue(), before + won) << "one of them";
  EXPECT_EQ(waiting(), 2U);
  game.Tap("collectAllSocial");
  game.Wait(3);
  EXPECT_EQ(ServerValue(), before + 3 * won);
  EXPECT_EQ(waiting(), 0U);
  game.Tap("UIEmail/closeBtn");
  game.Gone("UIEmail");
  GoIn();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UISocialReplay_10019"));
}

TEST_F(GameThatWasLeft, PaysOneMissedGameOnEachVisit) {
  constexpr int kGames = 2;
  game.Wait(600);
  PlayedBefore(kGames - 1);
  for (int paid = 1; paid <= kGames; ++paid) {
    GoIn();
    game.Until("UISocialReplay_10019", 60);
    game.Wait(3);
    EXPECT_TRUE(std::ranges::none_of(UIKit::Root().GetTransform(UILevel::Toast)->Children(), [](const Node* shown) {
      return IsSnapshot(*shown);
    })) << "the loading screen still covers the prize";
    game.Tap("UISocialReplay_10019/ButtonCollect");
    game.Gone("UISocialReplay_10019");
    game.Wait(3);
    EXPECT_FALSE(game.Sees("UISocialReplay_10019"));
    EXPECT_EQ(ServerValue(), before + paid * won);
    game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
    Leave();
  }
}

TEST_F(GameThatWasLeft, CannotBeReplayedWhileItsPaymentIsLate) {
  constexpr double kGameTimeout = 600, kPatience = 11;
  game.Wait(kGameTimeout);
  GoIn();
  game.Until("UISocialReplay_10019", 60);
  TriggerEvents("table game lost\n");
  game.Wait(2);
  game.Tap("UISocialReplay_10019/ButtonCollect");
  game.Wait(kPatience);
  EXPECT_TRUE(game.Find("UISocialReplay_10019/ButtonCollect").Get<Button>()->Usable());
  EXPECT_FALSE(game.Find("UISocialReplay_10019/ButtonReplay").Get<Button>()->Usable());
}

// The player presses REPLAY just after COLLECT. The game to replay is already removed, but its page is still open.
TEST_F(AtTwoTables_10019, ALateRequestForTheReplayDoesNotBlockTheMachine) {
  constexpr double kGameTimeout = 600, kRepeatTime = 2.1;
  Wish("table game");
  game.Tap("ButtonSpin");
  game.Until("UISocial_10019", 60);
  Leave();
  game.Wait(kGameTimeout);
  GoIn();
  game.Until("UISocialReplay_10019", 60);
  game.Tap("UISocialReplay_10019/ButtonCollect");
  game.Wait(kRepeatTime);
  if (game.Sees("UISocialReplay_10019")) game.TapAt(Input::WorldToScreen(game.Find("ButtonReplay").Position()));
  game.Gone("UISocialReplay_10019");
  game.Wait(1);
  PlayTurn("nothing");
}

std::unique_ptr<SlotMachine> RulesOf(const std::string& machine) {
  return SlotMachine::Load(Folders::Content() + "/../gateway/machines/theme" + FolderNumber(machine) + "/rules.json");
}

std::vector<std::string> MachinesWithATableGame() {
  std::vector<std::string> numbers = AllMachines();
  std::erase_if(numbers, [](const std::string& number) { return !RulesOf(number)->CommonGame(); });
  return numbers;
}

struct AfterATableGame : MachineFixture, testing::WithParamInterface<std::string> {
  AfterATableGame() : MachineFixture(GetParam()) {}
  static bool IsOn() { return Model<ISlotGameModel>()->WaitingSocial || Define::C_Common::IsEnterSocial; }
  // Starts the table-wide game, and lets pop-ups open at the same time. Either the player takes all seats, or another
  // player fills the meter.
  void Begin() {
    const std::string news = "levels 1\ngem 3\nstamp spin 9\n";
    const bool hasPlaces = RulesOf(machine)->CommonGame()->meter == TableGame::Meter::Places;
    Wish(hasPlaces ? "table game\nnothing\n" : "win 12\nnothing\nnothing\n");
    if (!hasPlaces) game.Wait(1);
    TriggerEvents(news + (hasPlaces ? "" : "table game other\n"));
  }
  void PlayGame() {
    constexpr double kTimeout = 600;
    Begin();
    AdvanceUntil([&] { return IsOn(); }, kTimeout);
    AdvanceUntil(
        [&] {
          for (const char* const button : {"OkBtn", "ButtonOk"})
            if (game.Sees(button)) game.Tap(button);
          return !IsOn();
        },
        kTimeout);
  }
};
INSTANTIATE_TEST_SUITE_P(, AfterATableGame, testing::ValuesIn(MachinesWithATableGame()),
                         [](const auto& row) { return FolderNumber(row.param); });

// Some table-wide games end automatic play. The next spin then needs a press on SPIN.
TEST_P(AfterATableGame, TheReelsTurnAgain) {
  constexpr int kSlow = 0, kFast = 2;
  for (const int speed : {kSlow, kFast}) {
    SCOPED_TRACE(speed);
    System<ISlotGameSystem>()->SetSelectSpinIndex(speed);
    if (!Model<ISlotGameModel>()->IsAutoSpin()) PlayByItself();
    PlayGame();
    if (!Model<ISlotGameModel>()->IsAutoSpin()) {
      FinishTurn(false);
      game.Tap("ButtonSpin");
    }
    game.Until([] { return Model<ISlotGameModel>()->SpinResult.has(); });
    if (!Model<ISlotGameModel>()->IsAutoSpin()) FinishTurn(false);
  }
}
