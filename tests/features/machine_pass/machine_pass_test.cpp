#include "api/bets.h"
#include "api/game_app.h"
#include "api/mail.h"
#include "api/user.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Switches {
  explicit Switches(const std::string& text) { ReplaceFile(Folders::Persistent() + "/switches.json", text); }
};

// The first level needs 11 stars, the third 39, the fourth 56, the last one 600, and each 50 after it are one more.
struct MachinePass : Switches, WholeGame {
  static constexpr int kMachine = 1068;
  const std::string files = Folders::Persistent();

  explicit MachinePass(const std::string& switches = "{}") : Switches(switches) {
    Player::newcomer.level = 12;
    Player::newcomer.clientSt |= 0xf << 16;  // he knows the gems
  }
  void LogIn(const std::string& events) {
    WholeGame::LogIn(events);
    game.Until("GameEntry_1068", 60);
    game.Wait(3);
  }
  void Enter() {
    game.Tap("GameEntry_1068/BtnEntry");
    game.Gone("UILoadingTable", 60);
    game.Until("ButtonSpin");
    game.Wait(6);
  }
  void Spin(const std::string& result) {
    ReplaceFile(files + "/next_spins.txt", result);
    game.Tap("ButtonSpin");
    game.Wait(6);
  }
  void OpenFromTheMachine() {
    game.Tap("UIThemeTool/Arrow");
    game.Wait(1);
    GameApp::Interface().GetSystem<IBetSystem>()->SetCurBet(Passes().GetCurMissionBet(kMachine), false);
    EXPECT_FALSE(game.Sees("ToolNewSlots/lockobj")) << "the bet that it asks for is enough";
    game.Tap("ToolNewSlots");
    game.Until("UINewSlotsPass");
    game.Wait(6);  // he climbs
  }
  void TakeAward() {
    game.Until("UIAward", 20);
    game.Wait(1);
    game.Tap("BtnCollect");
    game.Gone("UIAward");
    game.Wait(1);
  }
  // A first purchase has more consequences.
  void BuyIt() {
    game.Until("UINewSlotsPassBuy");
    game.Wait(1);
    game.Tap("BuyBtn");
    TakeAward();
    for (int i = 0; i < 4; ++i) {
      game.Wait(3);
      for (const char* const other : {"UIVipLvUp", "UITreasureFirstGet"})
        if (const Ref<UIPanel> panel = LayerManager::FindPanel(other)) panel->CloseSelf();
    }
    game.Gone("UINewSlotsPassBuy");
    game.Wait(2);
  }
  static NewSlotsPassSystem& Passes() { return NewSlotsPassSystem::Instance(); }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

TEST_F(MachinePass, SpinsThereDoItsMissionsWhichLiftItsLevel) {
  LogIn("machine missions 1\n");
  Enter();
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Win 200M coins in total");
  Spin("win 20\n");
  game.Wait(15);  // it is celebrated
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 25 times");
  Spin("nothing\n");
  OpenFromTheMachine();
  EXPECT_EQ(game.Text("Board/missionTxt"), "4%");
  EXPECT_EQ(game.Text("Board/passTxt"), "12/17");
  EXPECT_EQ(game.Text("Board/nextLvText"), "4");
  game.Tap("GoBtn");
  game.Gone("UINewSlotsPass");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// Its missions bear the numbers of the first round, in which he has won 200M in total.
TEST_F(MachinePass, ItsSecondRoundBeginsAtNothing) {
  LogIn("");
  Enter();
  const auto spin = [this](int times) {
    for (int i = 0; i < times; ++i) Spin("nothing\n");
  };
  spin(10);
  Spin("win 20\n");
  game.Wait(15);  // it is celebrated
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 25 times");
  ReplaceFile(files + "/next_events.txt", "machine missions 13\n");
  game.Wait(2);
  spin(1);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 20 times");
  spin(21);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Win 400M coins in total");
}

// Two levels behind the last one: its gift comes twice more.
TEST_F(MachinePass, WhoBuysItGetsAllThatHeHasReached) {
  constexpr std::int64_t kFree = 5'640'000, kPlus = 57'000'000 + 3 * 15'000'000;
  LogIn("machine stars 700\n");
  Passes().OpenNewSlotsPass(kMachine);
  game.Until("UINewSlotsPass");
  game.Wait(6);
  std::int64_t before = Coins();
  game.Tap("level20/right/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  game.Tap("collectButton");
  TakeAward();
  EXPECT_EQ(Coins(), before + kFree);

  game.Tap("UnLockPassBtn");
  BuyIt();
  before = Coins();
  EXPECT_FALSE(game.Sees("UnLockPassBtn"));
  game.Tap("level20/left/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  game.Tap("UINewSlotsPassCollect/collect");
  TakeAward();
  EXPECT_EQ(Coins(), before + 3 * kPlus) << "at his level";
  EXPECT_EQ(Passes().GetUnclaimedPass(kMachine), 0);
  game.Tap("UINewSlotsPass/CloseBtn");
  game.Gone("UINewSlotsPass");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MachinePass, WhenAllMissionsAreDoneTheNextPassBeginsAndTheOldOneStaysHis) {
  LogIn("machine missions 15\n");
  Enter();
  Spin("nothing\n");
  ASSERT_EQ(Passes().CycleCount(kMachine), 2);
  EXPECT_EQ(Passes().GetMissionDes(kMachine), "Spin 20 times");
  OpenFromTheMachine();
  EXPECT_EQ(game.Text("Board/passTxt"), "0/11");
  EXPECT_FALSE(game.Sees("RightButton"));
  game.Tap("LeftButton");
  game.Wait(6);
  EXPECT_FALSE(game.Sees("LeftButton"));
  const std::int64_t before = Coins();
  game.Tap("level20/right/award/cell0");
  game.Until("UINewSlotsPassCollect");
  game.Wait(1);
  game.Tap("collectButton");
  TakeAward();
  EXPECT_EQ(Coins(), before + 5'640'000);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MachinePass, TheNinthCardCompletesTheJigsaw) {
  constexpr std::int64_t kPrize = 1'000'000;
  LogIn("machine cards 8\n");
  Enter();
  ReplaceFile(files + "/next_spins.txt", "bonus 1\n");
  game.Tap("ButtonSpin");
  game.Until(
      [this] {
        if (game.Sees("ButtonCollect")) game.Tap("ButtonCollect");
        return game.Sees("UISawPuzzle");
      },
      200);
  const std::int64_t before = Coins();
  game.Wait(1.7);
  EXPECT_EQ(game.Text("UISawPuzzle/progressText"), "8/9");
  game.Wait(2);
  EXPECT_EQ(game.Text("UISawPuzzle/progressText"), "9/9");
  TakeAward();
  game.Gone("UISawPuzzle");
  EXPECT_EQ(Coins(), before + kPrize);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MachinePass, WhatWasLeftAtItsEndComesByMail) {
  constexpr std::int64_t kWeeks = 5 * 7 * 86'400'000LL;
  LogIn("machine stars 700\n");
  const std::int64_t before = Coins();
  Time::SetWallMillis(Time::WallMillis() + kWeeks);
  ReplaceFile(files + "/next_events.txt", "signed 2 1 0\n");  // that day's own reward he has
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1068", 60);
  game.Wait(3);
  EXPECT_EQ(Coins(), before);
  const auto& mails = GameApp::Interface().GetModel<IMailModel>()->Mails;
  const auto mail = std::ranges::find_if(mails, [](const auto& each) { return each.second->title == "Machine pass"; });
  ASSERT_NE(mail, mails.end());
  EXPECT_EQ(mail->second->packages.at(0)->num, 5'640'000);
  EXPECT_EQ(Passes().Cycle(kMachine, 0).lv, 0);
}

struct LockedMachine : MachinePass {
  LockedMachine()
      : MachinePass(R"({"NewSlotsLock": {"LockDay": 3, "TotalTime": 28,
                        "NewSlotsTimes": [{"ThemeID": 1068, "StartTime": -1}]}})") {}
};
TEST_F(LockedMachine, OpensForThoseWhoHaveItsPass) {
  LogIn("");
  game.Tap("GameEntry_1068/PassLockBtn");
  game.Until("UINewSlotsPassBuy");
  EXPECT_EQ(game.Text("BuyValue"), "$14.99");
  BuyIt();
  Enter();
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
