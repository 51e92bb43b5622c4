#include <nlohmann/json.hpp>
#include <thread>

#include "api/game_app.h"
#include "api/panels/game.h"
#include "api/scene.h"
#include "api/util.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "engine/ui.h"
#include "engine/web_server.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct StartedGame : GameFixture {
  StartedGame() { game.Until("BtnLogin"); }

  static std::vector<nlohmann::json> CrashReports() {
    std::vector<nlohmann::json> reports;
    for (const NativeCall& call : NativeLayer::Calls())
      if (call.code == 408) reports.push_back(nlohmann::json::parse(call.text));
    return reports;
  }
};

TEST_F(StartedGame, LeadsFromTheLoginToTheLobbyWithOneTap) {
  EXPECT_TRUE(game.Sees("UILoginEffect/title"));
  EXPECT_FALSE(game.Sees("StartScreen"));
  game.Tap("BtnLogin");
  game.Gone("UILogin");
  EXPECT_EQ(GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName(), "LobbyScene");
  game.Wait(2);
  EXPECT_EQ(CrashReports(), std::vector<nlohmann::json>{});
}

TEST_F(StartedGame, ReportsErrorsOfAnyThreadOnceAndWithoutSecrets) {
  NativeLayer::SetAction(408, [](const NativeCall&) {
    LogError("the report failed");
    return "";
  });
  std::thread([] { LogError(R"(refused {"token": "abc"})"); }).join();
  LogError("UIParticle has no material");
  LogWarning("slow");
  Log(LogLevel::Exception, "empty reference", "in Spin");
  game.Wait(0.1);
  const auto reports = CrashReports();
  ASSERT_EQ(reports.size(), 2u);
  EXPECT_EQ(reports[0]["errorMessage"], R"(refused {"token": "***"})");
  EXPECT_EQ(reports[1], (nlohmann::json{{"errorType", "3"},
                                        {"errorStack", "in Spin"},
                                        {"errorName", "Game_Exception"},
                                        {"errorMessage", "empty reference"}}));
}

// A scrolled list reuses its rows. A picture that loads slowly may arrive when its row already shows another player.
TEST_F(StartedGame, ARowNeverShowsTheFaceOfThePlayerBefore) {
  const WebServer slow([](const WebCall&) { return WebAnswer{.status = 404, .delay = 0.2}; });
  const Ref<IUtilSystem> pictures = GameApp::Interface().GetSystem<IUtilSystem>();
  auto* const face = Node::Create("face")->Add<Image>();
  pictures->ShowUserHeadImg("12", "", face);
  const std::string firstFace = face->sprite->name;
  pictures->ShowUserHeadImg(slow.Address() + "/other.png", "", face);
  EXPECT_NE(face->sprite->name, firstFace);
  pictures->ShowUserHeadImg("12", "", face);
  game.Wait(1);
  EXPECT_EQ(slow.Calls().size(), 1);
  EXPECT_EQ(face->sprite->name, firstFace);
}

TEST_F(StartedGame, ALogoutOfThePhoneLeadsBackToTheLogin) {
  const Ref<ISceneSystem> scenes = GameApp::Interface().GetSystem<ISceneSystem>();
  scenes->LoadSceneAsync("LobbyScene");
  game.Gone("UILogin");
  game.Gone("UILoginEffect", 1);
  NativeLayer::Answer("VexoSDK", "action", 123, "out");
  game.Until("BtnLogin");
  EXPECT_EQ(scenes->GetCurSceneName(), "LoginScene");
  EXPECT_TRUE(game.Sees("UILoginEffect/title"));
  game.Tap("BtnLogin");
  EXPECT_EQ(Reported("没有收到 大厅机台配置信息"), 1U) << "nobody has logged in";
}

TEST_F(StartedGame, ALogoutOnTheWayIntoAMachineLeadsBackToTheLogin) {
  game.Tap("BtnLogin");
  for (const double moment : {0.0, 0.05, 0.3, 1.0, 2.0}) {
    SCOPED_TRACE("logged out after " + std::to_string(moment));
    game.Until("GameEntry_1000");
    game.Wait(3);
    game.Tap("GameEntry_1000/BtnEntry");
    game.Wait(moment);
    LogOut();
    game.Wait(3);
    EXPECT_EQ(game.Text("BtnLater"), "Play");  // the button's text for a player who has logged in on this phone before
    game.Tap("BtnLater");
  }
}

TEST_F(StartedGame, AnAwardInTheQueueDoesNotCoverTheLogin) {
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000");
  game.Wait(3);
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIAward));
  LogOut();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The gateway saves a player's state in many parts. If one part is damaged, the others must still be read.
TEST_F(StartedGame, DamagedStateDoesNotPreventTheLogin) {
  Player::newcomer.level = 60;
  game.Tap("BtnLogin");
  for (const char* const damaged : {"7x", "99999999999999999999", "\x0a\xff", ""}) {
    game.Until("GameEntry_1000");
    game.Wait(2);
    Database(Folders::Persistent() + "/players.db").Run("UPDATE notes SET bytes = ?", {std::string(damaged)});
    LogOut();
    game.Tap("BtnLater");
  }
  game.Until("GameEntry_1000");
}

struct DamagedSwitches {
  DamagedSwitches() { ReplaceFile(Folders::Persistent() + "/switches.json", R"({"NewSlotsLock": )"); }
};
struct GameWithDamagedSwitches : DamagedSwitches, GameFixture {};

TEST_F(GameWithDamagedSwitches, StartsWithoutThem) {
  game.Tap("BtnLogin");
  game.Until("GameEntry_1000");
}

struct NewerVersion {
  NewerVersion() {
    ReplaceFile(Folders::Persistent() + "/switches.json",
                R"({"ForceXZCfg": {"bDKShow": true, "platVer": 2000000000, "gameVer": 2000000000, "type": 2}})");
  }
};
struct OutdatedGame : NewerVersion, GameFixture {};

TEST_F(OutdatedGame, SaysSoAndCanStillBePlayed) {
  game.Tap("BtnLogin");
  game.Until("UIForceXZTip");
  EXPECT_FALSE(game.Sees("GameEntry_1000"));
  game.Tap("UIForceXZTip/BtnClose");
  game.Until("GameEntry_1000");
}

struct GameWithoutNetwork : GameFixture {
  std::string state = "none";
  int asked = 0;
  GameWithoutNetwork() {
    constexpr int kConnection = 13;
    NativeLayer::SetAction(kConnection, [this](const NativeCall&) {
      ++asked;
      return state;
    });
  }
};

TEST_F(GameWithoutNetwork, GoesOnAsSoonAsThereIsOne) {
  game.Until("BtnAgain");
  game.Wait(10);
  const int before = asked;
  game.Until([&] { return asked > before; });
  game.Tap("BtnAgain");
  game.Wait(0.2);
  EXPECT_EQ(asked, before + 2) << "a press asks at once";
  game.Tap("BtnServices");
  game.Tap("BtnClose");
  state = "connected";
  game.Until("BtnLogin", 3);
  EXPECT_FALSE(game.Sees("StartScreen"));
}

}  // namespace
