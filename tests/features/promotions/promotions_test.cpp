#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/shop.h"
#include "api/storage.h"
#include "back_in_the_lobby.h"
#include "engine/folders.h"
#include "features/shop/store_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/promotions.msg.h"
#include "troubled_link.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/offers.h"
#include "ui/popup/pop_scene_manager.h"

namespace {

constexpr std::int64_t kTimes = 75;  // packs bring more to him than to a beginner

struct Promotions : Buyer {
  Promotions() { Player::newcomer.level = 60; }
  void Open(int banner, const std::string& panel) {
    const std::string button = "UILobbySubNotice" + std::to_string(banner) + "/BtnEntry";
    game.Until(button);
    game.Wait(4);  // on some days a purchase brings a key, and that is explained
    if (game.Sees("UITreasureFirstGet")) game.Tap("UITreasureFirstGet/BtnClose");
    game.Tap(button);
    game.Until(panel);
    game.Wait(1);
  }
  static void Buy(int item) {
    System<IShopSystem>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(item), "Store", 1, {}, true);
  }
  // What came with the last step, and that the gateway has it as well.
  std::int64_t Gained() {
    game.Wait(3);
    EXPECT_EQ(AtGateway(), Coins());
    return Coins() - std::exchange(coins_, Coins());
  }

 private:
  std::int64_t coins_ = kBefore;
};

TEST_F(Promotions, DontComeToNewPlayers) {
  Player::newcomer.level = 5;
  LogIn();
  game.Wait(5);
  for (const char* each : {"UIStarJounery", "UIRepeatWinRule", "UIThreeSell"}) EXPECT_FALSE(game.Sees(each)) << each;
  for (int banner = 2000; banner < 7000; ++banner) {
    const bool isForAll = banner == 2000 || (banner >= 5005 && banner <= 5009);  // games and machines
    EXPECT_EQ(game.Sees("UILobbySubNotice" + std::to_string(banner)), isForAll) << banner;
  }
}

TEST_F(Promotions, ShareOneStripWithWhatIsNew) {
  LogIn("vip 4 8000\nactivity 1\nchallenge game 1\n");
  game.Until("UILobbySubNotice3001");
  game.Wait(3);
  const auto placeOf = [this](const char* banner) { return game.Find(banner).Position(); };
  EXPECT_EQ(placeOf("UILobbySubNotice5007").y, placeOf("UILobbySubNotice3001").y);
  EXPECT_TRUE(game.Sees("UILobbySubNotice2001")) << "of the pipes, not of the merge board";
  EXPECT_FALSE(game.Sees("UILobbySubNotice2000"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Promotions, APaidOfferOfTheChainIsHisAlsoWhenItsPanelIsClosed) {
  LogIn("vip 4 8000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  game.Tap("Offer0/Btn");
  Collect();
  EXPECT_EQ(Gained(), kTimes * 150'000);
  game.Tap("Offer0/Btn");
  Collect();
  EXPECT_EQ(Gained(), kTimes * 300'000);
  EXPECT_EQ(game.Text("Offer0/Btn/Text"), "$1.99");
  game.Tap("UIInfiShop/CloseBtn");
  game.Gone("UIInfiShop");
  Buy(703);
  Collect();
  EXPECT_EQ(Gained(), kTimes * 8'000'000);
  Open(3001, "UIInfiShop");
  EXPECT_EQ(game.Text("Offer0/Btn/Text"), "FREE") << "the next one";
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Promotions, APaidOfferThatALostLinkKeptFromHimComesByItself) {
  TroubleTheLink();
  LogIn("vip 4 8000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  for (const std::int64_t coins : {150'000, 300'000}) {
    game.Tap("Offer0/Btn");
    Collect();
    EXPECT_EQ(Gained(), kTimes * coins);
  }
  plan = {.trouble = Trouble::Cut, .frame = 1};
  game.Tap("Offer0/Btn");
  Collect();
  EXPECT_EQ(Gained(), kTimes * 8'000'000);
}

// Wherever the line breaks: each offer comes once, and none is paid for twice.
TEST_F(Promotions, ABrokenLineLosesNoOfferOfTheChain) {
  constexpr struct {
    std::int64_t coins, cents;
  } kOffers[] = {
      {kTimes * 150'000, 0},      {kTimes * 300'000, 0}, {kTimes * 8'000'000, 199}, {0, 0},
      {kTimes * 25'000'000, 499}, {kTimes * 600'000, 0}, {kTimes * 400'000, 0},     {kTimes * 60'000'000, 999}};
  const auto first = [] {
    return System<ICLevelSystem>()->CLevelInfo<PlatEvent::EndlessActiveData>(CLevel::InfiShop)->orderList[0];
  };
  TroubleTheLink();
  LogIn("vip 12 9000000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  std::int64_t coins = AtGateway(), cents = AtGateway("paid");
  for (int frame = 1; frame <= 8; ++frame)
    for (int offer = 0; offer < 8; ++offer) {
      SCOPED_TRACE("frame " + std::to_string(frame) + ", offer " + std::to_string(offer));
      ASSERT_EQ(first(), offer + 1);
      plan = {.trouble = Trouble::Cut, .frame = frame};
      for (int tries = 0; tries < 4 && first() == offer + 1; ++tries) {
        game.Tap("Offer0/Btn");
        game.Wait(10);
        if (game.Sees("UIAward")) Collect();
        game.Wait(3);
      }
      plan.reset();
      ASSERT_EQ(AtGateway(), coins += kOffers[offer].coins);
      ASSERT_EQ(AtGateway("paid"), cents += kOffers[offer].cents);
    }
}

TEST_F(Promotions, TicketsWinWhatTheirNumbersHit) {
  LogIn("activity 5\ntickets 1\n");
  Open(3005, "UILotty");
  game.Tap("GoSelect");
  for (const char* number : {"number3", "number11", "number7"}) game.Tap(number);
  game.Tap("number1");  // too early: the first is on its way
  game.Tap("Same");
  game.Wait(2);
  EXPECT_EQ(game.Text("LotteriesLeft"), "0");
  game.Tap("UILotty/CloseBtn");
  game.Tap("UILotty/CloseBtn");
  game.Gone("UILotty");
  ReplaceFile(Folders::Persistent() + "/next_events.txt", "draw 3 7 12\n");
  game.Wait(2);
  Open(3005, "UILottyCollect");
  game.Tap("UILottyCollect/Collect");
  Collect();
  EXPECT_EQ(Gained(), 2 * 3'000'000);
  EXPECT_FALSE(game.Sees("UILottyCollect/Collect"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Promotions, EachRewardOnTheStarRoadComesOnce) {
  LogIn("activity 0\nstars 20\n");
  game.Until("UIStarJounery");
  Collect();
  EXPECT_EQ(Gained(), 600'000);
  game.Tap("UIStarJounery/CloseBtn");
  game.Gone("UIStarJounery");
  Open(3000, "UIStarJounery");
  game.Wait(4);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(Gained(), 0);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// What a spin won is set aside, and comes with one purchase. The day's first jackpot comes with it.
TEST_F(Promotions, AWinComesAgainWithThePackThatIsRecommended) {
  constexpr int kPack = 340;
  constexpr std::int64_t kStash = 5'000'000;
  LogIn("vip 4 8000\nactivity 20\nstash " + std::to_string(kStash) + "\n");
  ComeBackToTheLobby();
  game.Until("UIRepeatWinRule");
  game.Wait(1);
  game.Tap("UIRepeatWinRule/btn_close");
  game.Gone("UIRepeatWinRule");
  Buy(kPack);
  Collect();
  const std::int64_t first = Gained();
  Buy(kPack);
  Collect();
  const std::int64_t second = Gained();
  EXPECT_GE(first - second, kStash);
  EXPECT_GT(second, 0);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// Its table says what so many dollars of one day win, however they were spent.
TEST_F(Promotions, TheDaysJackpotGrowsToWhatItsTableSays) {
  const auto dollars = [] {
    return double(System<ICLevelSystem>()->CLevelInfo<PlatEvent::UserDJData>(CLevel::JPBlast)->jpWin) * 0.99 /
           double(kTimes * 1'500'000);
  };
  LogIn("vip 4 8000\nactivity 3\n");
  for (const double won : {1, 5}) {
    Buy(341);  // $9.99
    Collect();
    EXPECT_NEAR(dollars(), won, 0.01);
  }
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIJackpotBlast);
  game.Until("UIJackpotBlast");
  game.Wait(1);
  game.Tap("UIJackpotBlast/CloseBtn");
  game.Gone("UIJackpotBlast");
}

// Who has bought something today sees another panel at his next login. The other pop-ups wait for it as well.
TEST_F(Promotions, TheDaysJackpotHoldsBackTheNextPopUp) {
  PopSceneManager& series = PopSceneManager::Instance();
  LogIn("vip 4 8000\nactivity 20\n");
  ComeBackToTheLobby();
  game.Until("UIRepeatWinRule");
  game.Wait(1);
  game.Tap("UIRepeatWinRule/btn_close");
  game.Until([&] { return series.CheckPopSceneFinish(PopScene::Login); });
  Buy(341);
  Collect();
  game.Wait(1);
  const Ref<IStorageSystem> storage = GameApp::Interface().GetSystem<IStorageSystem>();
  for (const char* const seen : {"OfferLast", "Offer_repeated win"}) storage->DeleteDataById(seen);  // long ago
  Offers::LetCome();
  series.PopSceneUI(PopScene::Login, true);
  game.Until("UIRepeatWinBought");
  game.Wait(4);
  EXPECT_FALSE(series.CheckPopSceneFinish(PopScene::Login));
  game.Tap("UIRepeatWinBought/btn_close");
  game.Until([&] { return series.CheckPopSceneFinish(PopScene::Login); });
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
