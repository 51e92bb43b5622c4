#include "api/game_app.h"
#include "api/guide.h"
#include "api/slot.h"
#include "api/tables_model.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "features/road/panel_ids.h"
#include "features/road/road_panels.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Road : GameFixture {
  void Enter(const std::string& events) {
    Player::newcomer.coins = 10'000'000;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen
    EnterAMachine(events);
  }
  // Spins once, and closes the panel that announces a feature. `before` is called before that.
  void SpinTo(const std::string& feature, const std::string& level, const std::function<void()>& before = {}) {
    ForceLosingSpins();
    game.Tap("ButtonSpin");
    game.Until("UIRookieUnLock", 20);
    EXPECT_EQ(game.Text("lName"), feature);
    ExpectPlayerAt(level);
    game.Wait(0.5);
    if (before) before();
    game.Tap("UIRookieUnLock/BtnClose");
    game.Gone("UIRookieRoad");
    game.Wait(1);
  }
  void ComeToTheGift(const std::function<void()>& before = {}) {
    SpinTo("Quest", "12");
    SpinTo("Stamp Album", "14");
    SpinTo("Gift", "16", before);
    if (!before) game.Until("UIAward");
  }
  void ExpectPlayerAt(const std::string& level) {
    const auto signs = game.Find("UIRookieRoad/Way").Children();
    const auto own =
        std::ranges::find_if(signs, [&level](const Node* sign) { return Shown::Words(*sign, "lv") == level; });
    ASSERT_NE(own, signs.end());
    const Node& user = game.Find("UIRookieRoad/User");
    EXPECT_EQ(user.anchoredPosition.y, (*own)->anchoredPosition.y);
    EXPECT_TRUE(game.Find("UIRookieRoad/Road").WorldRect().Contains(user.WorldRect().Center()))
        << "the player is visible";
    const Rect way = game.Find("UIRookieRoad/barFill").WorldRect();
    EXPECT_NEAR(way.y + way.height, user.WorldRect().Center().y, 2) << "the bar reaches the player";
  }
  // Returns the signs on the road. Each sign has a level and the feature that it unlocks; "*" marks unlocked features.
  std::string Signs() {
    std::string signs;
    for (const Node* const sign : game.Find("UIRookieRoad/Way").Children())
      if (sign->ActiveSelf() && FindElement(*sign, "lv"))
        signs += Shown::Words(*sign, "lv") + " " + Shown::Words(*sign, "name") +
                 (FindElement(*sign, "live")->ActiveSelf() ? "*; " : "; ");
    return signs;
  }
  void SpinsOn() {
    ForceLosingSpins();
    const std::int64_t before = Coins();
    SpinOnce(game, 1);
    EXPECT_LT(Coins(), before);
  }
};

TEST_F(Road, LeadsToWhatALevelHasOpened) {
  Enter("road 6\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieRoad", 20);
  EXPECT_TRUE(IsHeard("growth_transition"));
  ExpectPlayerAt("5");
  EXPECT_THAT(Signs(), testing::StartsWith("5 World Hunt*; 6 Missions; 7 "));
  game.Until("UIRookieUnLock", 20);
  EXPECT_THAT(Signs(), testing::StartsWith("5 World Hunt*; 6 Missions*; 7 Challenge; "));
  const auto signs = game.Find("UIRookieRoad/Way").Children();
  const auto own = std::ranges::find(signs, "Missions", [](const Node* sign) { return Shown::Words(*sign, "name"); });
  EXPECT_EQ(Shown::Picture(game.Find("UIRookieUnLock"), "Icon"), Shown::Picture(**own, "Content"));
  EXPECT_EQ(game.Text("lName"), "Missions");
  ExpectPlayerAt("6");
  game.Wait(0.5);
  game.Tap("UIRookieUnLock/BtnSure");
  game.Until("UIMissionFramework");
  EXPECT_FALSE(game.Sees("UIRookieRoad"));
}

TEST_F(Road, LeadsToOneFeatureAfterTheOtherIfSeveralLevelsComeAtOnce) {
  Enter("road 6\nlevels 3\n");
  SpinTo("Missions", "6");
  SpinTo("Challenge", "7");
  SpinTo("Lounge", "8");
}

TEST_F(Road, AStepSkippedByTwoLevelsAtOnceIsStillShown) {
  Enter("road 10\nlevels 2\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieUnLock", 20);
  game.Wait(0.5);
  game.Tap("UIRookieUnLock/BtnSure");
  game.Until("UIPiggyBankGuide");
  game.Wait(0.5);
  game.Tap("UIPiggyBankGuide/Button");
  game.Until("UIPiggyBankFullGuide");
  game.Wait(0.5);
  game.Tap("UIPiggyBankFullGuide/Button");
  game.Gone("UIPiggyBankFullGuide");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(1);
  SpinsOn();
  OpenTools(game);
  game.Wait(1);
  EXPECT_EQ(game.Text("UIRookieTool/FillText").substr(0, 3), "11/") << "the tool shows the next step";
}

TEST_F(Road, ItsGiftComesOnce) {
  Enter("road 12\nlevels 5\n");
  ComeToTheGift();
  EXPECT_EQ(game.Text("UIAward/Title"), "A GIFT FOR YOU");
  CollectAward();
  for (int words = 0; words < 2; ++words) game.Tap("UIStampMagicGuide/Button");
  game.Gone("UIStampMagicGuide");
  game.Tap("UIStampMagicSelectDialog/CloseBtn");
  SpinsOn();
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward") || game.Sees("UIRookieRoad"));
}

// The connection breaks before the game requests the gift, and the player logs out. The next login must bring the gift.
TEST_F(Road, ItsGiftComesAtTheNextLoginAfterADeadConnection) {
  InjectNetworkFaults();
  Enter("road 12\nlevels 5\n");
  ComeToTheGift([this] {
    plan = {.trouble = NetworkFault::Dead, .frame = 1};
    TriggerEvents("mail 100\n");
    game.Until([] { return plan->heard > 0; }, 20);
  });
  LogOut();
  plan.reset();
  game.Tap("BtnLater");
  game.Until("UIAward", 30);
  EXPECT_EQ(game.Text("UIAward/Title"), "A GIFT FOR YOU");
}

TEST_F(Road, LeadsToTheQuestAndThenToTheFirstMachine) {
  Enter("road 12\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieUnLock", 20);
  EXPECT_EQ(game.Text("lName"), "Quest");
  game.Wait(0.5);
  game.Tap("UIRookieUnLock/BtnSure");
  game.Until("UINewQuestRookie", 60);
  game.Wait(2);
  game.Tap("UINewQuestRookie/btn_close");
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  game.Wait(1);
  const auto first = GameApp::Interface().GetModel<ITablesModel>()->GetSceneCfg(1001, -1);
  EXPECT_EQ(GameApp::Interface().GetModel<ISlotGameModel>()->SceneID, first->sceneID);
}

TEST_F(Road, AutomaticPlayWaitsUntilItIsClosed) {
  Enter("road 7\n");
  ForceLosingSpins();
  PlayByItself();
  game.Until("UIRookieUnLock", 30);
  const std::int64_t spins = ServerValue("totalSpin");
  game.Wait(10);
  EXPECT_EQ(ServerValue("totalSpin"), spins);
  game.Tap("UIRookieUnLock/BtnClose");
  game.Until([spins] { return ServerValue("totalSpin") > spins; }, 20);
}

TEST_F(Road, ShowsWhichLevelOpensWhat) {
  Enter("road 9\n");
  OpenTools(game);
  game.Wait(1);
  EXPECT_EQ(game.Text("UIRookieTool/FillText"), "8/10");
  game.Tap("UIRookieTool");
  game.Until("UIRookieRoad");
  game.Wait(1);
  EXPECT_EQ(Signs(),
            "5 World Hunt*; 6 Missions*; 7 Challenge*; 8 Lounge*; 10 Piggy Bank; 12 Quest; 14 Stamp Album; 16 Gift; "
            "18 Clubs; 20 Qualifying League; ");
  for (const Node* const sign : game.Find("UIRookieRoad/Way").Children())
    if (FindElement(*sign, "lv"))
      EXPECT_EQ(Shown::Picture(*sign, "Content") == Shown::Picture(game.Find("UIRookieTool"), "Content"),
                Shown::Words(*sign, "name") == "Piggy Bank")
          << Shown::Words(*sign, "name") << ": the tool shows what comes next";
}

TEST_F(Road, SpinsGoOnIfAFeaturesPageDoesNotCome) {
  Enter("road 20\n");
  game.Tap("ButtonSpin");
  game.Until("UIRookieUnLock", 20);
  EXPECT_EQ(game.Text("lName"), "Qualifying League");
  game.Wait(0.5);
  TriggerEvents("refuse 20098\n");  // the league's list
  game.Tap("UIRookieUnLock/BtnSure");
  game.Gone("UIRookieUnLock");
  const double closed = Time::RealNow();
  game.Tap("ButtonSpin");
  EXPECT_LT(Time::RealNow() - closed, 8);
  EXPECT_EQ(Refused(PlatEvent::GET_RANK_LIST), 1U);
}

TEST_F(Road, CanBeClosedAtAnUnknownFeature) {
  Enter("");
  const UIRookieRoadData gone{.needAnim = true, .cfg = PlatEvent::UserNoviceRoadCfg{.pluginID = 4711}};
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRookieRoad, gone);
  game.Until("UIRookieRoad/CloseBtn");
  game.Wait(1);
  game.Tap("UIRookieRoad/CloseBtn");
  game.Gone("UIRookieRoad");
  SpinsOn();
}

}  // namespace
