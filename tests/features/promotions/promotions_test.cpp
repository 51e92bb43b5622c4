#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/shop.h"
#include "api/storage.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/shop/panel_ids.h"
#include "features/shop/store_fixture.h"
#include "gateway/bet_table.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_scene_manager.h"
#include "ui/popup/pop_ups.h"
#include "words_in.h"

namespace {

constexpr int kLevel = 60;
// Prizes grow with the player's bets. If the bets are 100 times a beginner's, the prizes are 50 times a beginner's.
const std::int64_t kTimes = BetTable::Lowest(BetTable::OpenAt(kLevel)).back() / BetTable::kFirst / 2;

struct Promotions : Buyer {
  Promotions() { Player::newcomer.level = kLevel; }
  void Open(int banner, const std::string& panel) {
    const std::string button = "UILobbySubNotice" + std::to_string(banner) + "/BtnEntry";
    game.Until(button);
    game.Wait(4);  // on some days, a page about treasure chests opens first
    if (game.Sees("UITreasureFirstGet")) game.Tap("UITreasureFirstGet/BtnClose");
    game.Tap(button);
    game.Until(panel);
    game.Wait(1);
  }
  static void Buy(int item) { System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(item), "Store", 1); }
  // Returns the coins gained since the last call, and checks that the server has the same balance.
  std::int64_t Gained() {
    game.Wait(3);
    EXPECT_EQ(ServerValue(), Coins());
    return Coins() - std::exchange(coins_, Coins());
  }

 private:
  std::int64_t coins_ = kBefore;
};

TEST_F(Promotions, AreNotShownToNewPlayers) {
  Player::newcomer.level = 5;
  LogIn();
  game.Wait(5);
  for (const char* each : {"UIStarJounery", "UIRepeatWinRule", "UIThreeSell", "1.5X"})
    EXPECT_FALSE(game.Sees(each)) << each;
  for (int banner = 2000; banner < 7000; ++banner) {
    // These banners are about games and machines, and all players see them.
    const bool isForAll = banner == 2000 || (banner >= 5005 && banner <= 5009);
    EXPECT_EQ(game.Sees("UILobbySubNotice" + std::to_string(banner)), isForAll) << banner;
  }
}

// Each promotion has a different time left. So the test notices a page that shows another promotion's time.
TEST_F(Promotions, EachPageSaysHowLongItRuns) {
  using namespace Define::C_Layer;
  const struct {
    CLevel kind;
    int panel;
    const char *name, *times = "";
  } pages[] = {{CLevel::Star_Jounery, LayerID::UIStarJounery, "UIStarJounery"},
               {CLevel::InfiShop, LayerID::UIInfiShop, "UIInfiShop"},
               {CLevel::DoubelSell, LayerID::UIDoubleSell, "UIDoubleSell", "2X"},
               {CLevel::JPBlast, LayerID::UIJackpotBlast, "UIJackpotBlast"},
               {CLevel::Clevel_wheel, LayerID::UIClevelWheel, "UIClevel_wheel"},
               {CLevel::Lottery, LayerID::UILotty, "UILotty"},
               {CLevel::Star_Stamp, LayerID::UIStarStamp, "UIStarStamp"},
               {CLevel::ThreeSell, LayerID::UIThreeSell, "UIThreeSell"},
               {CLevel::MultSell, LayerID::UIMultSell, "UIMultSell", "2.5X"},
               {CLevel::SavePromotion, LayerID::UIPiggySalePop, "UIPiggySalePop"},
               {CLevel::RepeatWin, LayerID::UIRepeatWinRule, "UIRepeatWinRule"}};
  std::string events;
  int days = 3;
  for (const auto& page : pages) events += FormatText("activity {0} {1}\n", int(page.kind), ++days);
  LogIn(events);
  game.Wait(10);
  days = 3;  // each page shows a day less than the event sets, because a part of the first day is over
  for (const auto& page : pages) {
    LayerManager::OpenPanel(page.panel);
    game.Until(page.name);
    game.Wait(1);
    EXPECT_THAT(game.Tree(page.name), testing::ContainsRegex(FormatText("[\" ]{0} Days", days++)));
    if (*page.times) EXPECT_EQ(game.Text(std::string(page.name) + "/lMult"), page.times);
    if (*page.times) {
      game.Tap(std::string(page.name) + "/Btn");
      ExpectOpened("UILobbyShop");
    } else {
      LayerManager::FindPanel(page.name)->CloseSelf();
    }
    game.Gone(page.name);
  }
}

TEST_F(Promotions, AreShownBesideTheCurrentChallengesBanner) {
  LogIn("vip 4 8000\nactivity 1\nchallenge game 1\n");
  game.Until("UILobbySubNotice3001");
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UILobbySubNotice2001")) << "the banner of the pipes, not of the merge board";
  EXPECT_FALSE(game.Sees("UILobbySubNotice2000"));
}

TEST_F(Promotions, APaidChainOfferIsAwardedEvenWithItsPageClosed) {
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
  EXPECT_EQ(game.Text("Offer0/Btn/Text"), "FREE") << "the next offer";
}

TEST_F(Promotions, APaidOfferThatIsNotYetCollectedIsRequested) {
  LogIn("vip 4 8000\nactivity 1\noffers 3\nrefuse 20056\n");
  game.Wait(2);
  GameApp::Interface().SendEvent(RspNotifyPayResultEvent{PlatEvent::Rsp_NotifyPayResult{.itemId = 703}});
  game.Wait(1);
  EXPECT_EQ(Refused(PlatEvent::COLLECT_ACTIVE_REWARD), 1U);
}

// The offers' colours repeat after three offers. If the colour is different then, the jackpot has used up an offer.
TEST_F(Promotions, TheDailyJackpotUsesUpNoChainOffer) {
  constexpr int kTakenOffers = 3;
  LogIn("vip 4 8000\nactivity 1\nactivity 3\n");
  Open(3001, "UIInfiShop");
  const auto colour = [this] { return game.Find("Offer0").Get<Image>()->color; };
  const Color before = colour();
  for (int offer = 0; offer < kTakenOffers; ++offer) {
    game.Tap("Offer0/Btn");
    Collect();
    game.Wait(4);
  }
  EXPECT_EQ(colour(), before) << "only these three offers are used up";
}

// Takes all eight offers in turn. Each offer is locked until the previous one is taken.
TEST_F(Promotions, EachOfferOfTheChainBringsWhatItShows) {
  constexpr struct {
    std::int64_t coins;
    const char* rest;
  } kOffers[] = {{150'000, "FREE"},     {300'000, "+15Mins, FREE"},     {8'000'000, "50, $1.99"},
                 {0, "30, FREE"},       {25'000'000, "+60Mins, $4.99"}, {600'000, "FREE"},
                 {400'000, "20, FREE"}, {60'000'000, "200, 1, $9.99"}};
  constexpr int kOfferCount = int(std::size(kOffers));
  LogIn("vip 12 9000000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  for (int offer = 0; offer <= kOfferCount; ++offer) {
    SCOPED_TRACE(offer);
    for (int i = 0; i < 3; ++i) {
      const std::string place = "Offer" + std::to_string(i);
      std::string words = WordsIn(game, place);
      // On some days, each purchase also brings a key, and ", +1" is added to the text. Removes this addition.
      if (words.ends_with(", +1")) words.resize(words.size() - 4);
      const auto& [coins, rest] = kOffers[(offer + i) % kOfferCount];
      EXPECT_EQ(words, (coins > 0 ? Coins::TransSymbolValue(kTimes * coins, 3) + ", " : "") + rest);
      EXPECT_EQ(game.Sees(place + "/Lock"), i > 0);
      EXPECT_EQ(game.Find(place + "/Btn").Get<Button>()->Usable(), i == 0);
      EXPECT_EQ(game.Sees(place + "/InfoBtn"), (words.find('$') != words.npos));
    }
    const std::string words = game.Text("Offer0/goods_0");
    const std::int64_t diamonds = ServerValue("diamonds");
    game.Tap("Offer0/Btn");
    Collect();
    const std::int64_t coins = Gained();
    EXPECT_EQ(coins > 0 ? Coins::TransSymbolValue(coins, 3) : std::to_string(ServerValue("diamonds") - diamonds),
              words);
    game.Wait(2);
  }
}

TEST_F(Promotions, TheWheelPaysThePrizeAtItsTop) {
  AllowOffers({6});
  const ExpectSounds all{"clevel_wheel_dream", "clevel_wheel_stop"};
  LogIn("vip 12 9000000\nactivity 4\nspins 1\n");
  game.Until("UIClevel_wheel");
  TriggerEvents("spins 7\n");
  game.Wait(1);
  const std::map<std::string, std::set<std::int64_t>> coinsOf{{"coin", {50'000, 80'000, 120'000}},
                                                              {"moneybag", {200'000}},
                                                              {"goldbars", {1'000'000}},
                                                              {"chest_open", {2'000'000}}};
  std::set<std::string> prizes;
  for (int spins = 8; spins > 0; --spins) {
    game.Expect("btn_spin/Count", std::to_string(spins));
    EXPECT_FALSE(game.Sees("UIClevel_wheel/Ends")) << "spins are left";
    const std::int64_t diamonds = ServerValue("diamonds");
    game.Tap("btn_spin");
    game.Wait(1);
    EXPECT_FALSE(game.Sees("lizi"));
    game.Until("UIAward");
    EXPECT_TRUE(game.Sees("UIClevel_wheel/lizi")) << "the prize is highlighted";
    const auto& sectors = game.Find("neiquan").Children();
    const auto heightOf = [](const Node* sector) { return sector->GetBelow<Text>()->node->WorldRect().Center().y; };
    const Node& sector = **std::ranges::max_element(sectors, {}, heightOf);
    const std::string prize = Shown::Words(sector, "Text"), picture = Shown::Picture(sector, "Icon");
    Collect();
    const std::int64_t coins = Gained(), more = ServerValue("diamonds") - diamonds;
    prizes.insert(picture + prize);
    if (prize == "COINS")
      EXPECT_TRUE(coinsOf.at(picture).contains(coins / kTimes)) << picture << coins;
    else
      EXPECT_EQ(more, prize == "KEY" || prize == "500" ? 0 : std::stoi(prize));
  }
  EXPECT_GE(prizes.size(), 3U);
  game.Gone("UIClevel_wheel");
  Open(3004, "UIClevel_wheel");
  EXPECT_EQ(Shown::Marks(game.Find("UIClevel_wheel"), {"Ends", "ti", "btn", "btn_close", "Count"}),
            "Ends ti btn btn_close ");
  game.Tap("btn_spin");
  ExpectOpened("UILobbyShop");
}

// If the player has no spins, the wheel's button leads to the store. After the purchase, the wheel opens again in front
// of the store.
TEST_F(Promotions, TheWheelTurnsForAPackBoughtThroughIt) {
  AllowOffers({6});
  LogIn("vip 12 9000000\nactivity 4\n");
  Open(3004, "UIClevel_wheel");
  game.Tap("btn_spin");
  game.Until("UILobbyShop");
  game.Wait(1);
  Buy(341);
  Collect();
  game.Until("UIClevel_wheel");
  game.Wait(1);
  game.Tap("UIClevel_wheel/btn_spin");
  CollectAward();
  game.Gone("UIClevel_wheel");
}

// The player closes the wheel before the server's reply, which comes late, or leaves the wheel for the store.
TEST_F(Promotions, TheWheelsPrizeIsShownEvenWithItsPageClosed) {
  AllowOffers({});
  LogIn("vip 12 9000000\nactivity 4\nspins 1\n");
  game.Until("GameEntry_1000");
  const auto spin = [] { GameApp::Interface().GetNet<IPlatNet>()->ReqCLevelAward(int(CLevel::Clevel_wheel), -1, 0); };
  spin();
  CollectAward();
  Open(3004, "UIClevel_wheel");
  game.Tap("UIClevel_wheel/btn");
  game.Until("UILobbyShop");
  TriggerEvents("spins 1\n");
  game.Wait(1);
  spin();
  CollectAward();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Promotions, TheWheelUsesOneSpinAtATime) {
  AllowOffers({6});
  LogIn("vip 12 9000000\nactivity 4\nspins 2\n");
  game.Until("UIClevel_wheel");
  game.Wait(1);
  game.Tap("btn_spin");
  CollectAward();
  game.Expect("btn_spin/Count", "1");
}

TEST_F(Promotions, APaidOfferIsAwardedByItselfAfterADisconnect) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  for (const std::int64_t coins : {150'000, 300'000}) {
    game.Tap("Offer0/Btn");
    Collect();
    EXPECT_EQ(Gained(), kTimes * coins);
  }
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("Offer0/Btn");
  Collect();
  EXPECT_EQ(Gained(), kTimes * 8'000'000);
}

// At whatever moment the connection breaks, each offer is given once, and charged once.
TEST_F(Promotions, DisconnectsLoseNoChainOffer) {
  const struct {
    std::int64_t coins, cents;
  } kOffers[] = {
      {kTimes * 150'000, 0},      {kTimes * 300'000, 0}, {kTimes * 8'000'000, 199}, {0, 0},
      {kTimes * 25'000'000, 499}, {kTimes * 600'000, 0}, {kTimes * 400'000, 0},     {kTimes * 60'000'000, 999}};
  const auto first = [] {
    return System<ICLevelSystem>()->CLevelInfo<PlatEvent::EndlessActiveData>(CLevel::InfiShop)->orderList[0];
  };
  InjectNetworkFaults();
  LogIn("vip 12 9000000\nactivity 1\n");
  Open(3001, "UIInfiShop");
  std::int64_t coins = ServerValue(), cents = ServerValue("paid");
  for (int frame = 1; frame <= 8; ++frame)
    for (int offer = 0; offer < 8; ++offer) {
      SCOPED_TRACE("frame " + std::to_string(frame) + ", offer " + std::to_string(offer));
      ASSERT_EQ(first(), offer + 1);
      plan = {.trouble = NetworkFault::Cut, .frame = frame};
      for (int tries = 0; tries < 4 && first() == offer + 1; ++tries) {
        game.Tap("Offer0/Btn");
        game.Wait(10);
        if (game.Sees("UIAward")) Collect();
        game.Wait(3);
      }
      plan.reset();
      ASSERT_EQ(ServerValue(), coins += kOffers[offer].coins);
      ASSERT_EQ(ServerValue("paid"), cents += kOffers[offer].cents);
    }
}

TEST_F(Promotions, ARefusedTicketCanBePickedAgain) {
  LogIn("vip 4 8000\nactivity 5\n");
  Open(3005, "UILotty");
  game.Tap("GoSelect");
  TriggerEvents("refuse 20079\n");
  game.Wait(2);
  game.Tap("Random");
  game.Wait(2);
  EXPECT_EQ(Refused(PlatEvent::ACTIVE_OF_C_SEND), 1U);
  EXPECT_EQ(game.Text("LotteriesLeft"), "1");
  game.Tap("Random");
  game.Wait(2);
  EXPECT_EQ(game.Text("LotteriesLeft"), "0");
}

TEST_F(Promotions, PickedNumbersStayWhenATeamMatchIsUpdated) {
  LogIn("activity 5\nactivity 14\ntickets 2\n");
  Open(3005, "UILotty");
  game.Tap("GoSelect");
  game.Tap("number3");
  game.Wait(12);
  EXPECT_TRUE(game.Sees("picked3"));
}

TEST_F(Promotions, TicketsWinWhatTheirNumbersHit) {
  LogIn("activity 5\ntickets 2\n");
  Open(3005, "UILotty");
  EXPECT_EQ(WordsIn(game, "label0"),
            "Tickets without numbers, 3, Spins for a ticket, 0 / 50, (with bet over 20M), Purchases for a ticket, "
            "0 / 5$, Your tickets in the draw, None yet, PICK NUMBERS");
  Changes all(game, "UILotty");
  game.Tap("GoSelect");
  EXPECT_EQ(
      all.ReadNew(),
      "label0: gone\n"
      "label1: there, Pick three numbers Tickets left: 3 1 2 3 4 5 6 7 8 9 10 11 12 2 matching numbers 3,000,000K "
      "3 matching numbers 30,000,000K QUICK PICK QUICK PICK ALL SAME AS LAST ALL SAME AS LAST\n");
  for (const char* number : {"number1", "number2", "number5"}) game.Tap(number);
  game.Wait(2);
  EXPECT_EQ(all.ReadNew(),
            "LotteriesLeft: 3 -> 2\n"
            "Same: off -> usable\n"
            "SameAll: off -> usable\n");
  // The second press on 5 removes this number again.
  for (const char* number : {"number3", "number5", "number5", "number11"}) game.Tap(number);
  EXPECT_EQ(all.ReadNew(),
            "picked3: there\n"
            "picked11: there\n");
  game.Tap("number7");
  game.Tap("number1");  // too early: the last ticket is still being sent
  game.Wait(2);
  EXPECT_EQ(all.ReadNew(),
            "picked3: gone\n"
            "picked11: gone\n"
            "LotteriesLeft: 2 -> 1\n");
  game.Tap("Same");
  EXPECT_EQ(all.ReadNew(),
            "picked3: there\n"
            "picked7: there\n"
            "picked11: there\n");
  game.Wait(2);
  EXPECT_EQ(all.ReadNew(),
            "picked3: gone\n"
            "picked7: gone\n"
            "picked11: gone\n"
            "LotteriesLeft: 1 -> 0\n"
            "Random: usable -> off\n"
            "RandomAll: usable -> off\n"
            "Same: usable -> off\n"
            "SameAll: usable -> off\n");
  game.Tap("UILotty/CloseBtn");
  EXPECT_EQ(WordsIn(game, "UILotty/Tickets"), "1, 2, 5, 3, 11, 7, 3, 11, 7");
  EXPECT_EQ(game.Text("GoSelect"), "GO SPIN");
  game.Tap("UILotty/CloseBtn");
  game.Gone("UILotty");
  TriggerEvents("draw 3 7 12\n");
  game.Wait(2);
  Open(3005, "UILottyCollect");
  EXPECT_EQ(WordsIn(game, "UILottyCollect"),
            "THE DRAW, 3, 7, 12, 2 matches:, 2, 3 matches:, 0, 3, 11, 7, 3, 11, 7, 1, 2, 5, 6,000,000K, Your tickets "
            "win, COLLECT")
      << "the best ones come first";
  std::string drawn;
  for (const Node* const ticket : Shown::Rows(game.Find("UILottyCollect/Tickets")))
    drawn += Shown::Marks(*ticket, {"circle0", "circle1", "circle2"}) + "; ";
  EXPECT_EQ(drawn, "circle0 circle2 ; circle0 circle2 ; ; ");
  Changes draw(game, "UILottyCollect");
  game.Tap("UILottyCollect/Collect");
  Collect();
  EXPECT_EQ(Gained(), 2 * 3'000'000);
  EXPECT_EQ(draw.ReadNew(),
            "Collect: gone\n"
            "Fin: there, COLLECTED\n");
  LogOut();
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  game.Tap("BtnLater");
  game.Until("BtnMail");
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UILottyCollect")) << "it is already collected";
}

struct StarRoad {
  const char* wish;
  int banner;
  const char *page, *title, *words, *goOn;
};
struct StarRoads : Promotions, testing::WithParamInterface<StarRoad> {};
INSTANTIATE_TEST_SUITE_P(, StarRoads,
                         testing::Values(StarRoad{"activity 0\n", 3000, "UIStarJounery", "STAR JOURNEY",
                                                  "Play to win stars. Stars unlock rewards.", "PLAY ON"},
                                         StarRoad{"activity 7\n", 3007, "UIStarStamp", "STAR STAMPS",
                                                  "Win rewards for the stars of your stamps.", "COLLECT MORE"}));

TEST_P(StarRoads, BringEachRewardOnce) {
  AllowOffers({4, 9});
  const StarRoad& road = GetParam();
  const std::string page = road.page;
  LogIn(std::string(road.wish) + "stars 20\n");
  game.Until(page);
  EXPECT_EQ(WordsIn(game, page),
            FormatText("{0}, 20, {1}, 600M, 10, 1.5B, 50, 30, 4.5B, 150, 60, {2}", road.title, road.words, road.goOn));
  game.Tap(page + "/CloseBtn");  // does nothing until the reward is collected
  Collect();
  EXPECT_EQ(Gained(), 600'000);
  EXPECT_EQ(Shown::Fill(game.Find(page), "FillValue"), 33) << "halfway from the first reward to the second";
  game.Tap(page + "/CloseBtn");
  game.Gone(page);
  Open(road.banner, page);
  game.Wait(4);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(Gained(), 0);
  Changes all(game, page);
  const struct {
    const char* stars;
    std::int64_t coins;
    std::string changes;
  } further[] = {{"stars 10\n", 1'500'000,
                  "TotalStar: 20 -> 30\n"
                  "Reward2/Finish: there\n"
                  "FillValue: 33% -> 50%\n"},
                 {"stars 30\n", 4'500'000,
                  FormatText("TotalStar: 30 -> 60\n"
                             "Words: {0} -> All three rewards are yours!\n"
                             "Reward3/Finish: there\n"
                             "FillValue: 50% -> 100%\n",
                             road.words)}};
  for (const auto& reward : further) {
    game.Tap(page + "/CloseBtn");
    game.Gone(page);
    TriggerEvents(reward.stars);
    game.Wait(2);
    Open(road.banner, page);
    Collect();
    EXPECT_EQ(Gained(), reward.coins);
    EXPECT_EQ(all.ReadNew(), reward.changes);
  }
  constexpr double kWaitTime = 30;
  game.Tap(page + "/Button");
  game.Wait(kWaitTime);
  EXPECT_FALSE(game.Sees(page));
}

TEST_P(StarRoads, MarkAPaidRewardEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  LogIn(std::string(GetParam().wish) + "stars 20\n");
  Open(GetParam().banner, GetParam().page);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Until("Reward1/Finish");
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The win of a spin is paid a second time if the player buys the recommended pack.
TEST_F(Promotions, AWinIsPaidAgainWithTheRecommendedPack) {
  constexpr int kPack = 340, kRepeatWinPopUp = 53;
  constexpr std::int64_t kStash = 5'000'000;
  LogIn("vip 4 8000\nactivity 20\nstash " + std::to_string(kStash) + "\n");
  const auto spinOn = [this] {
    FindPopUp(kRepeatWinPopUp)->show(PopScene::SpinFinish);
    game.Until("UIRepeatWin");
    game.Wait(1);
  };
  spinOn();
  const std::string pack = game.Text("UIRepeatWin/coin_down");
  EXPECT_EQ(game.Text("UIRepeatWin/coin_up"), "5,000,000K");
  EXPECT_EQ(game.Text("UIRepeatWin/btn_buy"), "$" + TextOf(*System<IShopSystem>()->GetShopInfo(kPack)->price));
  game.Tap("UIRepeatWin/btn_close");
  game.Until("UIRepeatWinCheck");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIRepeatWinCheck"),
            "ARE YOU SURE?, These coins will be gone:, 5,000,000K, GIVE THEM UP, GO BACK");
  game.Tap("UIRepeatWinCheck/btn_buy");
  game.Until("UIRepeatWin");
  game.Wait(1);
  game.Tap("UIRepeatWin/btn_buy");
  Collect();
  EXPECT_FALSE(game.Sees("UIRepeatWin"));
  const std::int64_t first = Gained();
  Buy(kPack);
  Collect();
  const std::int64_t second = Gained();
  EXPECT_GE(first - second, kStash);
  EXPECT_EQ(Coins::TransGoldValue(second, 9), pack);

  TriggerEvents("stash 5000000\n");
  game.Wait(2);
  spinOn();
  game.Tap("UIRepeatWin/btn_close");
  game.Tap("UIRepeatWinCheck/btn_cancle");
  game.Wait(1);
  EXPECT_EQ(System<ICLevelSystem>()->CLevelInfo<PlatEvent::UserDJData>(CLevel::RepeatWin)->stashCoin, 0);
}

TEST_F(Promotions, TheOfferToPayAWinAgainFollowsACouponsEnd) {
  LogIn("vip 4 8000\nactivity 20\nstash 5000000\ncoupon 25\n");
  constexpr int kRepeatWinPopUp = 53;
  FindPopUp(kRepeatWinPopUp)->show(PopScene::SpinFinish);
  game.Until("UIRepeatWin");
  game.Wait(1);
  const std::string before = game.Text("UIRepeatWin/coin_down");
  EndCoupon();
  game.Until([&] { return game.Text("UIRepeatWin/coin_down") != before; }, 10);
  const std::string after = game.Text("UIRepeatWin/coin_down");
  game.Tap("UIRepeatWin/btn_close");
  game.Tap("UIRepeatWinCheck/btn_buy");
  game.Until("UIRepeatWin");
  EXPECT_EQ(game.Text("UIRepeatWin/coin_down"), after);
}

// While a payment is pending, the player closes the offer, and is asked whether to give up the win. Then the payment
// arrives.
TEST_F(Promotions, TheQuestionToGiveUpAWinClosesWhenItIsPaid) {
  LogIn("vip 4 8000\nactivity 20\nstash 5000000\n");
  NextPayments("paid 6\n");
  constexpr int kRepeatWinPopUp = 53;
  FindPopUp(kRepeatWinPopUp)->show(PopScene::SpinFinish);
  game.Until("UIRepeatWin");
  game.Wait(1);
  game.Tap("UIRepeatWin/btn_buy");
  game.Wait(1);
  game.Tap("UIRepeatWin/btn_close");
  game.Until("UIRepeatWinCheck");
  Collect();
  EXPECT_FALSE(game.Sees("UIRepeatWinCheck"));
}

// The jackpot depends on all dollars spent on one day, as the table on its page says.
TEST_F(Promotions, TheDailyJackpotFollowsItsTable) {
  const auto dollars = [] {
    return double(System<ICLevelSystem>()->CLevelInfo<PlatEvent::UserDJData>(CLevel::JPBlast)->jpWin) * 0.99 /
           double(kTimes * 1'500'000);
  };
  LogIn("vip 4 8000\nactivity 3\n");
  for (const double won : {1, 5}) {
    Buy(341);  // a pack for $9.99
    Collect();
    EXPECT_NEAR(dollars(), won, 0.01);
  }
  game.Tap("UILobbySubNotice3003/BtnEntry");
  game.Until("UIJackpotBlast");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIJackpotBlast/LV2"),
            FormatText("Today's jackpots, {0}, TOTAL PURCHASE: USD$19.98, $0.99={1}",
                       Coins::TransGoldValue(std::int64_t(5 / 0.99 * double(kTimes * 1'500'000)), 13),
                       Coins::TransGoldValue(kTimes * 1'500'000, 13)));
  Changes all(game, "UIJackpotBlast");
  game.Tap("SecBtn");
  EXPECT_EQ(all.ReadNew(),
            "LV2: gone\n"
            "LV1: there, Buy coins today and win a jackpot! The more you buy, the bigger it is.\n"
            "SecBackBtn: there\n");
  game.Tap("SecBackBtn");
  EXPECT_FALSE(game.Sees("LV1"));
  EXPECT_TRUE(game.Sees("LV2"));
  game.Tap("InfoBtn");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "Tips"),
            "$1.99-$9.99 WINS UP TO 20X OF YOUR BET OR USD$1, $10-$19.99 WINS UP TO 100X OF YOUR BET OR USD$5, "
            "$20-$49.99 WINS UP TO 250X OF YOUR BET OR USD$12, $50 WINS UP TO 500X OF YOUR BET OR USD$30");
  game.Tap("BtnMask");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("Tips"));
  game.Tap("UIJackpotBlast/CloseBtn");
  game.Gone("UIJackpotBlast");
}

// After a purchase, the next login opens the panel with the player's jackpot. Other pop-ups wait until it is closed.
TEST_F(Promotions, TheDailyJackpotDelaysTheNextPopUp) {
  AllowOffers({52});
  PopSceneManager& series = PopSceneManager::Instance();
  LogIn("vip 4 8000\nactivity 20\n");
  game.Until("UIRepeatWinRule");
  game.Wait(1);
  game.Tap("UIRepeatWinRule/btn_close");
  game.Until([&] { return series.CheckPopSceneFinish(PopScene::Login); });
  Buy(341);
  Collect();
  game.Wait(1);
  series.PopSceneUI(PopScene::Login, true);
  game.Until("UIRepeatWinBought");
  game.Wait(4);
  EXPECT_EQ(WordsIn(game, "UIRepeatWinBought/table"),
            "Bought today, Wins up to, $1.99-$9.99, 20X/$1, $10-$19.99, 100X/$5, $20-$49.99, 250X/$12, $50, 500X/$30");
  EXPECT_EQ(game.Text("UIRepeatWinBought/payM"), "9.99");
  EXPECT_EQ(game.Text("UIRepeatWinBought/coin_up"),
            Coins::TransGoldValue(std::int64_t(1 / 0.99 * double(kTimes * 1'500'000)), 9));
  EXPECT_FALSE(series.CheckPopSceneFinish(PopScene::Login));
  game.Tap("UIRepeatWinBought/btn_close");
  game.Until([&] { return series.CheckPopSceneFinish(PopScene::Login); });
}

}  // namespace
