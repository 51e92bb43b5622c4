#include "../panel_fixture.h"
#include "api/balance.h"
#include "api/user.h"
#include "coin_texts.h"
#include "ui/coins/coins.h"
#include "ui/widgets/ui_collect_coin.h"

namespace {

struct Collecting : PanelFixture {
  Node* screen = AddCanvas("screen");
  Button* button = AddButton(screen, "button", {200, 80}, "collect");
  Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();

  Collecting() {
    Hear<GoldChangeEvent>([](const GoldChangeEvent& e) {
      return "gold" + std::to_string(e.OldGold) + "-" + std::to_string(e.NewGold) + "," + std::to_string(e.Reason);
    });
    Hear<DiamondChangeEvent>([](const DiamondChangeEvent& e) {
      return "diamonds" + std::to_string(e.OldDiamond) + "-" + std::to_string(e.NewDiamond);
    });
  }
  void Fly(CollectObjParams flight = {}, bool plate = true) {
    user->Gold(600), user->Diamond(600);
    user->HideCoins(500);
    TakeLog();
    flight.btn = button, flight.parent = screen, flight.startTrans = button->node;
    flight.coins = 500;
    Coins::ShowCoinFlyAnimation(flight, *screen, [this] { story += "done "; }, plate);
  }
  Node* Effect() const { return screen->FindDeep("UICollectCoin"); }
  int Flying() const { return Effect()->FindDeep("Effect")->ChildCount(); }
};

TEST_F(Collecting, CoinsFlyAsOneAndTheBalanceIsToldWhenTheyArrive) {
  Fly();
  EXPECT_FALSE(button->Interactable());
  Run(0.05);
  EXPECT_EQ(Flying(), 1);
  EXPECT_EQ(Effect()->FindDeep("GoldValue")->Get<::Text>()->GetText(), CoinsOnScreen(100));
  Run(0.75);
  EXPECT_EQ(TakeLog(), "");
  Run(0.1);
  EXPECT_EQ(TakeLog(), "gold100-600,-2 ");
  EXPECT_EQ(user->VisibleGold(), 600);
  Run(1.45);
  EXPECT_EQ(Effect()->FindDeep("GoldValue")->Get<::Text>()->GetText(), CoinsOnScreen(600));
  EXPECT_EQ(Flying(), 0);
  EXPECT_EQ(TakeLog(), "");
  Run(0.15);
  EXPECT_EQ(TakeLog(), "done ");
  EXPECT_FALSE(Effect());
  EXPECT_FALSE(button->Interactable()) << "its owner enables it again";
}

TEST_F(Collecting, DiamondsThatFollowLeaveFromTheSamePlaceAlsoWhenTheirPageHasGone) {
  button->node->anchoredPosition = {150, -400};
  Fly({.type = UICollectCoinType::Diamond});
  Run(0.5);
  const Vec2 start(button->node->Position());
  button->node->Destroy();
  Run(0.04);
  const Node& all = *Effect()->FindDeep("Effect");
  const Node& last = *all.Child(all.ChildCount() - 1);
  EXPECT_NEAR((Vec2(last.Position()) - start).Length(), 0, 1);
}

TEST_F(Collecting, DiamondsLeaveOneByOneAndThoseLeftOverGoWithTheRest) {
  Fly({.type = UICollectCoinType::Diamond, .num = 40});
  Run(0.55);
  EXPECT_EQ(Flying(), 6);
  Run(3);
  EXPECT_EQ(TakeLog(), "diamonds100-600 done ");
  EXPECT_FALSE(Effect());
}

TEST_F(Collecting, CoinsThatTheCounterAlreadyShowsAreNotCountedTwice) {
  Fly();
  Run(0.05);
  user->RevealCoins(500);
  TakeLog();
  Run(3);
  EXPECT_EQ(TakeLog(), "done ");
  EXPECT_EQ(user->VisibleGold(), 600);
}

// The reward was paid long ago, so the shown balance already has its coins. It lacks those of another reward.
TEST_F(Collecting, CoinsOfALateRewardAreAddedAsTheyArrive) {
  user->Gold(600);
  user->HideCoins(40), user->ReserveCoins(40);
  TakeLog();
  Coins::ShowCoinFlyAnimation({.parent = screen, .startTrans = button->node, .coins = 500}, *screen);
  Run(0.05);
  EXPECT_EQ(Effect()->FindDeep("GoldValue")->Get<::Text>()->GetText(), CoinsOnScreen(60));
  user->HideCoins(10);
  EXPECT_EQ(Effect()->FindDeep("GoldValue")->Get<::Text>()->GetText(), CoinsOnScreen(50)) << "follows the balance";
  Run(3);
  EXPECT_EQ(TakeLog(), "gold560-60,-2 gold60-50,-2 gold50-550,-2 ");
}

TEST_F(Collecting, WithoutAPlateTheCallersLabelRolls) {
  ::Text* const meter = AddText(screen, "meter", {200, 50}, "-");
  Fly({.coinTxt = meter}, false);
  Run(1.2);
  EXPECT_FALSE(Effect()->FindDeep("nCoin")->Active());
  EXPECT_NE(meter->GetText(), CoinsOnScreen(100));
  EXPECT_NE(meter->GetText(), CoinsOnScreen(600));
  Run(1);
  EXPECT_EQ(meter->GetText(), CoinsOnScreen(600));
  Run(1);
  EXPECT_EQ(TakeLog(), "gold100-600,-2 done ");
}

// The effect can be interrupted in several ways. Its callback must be called exactly once in each case.
TEST_F(Collecting, EndsOnceWhateverCutsItShort) {
  struct Case {
    const char* what;
    double after;
    std::function<void()> cut;
    std::string_view atOnce, later;
  };
  constexpr std::string_view kAllSteps = "gold100-600,-2 done ";
  for (const Case& want : {Case{"destroyed early", 0.3, [this] { Effect()->Destroy(); }, kAllSteps, ""},
                           {"destroyed late", 1.5, [this] { Effect()->Destroy(); }, kAllSteps, ""},
                           {"tweens ended", 0.3, [] { Tweens::KillAll(); }, kAllSteps, ""},
                           {"covered", 0.3, [this] { screen->SetActive(false); }, "", kAllSteps},
                           {"left alone", 0.3, [] {}, "", kAllSteps}}) {
    Fly();
    Run(want.after);
    want.cut();
    EXPECT_EQ(TakeLog(), want.atOnce) << want.what;
    Run(3);
    EXPECT_EQ(TakeLog(), want.later) << want.what;
    screen->SetActive(true);
  }
  ::Text* const meter = AddText(screen, "meter", {200, 50}, "-");
  Fly({.coinTxt = meter}, false);
  Run(0.3);
  Effect()->Destroy();
  EXPECT_EQ(meter->GetText(), CoinsOnScreen(600));
}

}  // namespace
