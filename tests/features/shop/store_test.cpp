#include "store_fixture.h"

#include "api/client_state.h"
#include "api/goods.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/purchase_scenes.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_item.h"
#include "features/shop/shop_model.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/value_label.h"
#include "words_in.h"

namespace {

struct Store : Buyer {
  // Buys a pack, and waits for the capsule machine, which opens instead of the pack's award.
  void BuyWithCapsules() {
    LogIn("vip 4 8000\ncapsule 12 15 20\n");
    game.Wait(2);  // until all pop-ups of the login have been shown
    OpenStore();
    game.Tap("ShopItem/buy");
    game.Until("UIShopGashapon");
  }
  // Collects the given number of awards, and returns the sum of their coins.
  double CollectCoins(int awards) {
    double told = 0;
    for (; awards > 0; --awards) {
      game.Until("UIAward", 30);
      game.Wait(4);
      std::string coins = game.Text("UIAward/value");
      std::erase(coins, ',');
      told += std::stod(coins);
      Collect();
    }
    return told;
  }
};
// Coins of the pack for $99.99, which is the first one in the list. VIP players get more.
constexpr std::int64_t kDearest = 300'000'000;

TEST_F(Store, APackBringsWhatItsCardSays) {
  LogIn("vip 4 8000\ncoupon 25\n");
  OpenStore();
  EXPECT_EQ(game.Text("ShopItem/price"), "$99.99");
  EXPECT_EQ(game.Text("ShopItem/counts"), "450,000,000K");
  Changes store(game, "UILobbyShop");
  game.Tap("ShopItem/goodsBtn");
  game.Until("GoodsInfoPop");
  EXPECT_EQ(game.Text("goodsValue"), "450B");
  game.Wait(0.5);
  game.Tap("GoodsInfoPop/buy");
  Collect();
  EXPECT_FALSE(game.Sees("GoodsInfoPop"));
  EXPECT_EQ(Coins(), kBefore + kDearest * 3 / 2);
  EXPECT_EQ(ServerValue(), Coins());
  game.Wait(3);
  EXPECT_EQ(store.ReadNew(),
            "GoldValue: 1,000,000,000 -> 451,000,000,000\n"
            "VipFill: 40% -> 90%\n"
            "VipExp: 8000/20000 -> 18000/20000\n"
            "Recharge: Recharge $120 more to unlock VIP 5 -> Recharge $20 more to unlock VIP 5\n"
            "Key1: there\n");
}

// The VIP tier adds 20%, the sale doubles the coins, and the coupon adds 25%: 1.2 * (2 + 0.25) = 2.7 times the coins.
TEST_F(Store, EachCardSaysWhatItsPackBrings) {
  LogIn("vip 4 8000\ncoupon 25\nactivity 2\nstore points 210\ncapsule 12 15 20\n");
  game.Wait(2);
  OpenStore();
  game.Wait(3);
  constexpr std::int64_t kMillion = 1'000'000;
  const struct {
    int dollars, coins, diamonds;
    const char* capsule;  // picture of the pack's capsule, and the highest multiplier that the capsules can reach
  } packs[] = {{100, 300, 8'000, "egg_gold 9x"}, {50, 120, 3'500, "egg_pink 7x"}, {20, 40, 1'300, "egg_pink 7x"},
               {10, 18, 600, "egg_pink 7x"},     {5, 8, 280, "egg_blue 4x"},      {2, 3, 100, "egg_blue 4x"}};
  for (const char* const bubble : {"ChestTip", "NewPlayerTip", "BonusBox"})
    EXPECT_FALSE(game.Sees(bubble)) << "bubbles open only after a press";
  const auto cards = Node::FindActive("Packs")->GetAllBelow<ShopItem>();
  ASSERT_EQ(cards.size(), 2 * std::size(packs));
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const auto& pack = packs[i % std::size(packs)];
    const bool isCoins = i < std::size(packs), isDearest = pack.dollars == 100;
    const Node& card = *cards[i]->node;
    const auto text = [&card](const char* part) { return card.FindDeep(part)->Get<Text>()->GetText(); };
    const auto sees = [&card](const char* part) { return card.FindDeep(part)->Active(); };
    SCOPED_TRACE(text("price"));
    const std::int64_t usual = pack.dollars * 3 * kMillion / 2;
    EXPECT_EQ(text("price"), FormatText("${0}.99", pack.dollars - 1));
    EXPECT_EQ(text("counts"),
              isCoins ? ::Coins::GetNumberIndent(pack.coins * kMillion * 27 / 10, 1) : GroupedText(2 * pack.diamonds));
    EXPECT_EQ(text("oldCounts"),
              "WAS " + (isCoins ? ::Coins::GetNumberIndent(usual, 1) : GroupedText(std::int64_t(pack.diamonds))));
    EXPECT_EQ(text("EXCount"), "+" + GroupedText(std::int64_t(100 * pack.dollars)));
    EXPECT_EQ(text("mult"), "2X");
    EXPECT_EQ(card.FindDeep("type")->Get<Image>()->sprite->name == "diamond", !isCoins);
    EXPECT_EQ(sees("totalmultIcon"), isCoins && isDearest);
    EXPECT_EQ(sees("totalmultIcon_1"), isCoins && !isDearest);
    EXPECT_EQ(sees("saleIcon"), isDearest);
    EXPECT_EQ(sees("nCoupon"), isCoins);
    if (isCoins) {
      const std::int64_t percent = pack.coins * kMillion * 120 / usual / 10 * 10;
      EXPECT_EQ(text(isDearest ? "totalmult" : "totalmult_1"), FormatText("{0}%", percent));
      EXPECT_EQ(text("lCouponMult"), "25%");
    }
    const Node& capsule = *card.FindDeep("niudanji");
    EXPECT_EQ(Shown::Picture(capsule, "type") + " " + Shown::Words(capsule, "mult"), isCoins ? pack.capsule : " ");
  }
  for (const auto& [part, words] : {std::pair{"lVipMul", "1.2X"}, {"lRankMul", "0"}, {"lSaleMul", "2X"}}) {
    game.Tap("BtnBonus");
    EXPECT_EQ(game.Text(part), words);
    game.Tap("BtnBonus");
  }
  EXPECT_EQ(game.Text("lBonus"), "2.4X");
  EXPECT_EQ(game.Find("nVip").Get<Image>()->sprite->name, "4");

  // Checks what the pack contains besides coins, for example ten points for each dollar.
  game.Tap("ShopItem/info");
  game.Until("GoodsInfoPop");
  std::string goods;
  for (const Node* const each : game.Find("GoodsInfoPop/content").Children())
    if (each->Active())
      goods += each->Find("name")->Get<Text>()->GetText() + ": " + each->Find("count")->Get<Text>()->GetText() + ", ";
  EXPECT_EQ(goods,
            "Exchange Tokens: 1000, Chest key: 1, Basic boxes: 13, Random Dream\nStamp Pack: 3, Double Exp: +1, ");
  game.Wait(0.5);
  game.Tap("GoodsInfoPop/btn_close");
  game.Gone("GoodsInfoPop");

  game.Tap("Label3");
  game.Wait(1);
  const struct {
    const char *amount, *name, *left;
    int price;
  } offers[] = {{"500M", "Coins", "", 50},
                {"20", "Diamonds", "left: 5", 100},
                {"30 Mins", "Double Exp", "left: 3", 150},
                {"30 Mins", "Double Coin", "left: 3", 200},
                {"x1", "Chest key", "left: 2", 250},
                {"8B", "Coins", "left: 1", 500}};
  EXPECT_THAT(game.Text("lRefresh"), testing::StartsWith("06:59:")) << "until midnight";
  const auto shown = game.Find("Offers").Children();
  ASSERT_EQ(shown.size(), std::size(offers));
  for (std::size_t i = 0; i < shown.size(); ++i) {
    const auto text = [&](const char* part) { return shown[i]->FindDeep(part)->Get<Text>()->GetText(); };
    EXPECT_EQ(text("goodsCount"), offers[i].amount);
    EXPECT_EQ(text("info"), offers[i].name);
    EXPECT_EQ(text("price"), std::to_string(offers[i].price));
    EXPECT_EQ(shown[i]->FindDeep("count")->Active() ? text("count") : "", offers[i].left);
    EXPECT_EQ(shown[i]->FindDeep("gray")->Active(), offers[i].price > 210);
  }
}

TEST_F(Store, InTheFirstVipSchemeEachTierAddsToTheVipPointsOfPacks) {
  LogIn("vip 4 8000 0\n");
  OpenStore();
  EXPECT_EQ(game.Text("ShopItem/EXCount"), "+12,000");
  game.Tap("ShopItem/buy");
  Collect();
  game.Wait(1);
  EXPECT_EQ(game.Text("UILobbyShop/VipExp"), "20000/50000");
  EXPECT_EQ(game.Text("ShopItem/EXCount"), "+12,500") << "the next tier is reached";
}

TEST_F(Store, ACancelledPaymentChargesNothingAndBringsNothing) {
  LogIn();
  OpenStore();
  NextPayments("nothing\ncancelled\npaid 3\n");
  // `wait`: seconds until the next order. The phone never replies to the first order, and cancels the second one at
  // once.
  for (const double wait : {2.0, 0.5}) {
    game.Tap("ShopItem/buy");
    game.Wait(wait);
    EXPECT_FALSE(game.Sees("UIAward"));
  }
  EXPECT_EQ(ServerValue(), kBefore);
  game.Tap("ShopItem/buy");
  game.Wait(1);
  game.Tap("ShopItem/buy");  // ignored, as the first pack is still being paid
  Collect();
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(ServerValue(), kBefore + kDearest) << "paid once";
}

// Each of the server's first four messages about a purchase breaks the connection once, and comes late once.
TEST_F(Store, APurchaseOverABadConnectionIsPaidAndShownOnce) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\n");
  OpenStore();
  std::int64_t before = ServerValue();
  for (int frame = 1; frame <= 4; ++frame)
    for (const NetworkFault trouble : {NetworkFault::Cut, NetworkFault::Late}) {
      SCOPED_TRACE(kTroubles[int(trouble)] + std::to_string(frame));
      const auto product = System<IShopSystem>()->GetShopInfo(339);
      const std::int64_t worth =
          std::int64_t(double(*product->goods[0]->num) *
                       System<IPlatSystem>()->GetTotalStoreAdd(ItemSceneID::Shop, 0, product->price));
      plan = {.trouble = trouble, .frame = frame};
      System<IPayments>()->BuyShopItem(product, "ShopItem", 200010);
      Collect();
      plan.reset();
      EXPECT_EQ(ServerValue(), before + worth);
      EXPECT_EQ(Coins(), before + worth);
      before = ServerValue();
      game.Wait(8);
      EXPECT_FALSE(game.Sees("UIAward")) << "shown twice";
    }
}

TEST_F(Store, TheContentOfItsChestIsShown) {
  LogIn("vip 4 8000\nkeys 3\n");
  OpenStore();
  game.Tap("ShopItem/buy");  // the pack brings the fourth key
  Collect();
  game.Until("ChestOpen");
  Collect();
  EXPECT_EQ(Coins(), ServerValue());
}

TEST_F(Store, ReviewersSeeAllPacksFromTheCheapestOn) {
  LogIn("vip 4 8000\n");
  Model<IQHModel>()->TSShowTest(true);
  OpenStore();
  game.Tap("Label2");
  game.Wait(2);
  EXPECT_EQ(game.Text("Prices/price"), "$1.99");
  std::string prices;
  for (const ShopItem* const each : Node::FindActive("Prices")->GetAllBelow<ShopItem>())
    prices += Shown::Words(*each->node, "price") + " " + Shown::Words(*each->node, "counts") + ", ";
  EXPECT_EQ(prices,
            "$1.99 3,600,000K, $4.99 9,600,000K, $9.99 21,600,000K, $19.99 48,000,000K, $49.99 144,000,000K, $99.99 "
            "360,000,000K, "
            "$1.99 100, $4.99 280, $9.99 600, $19.99 1,300, $49.99 3,500, $99.99 8,000, ");
  game.Tap("Prices/buy");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 3'000'000 * 6 / 5);
}

// The player closes the offer before the reply, and presses again.
TEST_F(Store, PointsAreExchangedOnceEvenIfTheReplyIsLate) {
  InjectNetworkFaults();
  LogIn("store points 300\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (int i = 0; i < 2; ++i) {
    game.Tap("EXShopItem/buy");
    game.Until("UIExchangePop");
    game.Wait(0.5);
    game.Tap("btn_ex");
    if (i == 0) game.Tap("UIExchangePop/btn_close");
    if (i == 0) game.Gone("UIExchangePop");
  }
  Collect();
  game.Wait(2);
  EXPECT_EQ(game.Text("lPoints"), "250");
  EXPECT_EQ(Coins(), kBefore + 500'000);
}

// The player closes the store before the reply, and opens it again.
TEST_F(Store, GoodsForPointsAreShownInAStoreThatWasReopened) {
  InjectNetworkFaults();
  LogIn("store points 300\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  game.Tap("EXShopItem/buy");
  game.Until("UIExchangePop");
  game.Wait(0.5);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("btn_ex");
  for (const char* const page : {"UIExchangePop", "UILobbyShop"}) {
    game.Tap(std::string(page) + "/btn_close");
    game.Gone(page);
  }
  OpenStore();
  Collect();
}

TEST_F(Store, PointsAndKeysBecomeGoods) {
  LogIn("vip 4 8000\nstore points 300\nkeys 3\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  EXPECT_EQ(game.Text("lPoints"), "300");
  Changes store(game, "UILobbyShop");
  game.Tap("EXShopItem/buy");  // 500,000 coins for 50 points
  game.Until("UIExchangePop");
  EXPECT_EQ(game.Text("count_max"), "6");
  game.Wait(0.5);
  for (const auto& [way, count] : {std::pair(400.F, "6"), {-400.F, "1"}}) {
    game.Drag("UIExchangePop/Slider", {way, 0});
    EXPECT_EQ(game.Text("UIExchangePop/count"), count);
  }
  Changes choice(game, "UIExchangePop");
  game.Tap("btn_add");
  EXPECT_EQ(choice.ReadNew(),
            "btn_sub: off -> usable\n"
            "count: 1 -> 2\n"
            "Slider: 0% -> 20%\n"
            "lPrice: 50 -> 100\n");
  EXPECT_EQ(WordsIn(game, "UIExchangePop"), "EXCHANGE, 500M Coins, How many?, -, +, 2, 1, 6, 100");
  game.Tap("btn_ex");
  Collect();
  game.Wait(2);
  EXPECT_EQ(Coins(), kBefore + 1'000'000);
  EXPECT_EQ(store.ReadNew(),
            "EXShopItem#4/gray: there\n"
            "lPoints: 300 -> 200\n"
            "GoldValue: 1,000,000,000 -> 2,000,000,000\n");
  game.TapAt(Input::WorldToScreen(game.Find("Offers").Child(1)->FindDeep("buy")->WorldRect().Center()));
  game.Until("UIExchangePop");
  game.Wait(0.5);
  game.Tap("btn_ex");  // 20 diamonds for 100 points
  Collect();
  game.Wait(2);
  EXPECT_EQ(store.ReadNew(),
            "EXShopItem#1/count: left: 5 -> left: 4\n"
            "EXShopItem#2/gray: there\n"
            "EXShopItem#3/gray: there\n"
            "lPoints: 200 -> 100\n"
            "DiamondValue: 100 -> 120\n");

  game.Tap("Label0");
  game.Wait(1);
  store.ReadNew();
  game.Tap("ShopItem/buy");  // this purchase brings the fourth key, which opens the store's chest
  Collect();
  game.Until("ChestOpen");
  Collect();
  game.Wait(3);
  EXPECT_EQ(store.ReadNew(),
            "Key1: gone\n"
            "Key2: gone\n"
            "Key3: gone\n"
            "AlmostFull: gone\n"
            "GoldValue: 2,000,000,000 -> 364,000,000,000\n"
            "VipFill: 40% -> 90%\n"
            "VipExp: 8000/20000 -> 18000/20000\n"
            "Recharge: Recharge $120 more to unlock VIP 5 -> Recharge $20 more to unlock VIP 5\n");
  EXPECT_EQ(Coins(), kBefore + 1'000'000 + kDearest * 6 / 5 + 2'000'000);
  EXPECT_EQ(game.Text("FreeCoin"), "126M") << "the new tier brings more free coins";
  game.Tap("BtnFree");
  game.Wait(0.2);
  game.Tap("Label3");  // opens another page before the free coins have reached the balance
  game.Wait(4);
  EXPECT_EQ(Coins(), kBefore + 1'000'000 + kDearest * 6 / 5 + 2'000'000 + 126'000);
  game.Tap("Label0");
  EXPECT_EQ(game.Text("FreeTime").substr(0, 5), "03:59");
  game.Wait(1);
  EXPECT_EQ(store.ReadNew(),
            "FreeCoin: gone\n"
            "GoldValue: 364,000,000,000 -> 364,126,000,000\n"
            "BtnFree: usable -> off\n"
            "FreeTime: COLLECT -> \n");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  EXPECT_EQ(game.Text("GlodValue"), ::Coins::TransGoldValue(Coins(), 12));
}

TEST_F(Store, GoodsForPointsSayAllTheirCoins) {
  Player::newcomer.level = 14;
  LogIn("store points 300\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  EXPECT_EQ(game.Text("EXShopItem/goodsCount"), "1.5B");
  game.Tap("EXShopItem/buy");
  game.Until("UIExchangePop");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UIExchangePop/lName"), "1.5B Coins");
  game.Tap("btn_ex");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 1'500'000);
}

TEST_F(Store, AChestOpensWhenThePlayerReturnsToItsPage) {
  LogIn("keys 4\n");
  EXPECT_EQ(game.Text("UILobbyBuy/RedNum"), "1") << "free coins";
  OpenStore();
  game.Tap("Label3");
  game.Wait(4);
  ASSERT_FALSE(game.Sees("UIAward"));
  game.Tap("Label0");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 2'000'000);
  EXPECT_FALSE(game.Sees("Key1"));
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(1);
  EXPECT_EQ(game.Text("UILobbyBuy/RedNum"), "1");
}

// The player closes the store before the chest's reward arrives, and opens it again.
TEST_F(Store, AChestThatIsOpenedLateOpensOnce) {
  InjectNetworkFaults();
  LogIn("keys 4\n");
  OpenStore();
  game.Until("ChestOpen");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Gone("ChestOpen");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  OpenStore();
  Collect();
  game.Wait(6);
  EXPECT_EQ(Coins(), kBefore + 2'000'000);
  EXPECT_FALSE(QueuedPopUp::IsOn()) << "no other pop-up has to wait for the chest any more";
}

TEST_F(Store, SoldOutAndTooExpensiveOffersSaySo) {
  LogIn("store points 1050\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  game.Drag("OfferList", {0, 70});  // scrolls down to the last offers
  Changes offers(game, "UILobbyShop/Offers");
  const auto press = [this](int offer) {
    game.TapAt(Input::WorldToScreen(game.Find("Offers").Child(offer)->FindDeep("buy")->WorldRect().Center()));
  };
  press(5);  // the sixth offer can be bought once a day
  game.Until("UIExchangePop");
  game.Wait(0.5);
  EXPECT_FALSE(game.Find("btn_add").Get<Button>()->Usable());
  game.Tap("btn_ex");
  Collect();
  game.Wait(1);
  EXPECT_EQ(offers.ReadNew(),
            "EXShopItem#5/count: left: 1 -> left: 0\n"
            "gray: there\n");
  press(5);
  game.Wait(1);
  EXPECT_EQ(offers.ReadNew(), "tip: there, Time Exhausted\n");
  game.Wait(3);
  press(4);  // the fifth offer can be bought twice a day, for 250 points each
  game.Until("UIExchangePop");
  game.Wait(0.5);
  game.Tap("btn_add");
  game.Tap("btn_ex");
  Collect();
  game.Wait(1);
  offers.ReadNew();
  press(1);
  game.Wait(1);
  EXPECT_EQ(offers.ReadNew(), "tip: there, Token Shortage\n");
}

// The player buys an offer, and closes the store before the server has replied. The offer must be sold out when the
// store opens again.
TEST_F(Store, AnOfferTakenAsTheStoreClosesIsSoldOutAfterwards) {
  InjectNetworkFaults();
  LogIn("store points 1050\n");
  const auto press = [this] { game.Find("Offers").Child(5)->FindDeep("buy")->Get<Button>()->FireClick(); };
  const auto open = [this] {
    OpenStore();
    game.Tap("Label3");
    game.Wait(1);
  };
  open();
  press();
  game.Until("UIExchangePop");
  game.Wait(0.5);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("btn_ex");
  game.Tap("UIExchangePop/btn_close");
  game.Gone("UIExchangePop");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  Collect();
  open();
  press();
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIExchangePop"));
}

TEST_F(Store, GoodsForPointsAreAvailableAgainOnTheNextDay) {
  LogIn("store points 150\nsigned 2 1 0\nmidnight 40\n");
  OpenStore();
  game.Tap("Label3");
  game.Wait(1);
  game.Find("Offers").Child(1)->FindDeep("buy")->Get<Button>()->FireClick();
  game.Until("UIExchangePop");
  game.Wait(0.5);
  game.Tap("btn_ex");
  Collect();
  game.Wait(1);
  Changes offers(game, "UILobbyShop/Offers");
  game.Wait(45);
  EXPECT_EQ(offers.ReadNew(), "EXShopItem#1/count: left: 4 -> left: 5\n");
  EXPECT_THAT(game.Text("lRefresh"), testing::StartsWith("23:59:"));
}

TEST_F(Store, TheLeagueAddsToEachPack) {
  Player::newcomer.level = 30;
  LogIn("vip 4 8000\nleague 3 9\n");
  OpenStore();
  EXPECT_EQ(WordsIn(game, "UIRankAdd"), "I, Gold I = 8% MORE COINS! ");
  EXPECT_LE(game.Find("ShopItem/root").WorldRect().Top(), game.Find("UIRankAdd").WorldRect().y);
  game.Tap("BtnBonus");
  EXPECT_EQ(WordsIn(game, "BonusBox"), "Your VIP tier, Your league, Sale, 1.2X, 0.08X, 1X");
  const std::string says = game.Text("ShopItem/counts");
  const std::int64_t before = Coins();
  game.Tap("ShopItem/buy");
  Collect();
  EXPECT_EQ(::Coins::GetNumberIndent(Coins() - before, 2), says);
}

TEST_F(Store, FreeCoinsAreShownEvenIfTheStoreClosesBeforeTheReply) {
  LogIn();
  OpenStore();
  for (const char* const button : {"BtnFree", "UILobbyShop/btn_close"}) game.Find(button).Get<Button>()->FireClick();
  Collect();
}

// The server refuses a request that comes earlier, if only by a moment.
TEST_F(Store, FreeCoinsCannotBeCollectedTooEarly) {
  LogIn();
  const auto now = [] { return System<IServerClock>()->GetServerMillTime(); };
  const std::int64_t ready = now() + 5500;
  Model<IPlatConfig>()->Section<PlatEvent::StoreInfo>()->storeFreeCoinInfo->canCollectTime = ready;
  OpenStore();
  ASSERT_NE(game.Text("FreeTime"), "COLLECT");
  game.Until([&] { return game.Text("FreeTime") == "COLLECT"; });
  EXPECT_GE(now(), ready);
}

TEST_F(Store, FreeCoinsFlyToTheBalanceAboveThePacks) {
  LogIn();
  OpenStore();
  const std::string before = game.Text("UILobbyShop/GoldValue");
  game.Tap("BtnFree");
  game.Wait(1.2);
  EXPECT_EQ(game.Text("UILobbyShop/GoldValue"), before);
  EXPECT_FALSE(game.Sees("UICollectCoin/nCoin")) << "a second counter";
  game.Wait(3);
  EXPECT_EQ(game.Text("UILobbyShop/GoldValue"), ::Coins::TransGoldValue(Coins(), 12));
}

TEST_F(Store, TheListKeepsTheStrongestCouponUntilAnotherIsChosen) {
  LogIn("coupon 20\ncoupon 10\n");
  OpenStore();
  game.Until([&] { return game.Text("lCouponMul") == "20%"; });
  game.Wait(3);
  Changes store(game, "UILobbyShop");
  game.Tap("BtnEntry");
  game.Until("UICouponList");
  game.Wait(0.5);
  std::string coupons;  // the text of each coupon; the active coupon is on top
  for (const Node* const row : game.Find("UICouponList/Rows").Children())
    if (row->Active())
      coupons += row->FindDeep("lAdd")->Get<Text>()->GetText() + " " +
                 row->FindDeep("BtnActive")->GetBelow<Text>()->GetText() +
                 (row->FindDeep("spSelect")->Active() ? "!, " : ", ");
  EXPECT_EQ(coupons, "20% MORE ACTIVE!, 10% MORE REDEEM, ");
  Changes list(game, "UICouponList");
  for (const auto* const choice : Node::FindActive("UIRoot")->GetAllBelow<Button>())
    if (choice->node->name == "BtnActive" && choice->Interactable())
      game.TapAt(Input::WorldToScreen(choice->node->WorldRect().Center()));
  EXPECT_EQ(list.ReadNew(),
            "pbItem/spSelect: gone\n"
            "pbItem/BtnActive: off -> usable\n"
            "pbItem/BtnActive/Text: ACTIVE -> REDEEM\n"
            "pbItem#1/spSelect: there\n"
            "pbItem#1/BtnActive: usable -> off\n"
            "pbItem#1/BtnActive/Text: REDEEM -> ACTIVE\n");
  EXPECT_EQ(game.Text("lCouponMul"), "20%");
  game.Tap("UICouponList/BtnClose");
  game.Gone("UICouponList");
  game.Until([&] { return game.Text("lCouponMul") == "10%"; });
  game.Wait(3);
  EXPECT_EQ(store.ReadNew(),
            "RedTips: gone\n"
            "lCouponMul: 20% -> 10%\n"
            "ShopItem/root/counts: 360,000,000K -> 330,000,000K\n"
            "ShopItem/root/nCoupon/UICouponFlag/nCouponMul/lCouponMult: 20% -> 10%\n"
            "ShopItem#1/root/counts: 144,000,000K -> 132,000,000K\n"
            "ShopItem#1/root/nCoupon/UICouponFlag/nCouponMul/lCouponMult: 20% -> 10%\n"
            "ShopItem#2/root/counts: 48,000,000K -> 44,000,000K\n"
            "ShopItem#2/root/nCoupon/UICouponFlag/nCouponMul/lCouponMult: 20% -> 10%\n"
            "ShopItem#3/root/counts: 21,600,000K -> 19,800,000K\n"
            "ShopItem#3/root/nCoupon/UICouponFlag/nCouponMul/lCouponMult: 20% -> 10%\n");
}

// A pack's content is shown with the coins that a coupon adds. When the coupon expires, nobody can buy at that amount.
TEST_F(Store, ThePageOfAPacksContentClosesWithTheCouponThatItCounts) {
  LogIn("coupon 25\n");
  OpenStore();
  game.Until([&] { return game.Text("lCouponMul") == "25%"; });
  game.Wait(1);
  game.Tap("ShopItem/info");
  game.Until("GoodsInfoPop");
  game.Wait(1);
  EXPECT_EQ(game.Text("GoodsInfoPop/goodsValue"), "375B");
  EndCoupon();
  game.Gone("GoodsInfoPop", 10);
  game.Tap("ShopItem/info");
  game.Until("GoodsInfoPop");
  EXPECT_EQ(game.Text("GoodsInfoPop/goodsValue"), "300B");
}

TEST_F(Store, ASaleOfPiggyBanksShowsTheExtraCoins) {
  AllowOffers({48});
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\nactivity 17\n");
  game.Until("UIPiggySalePop");
  game.Wait(1.5);
  EXPECT_EQ(game.Text("UIPiggySalePop/percent"), "50%");
  EXPECT_EQ(game.Text("UIPiggySalePop/timeLabel"), "Ends in 2 Days");
  game.Tap("UIPiggySalePop/btn_claim");
  game.Until("BigPig/BuyBtn");
  game.Wait(2);
  // At level 10, piggy banks hold three times as many coins as at level 1.
  for (const auto& [pig, saved, price] :
       {std::tuple{"SmallPig", 27'000'000, "$2.99"}, {"BigPig", 108'000'000, "$9.99"}}) {
    const auto text = [&](const char* part) { return game.Text(std::string(pig) + "/" + part); };
    EXPECT_EQ(text("AddCoin/Text"), ::Coins::TransGoldValue(saved, 14));
    EXPECT_EQ(text("OriCoin/Text"), ::Coins::TransGoldValue(2 * saved, 14));
    EXPECT_EQ(text("PerecentTxt"), "100%\nMORE") << "half of it for the first piggy bank of each size";
    EXPECT_EQ(text("BuyBtn/Text"), std::string("OPEN FOR ") + price);
    EXPECT_FALSE(game.Sees(std::string(pig) + "/Percent/Text"));
    EXPECT_EQ(game.Sees(std::string(pig) + "/Best"), saved > 100'000'000);
  }
  EXPECT_EQ(game.Text("lPercent"), "100%");
}

// The first purchase of each piggy bank brings a bonus, and the coupon another one. The second purchase has neither.
TEST_F(Store, AFullPigIsOpened) {
  AllowOffers({47});
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\npig coupon 10\n");
  game.Tap("UIPiggyCouponPop/btn_claim");
  game.Until([&] { return game.Sees("BigPig/OriCoin") && game.Text("BigPig/OriCoin/Text") == "172,800,000,000"; });
  EXPECT_TRUE(game.Sees("BigPig/Spine_Full"));
  EXPECT_EQ(game.Text("BigPig/BuyBtn/Text"), "OPEN FOR $9.99");
  game.Wait(3);
  Changes store(game, "UILobbyShop");
  game.Tap("BigPig/BuyBtn");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 172'800'000);
  game.Until([&] { return game.Text("BigPig/OriCoin/Text") == "59,400,000,000"; });
  game.Wait(3);
  EXPECT_EQ(store.ReadNew(),
            "SmallPig/BuyBtn/UITreasureAddShop: gone\n"
            "BigPig/Pig/Spine/Spine_Full: gone\n"
            "BigPig/BuyBtn/UITreasureAddShop: gone\n"
            "red: gone\n"
            "UILobbyShop/UITreasureAddShop: gone\n"
            "Image: there, \xE2\x96\xB6\n"
            "BigPig/NoPercent/AddCoin/Text: 108,000,000,000 -> 54,000,000,000\n"
            "BigPig/NoPercent/OriCoin/Text: 172,800,000,000 -> 59,400,000,000\n"
            "BigPig/Percent/PerecentTxt: 60%\nMORE -> 10%\nMORE\n"
            "GoldValue: 1,000,000,000 -> 173,800,000,000\n"
            "VipFill: 40% -> 45%\n"
            "VipExp: 8000/20000 -> 9000/20000\n"
            "Recharge: Recharge $120 more to unlock VIP 5 -> Recharge $110 more to unlock VIP 5\n");
}

// The coupon with the highest percentage is active until the player chooses another coupon.
TEST_F(Store, AnotherCouponForThePigsCanBeChosen) {
  AllowOffers({47});
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\npig coupon 10\npig coupon 20\n");
  game.Tap("UIPiggyCouponPop/btn_claim");
  game.Until([&] { return game.Sees("BigPig/OriCoin") && game.Text("BigPig/OriCoin/Text") == "183,600,000,000"; });
  game.Wait(1.5);
  EXPECT_TRUE(game.Sees("Coupon/item/has/red")) << "new coupons have a red point";
  game.Wait(4);
  game.Tap("Coupon/Button");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("Coupon/item/has/red"));
  Changes store(game, "UILobbyShop");
  for (const auto* const choice : Node::FindActive("Rows")->GetAllBelow<Button>())
    if (choice->Interactable()) game.TapAt(Input::WorldToScreen(choice->node->WorldRect().Center()));
  game.Until([&] { return game.Text("BigPig/OriCoin/Text") == "172,800,000,000"; });
  game.Wait(1);
  EXPECT_EQ(store.ReadNew(),
            "item/has/used: gone\n"
            "SmallPig/NoPercent/OriCoin/Text: 45,900,000,000 -> 43,200,000,000\n"
            "SmallPig/Percent/PerecentTxt: 70%\nMORE -> 60%\nMORE\n"
            "BigPig/NoPercent/OriCoin/Text: 183,600,000,000 -> 172,800,000,000\n"
            "BigPig/Percent/PerecentTxt: 70%\nMORE -> 60%\nMORE\n"
            "item/has/Button: off -> usable\n"
            "item#1/has/used: there\n"
            "item#1/has/Button: usable -> off\n"
            "lPercent: 70% -> 60%\n");
  game.Tap("BigPig/BuyBtn");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 172'800'000);
}

TEST_F(Store, AnExpiredCouponIsReplacedByTheNext) {
  AllowOffers({47});
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\npig coupon 10\npig coupon 20\n");
  game.Until("UIPiggyCouponPop");
  constexpr int kOfPigs = 7, kStrongest = 2;
  Model<IGoodsModel>()->GetExpireProp(kOfPigs, kStrongest)->expireTime =
      std::int32_t(System<IServerClock>()->GetServerTime() + 10);
  game.Wait(1);
  game.Tap("UIPiggyCouponPop/btn_claim");
  game.Until([&] { return game.Sees("BigPig/OriCoin") && game.Text("BigPig/OriCoin/Text") == "183,600,000,000"; });
  if (!game.Sees("Coupon/item/has/Text")) game.Tap("Coupon/Button");
  game.Until([&] { return game.Text("BigPig/OriCoin/Text") == "172,800,000,000"; }, 20);
  EXPECT_EQ(game.Text("Coupon/item/has/Text"), "10%");
  game.Tap("BigPig/BuyBtn");
  Collect();
  EXPECT_EQ(Coins(), kBefore + 172'800'000);
}

TEST_F(Store, NewPlayersAreShownTheirPiggyBank) {
  AllowOffers({47});
  Player::newcomer.level = 10;
  LogIn("pig coupon 10\n");
  game.Until("UIPiggyCouponPop");
  game.Wait(1);
  const Ref<IClientState> state = Model<IClientState>();
  state->PiggyBankGuide(1);
  game.Tap("UIPiggyCouponPop/btn_claim");
  for (const char* guide : {"UIPiggyBankGuide", "UIPiggyBankFullGuide"}) {
    game.Until(guide);
    game.Tap(std::string(guide) + "/Button");
    game.Gone(guide);
  }
  EXPECT_EQ(state->PiggyBankGuide(), 3);
  game.Tap("Label0");
  game.Tap("Label1");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIPiggyBankGuide")) << "the guide opens only once";
}

// A sale doubles the pack's coins. The purchase also brings a spin of a wheel, which opens by itself.
TEST_F(Store, ASaleAndAWheelComeWithAPurchase) {
  AllowOffers({6});
  LogIn("vip 4 8000\nactivity 2\nactivity 4\n");
  OpenStore();
  EXPECT_EQ(game.Text("ShopItem/counts"), "720,000,000K");
  game.Tap("ShopItem/buy");
  Collect();
  EXPECT_EQ(ServerValue(), kBefore + kDearest * 12 / 5);
  game.Until("UIClevel_wheel");
  game.Wait(1);
  EXPECT_EQ(game.Text("btn_spin/Count/Text"), "1");
  EXPECT_FALSE(game.Sees("UIClevel_wheel/btn_close")) << "the wheel can't be closed before its spins are used";
  game.Tap("btn_spin");
  Collect();
  EXPECT_EQ(Coins(), ServerValue());
  game.Gone("UIClevel_wheel");  // the wheel closes by itself after its last spin
}

TEST_F(Store, OpensFromACouponBeforeOtherPopUps) {
  AllowOffers({34});
  LogIn("coupon 10\n");
  game.Until("UICouponDialog");
  game.Wait(1);
  game.Tap("UICouponDialog/BtnSure");
  SeesFirst("UILobbyShop", "btn_close", "UICouponDialog");
}

// Capsules multiply the coins of a pack that was just bought. The pack's own coins are paid before.
TEST_F(Store, CapsulesMultiplyWhatWasBought) {
  const ExpectSounds all{"hall_store",       "hall_store_buy", "gachapom_spin",     "gachapom_roll",
                         "gachapom_awesome", "gachapom_win",   "gachapom_coin_fly", "gachapom_coin_hit"};
  constexpr std::int64_t kPack = kDearest * 6 / 5;
  BuyWithCapsules();
  EXPECT_EQ(ServerValue(), kBefore + kPack);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UILobbyShop")) << "the store must not be visible behind the machine's page";
  EXPECT_EQ(game.Text("UIShopGashapon/lPaid"), "Paid: 360,000,000K are yours");
  // The pack's coins are multiplied by the sum of three capsules, each worth 1.2 to 3.
  for (const auto& [part, text] : {std::pair{"ballTip", "3"}, {"minMult", "3.6X"}, {"maxMult", "9X"}})
    EXPECT_EQ(game.Text(std::string("UIShopGashapon/") + part), text);
  EXPECT_EQ(game.Text("coinTxt"), ::Coins::TransGoldValue(9 * kPack, 9));
  const Node& machine = game.Find("UIShopGashapon");
  EXPECT_EQ("egg_" + Shown::Picture(machine, "machine"), Shown::Picture(machine, "benefitsIcon"));
  EXPECT_EQ(Shown::Picture(machine, "benefitsIcon"), "egg_gold") << "for the most expensive packs";
  game.Tap("UIShopGashapon/btn_close");
  game.Until("UIGashaponCheck");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIGashaponCheck/btn_close"), "COLLECT");
  EXPECT_EQ(game.Text("UIGashaponCheck/btn_buy"), "$99.99");
  EXPECT_EQ(game.Text("UIGashaponCheck/coinTxt"), ::Coins::TransGoldValue(9 * kPack, 9));
  game.Tap("UIGashaponCheck/btn_close");
  game.Until("UIAward");
  // On a slow connection, the server's reply to the cancellation may arrive twice.
  GameApp::Interface().SendEvent(RspGachaCancleEvent{});
  Collect();
  EXPECT_EQ(Coins(), kBefore + kPack);

  game.Wait(2);
  game.Tap("ShopItem/buy");
  game.Until("UIShopGashapon");
  game.Wait(1);
  Changes capsules(game, "UIShopGashapon");
  game.Tap("UIShopGashapon/btn_buy");
  game.Until([&] { return game.Text("UIShopGashapon/btn_buy") == "DRAW"; });
  game.Wait(1);
  EXPECT_EQ(capsules.ReadNew(),
            "btn_close: gone\n"
            "multTip: gone\n"
            "lOneMore: gone\n"
            "btn_benefits: gone\n"
            "Text: $99.99 -> DRAW\n"
            "nFinger: there\n");
  game.Tap("UIShopGashapon/btn_buy");
  game.Wait(6);
  EXPECT_EQ(capsules.ReadNew(),
            "btn_buy: gone\n"
            "btn_info: gone\n"
            "nFinger: gone\n"
            "Dan1: there, 1.2x\n"
            "Dan2: there, 1.5x\n"
            "Dan3: there, 2x\n");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("+13")) << "boxes of the pack, which aren't multiplied";
  Collect();
  EXPECT_EQ(ServerValue(), kBefore + kPack + kPack * 47 / 10);
  EXPECT_EQ(Coins(), ServerValue());
  game.Wait(3);
  EXPECT_EQ(game.Text("UILobbyShop/GoldValue"), "2,053,000,000K");
}

TEST_F(Store, AJackpotComesWithThePackThatHasWonIt) {
  // Purchases of more than $50 win a jackpot of $30. The jackpot is paid in coins, of which $0.99 buy 1,500,000.
  constexpr double kJackpot = 30 / 0.99 * 1'500'000;
  LogIn("vip 4 8000\nactivity 3\n");
  OpenStore();
  const std::int64_t before = Coins();
  game.Tap("ShopItem/buy");
  game.Until("UIAward");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIAward/value"), GroupedText((Coins() - before) * 1000));
  EXPECT_GT(double(Coins() - before), kDearest + kJackpot);
}

// After the purchase of a pack, a capsule machine offers to multiply the pack's coins. Cheaper packs have fewer
// capsules.
TEST_F(Store, EachPackHasCapsulesOfItsOwn) {
  LogIn("vip 4 8000\ncapsule 10 10 10\n");
  game.Wait(2);
  OpenStore();
  const struct {
    int item;
    const char *price, *machine;
  } packs[] = {{339, "$1.99", "blue: 2, 2X to 4X"},
               {340, "$4.99", "blue: 2, 2X to 4X"},
               {341, "$9.99", "pink: 3, 3X to 7.5X"},
               {343, "$49.99", "pink: 3, 3X to 7.5X"}};
  for (const auto& pack : packs) {
    SCOPED_TRACE(pack.price);
    System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(pack.item), "ShopItem", 200010);
    game.Until("UIShopGashapon");
    game.Wait(1);
    const auto text = [this](const char* part) { return game.Text(std::string("UIShopGashapon/") + part); };
    EXPECT_EQ(Shown::Picture(game.Find("UIShopGashapon"), "machine") + ": " + text("ballTip") + ", " + text("minMult") +
                  " to " + text("maxMult"),
              pack.machine);
    EXPECT_EQ(text("btn_buy"), pack.price);
    game.Tap("UIShopGashapon/btn_close");
    game.Until("UIGashaponCheck");
    game.Wait(1);
    game.Tap("UIGashaponCheck/btn_close");
    Collect();
    game.Wait(2);
    if (game.Sees("UIVipLvUp")) CloseVipNews();
  }
}

// After a purchase, capsules multiply the bought coins. A player who logs out before opening them must not lose them.
TEST_F(Store, CapsulesAreOfferedAgainAfterALogin) {
  constexpr std::int64_t kPack = kDearest * 6 / 5;
  BuyWithCapsules();
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIAward/value"), "360,000,000,000");
  Collect();
  game.Tap("UIShopGashapon/btn_buy");
  game.Until([&] { return game.Text("UIShopGashapon/btn_buy") == "DRAW"; });
  game.Tap("UIShopGashapon/btn_buy");
  game.Until("UIGashaponEnd");
  EXPECT_EQ(game.Text("lTogether"), "Your pack gets 1,332,000M more");
  std::string balls;
  for (const char* const ball : {"ball1", "ball2", "ball3"})
    balls += game.Text(std::string("UIGashaponEnd/") + ball) + " " +
             game.Find(std::string("UIGashaponEnd/") + ball).GetBelow<Image>()->sprite->name + ", ";
  EXPECT_EQ(balls, "1.2X egg_blue, 1.5X egg_pink, 2X egg_gold, ");
  EXPECT_EQ(game.Text("UIGashaponEnd/mult"), "4.7X");
  game.Until("UIAward");
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UIAward"));
  EXPECT_EQ(game.Text("UIAward/value"), "1,332,000,000,000");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kPack * 47 / 10);
}

// Capsules multiply the coins of a pack. While the game offers them, the pack's award must not open.
TEST_F(Store, APackWhoseCapsulesAreStillOfferedIsNotShownTwice) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(344), "Store", 1);
  game.Until("UIShopGashapon");
  game.Wait(6);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Store, CapsulesAreOfferedAfterAnAwardThatIsStillShown) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  System<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(344), "Store", 1);
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIShopGashapon"));
  CollectAward();
  game.Until("UIShopGashapon");
}

TEST_F(Store, CapsulesPaidAsTheirMachineClosesAddToThePack) {
  constexpr std::int64_t kPack = kDearest * 6 / 5;
  BuyWithCapsules();
  game.Wait(1);
  game.Tap("UIShopGashapon/btn_close");
  game.Until("UIGashaponCheck");
  game.Wait(1);
  for (const char* const button : {"btn_buy", "btn_close"})
    game.Find(std::string("UIGashaponCheck/") + button).Get<Button>()->FireClick();
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIShopGashapon")) << "the machine would be below the pack's award";
  Collect();
  game.Until("UIGashaponEnd", 30);
  EXPECT_EQ(game.Text("lTogether"), "Your pack gets 1,332,000M more");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kPack * 47 / 10);
}

// The player logs out while the capsules' award is open. At the next login, no coins are missing or multiplied twice.
TEST_F(Store, CapsulesUnseenAtLogoutAreShownAtTheNextLogin) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  game.Wait(2);
  game.numbers.isTold = false;  // doesn't check single gains, as the pack and its capsules may be shown as one award
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(341), "Store", 1);
  game.Until("UIShopGashapon");
  game.Wait(1);
  game.Tap("UIShopGashapon/btn_buy");
  game.Until([&] { return game.Text("UIShopGashapon/btn_buy") == "DRAW"; });
  game.Tap("UIShopGashapon/btn_buy");
  game.Until("UIAward");
  LogOut();
  game.Tap("BtnLater");
  for (const char* const coins : {"21,600,000,000", "79,920,000,000"}) {
    game.Until("UIAward", 60);
    game.Wait(4);
    EXPECT_EQ(game.Text("UIAward/value"), coins);
    Collect();
  }
  EXPECT_EQ(Coins(), ServerValue());
}

// The player buys two packs, each with capsules that multiply its coins. Each pack must only be multiplied by its own
// capsules.
TEST_F(Store, UndrawnCapsulesMultiplyNoOtherPack) {
  LogIn("vip 4 8000\ngift capsules\n");
  // Turns off the check that the screen shows each gain. Here, the points of a purchase are shown only after the next
  // login.
  game.numbers.isTold = false;
  const std::int64_t before = ServerValue();
  const auto machineSays = [this](const std::string& caption) {
    return game.Sees("UIShopGashapon/btn_buy") && game.Text("UIShopGashapon/btn_buy") == caption;
  };
  for (const double looks : {1, 6}) {
    System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(341), "Store", 1);
    game.Until("UIShopGashapon");
    game.Wait(looks);
    ASSERT_TRUE(machineSays("$9.99"));
    game.Tap("UIShopGashapon/btn_buy");
    game.Until([&] { return machineSays("DRAW"); });
    LogOut();
    game.Tap("BtnLater");
    game.Until("BtnBuy");
  }
  EXPECT_EQ(CollectCoins(4), ::Coins::MultiplyGold_1(double(ServerValue() - before)));
}

// Capsules belong to one pack. The capsules of a small pack must not multiply the coins of a larger one.
TEST_F(Store, UndrawnCapsulesAreNotDrawnWithALargerPack) {
  LogIn("vip 4 8000\ngift capsules\n");
  game.numbers.isTold = false;
  const std::int64_t before = ServerValue();
  const auto buyBoth = [this] {
    System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(341), "Store", 1);
    game.Until("UIShopGashapon");
    game.Wait(1);
    game.Tap("UIShopGashapon/btn_buy");
  };
  const auto isPaid = [this] { return game.Text("UIShopGashapon/btn_buy") == "DRAW"; };
  buyBoth();
  game.Until(isPaid);
  LogOut();
  TriggerEvents("coupon 100\n");
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  NextPayments("paid 0\npaid 5\n");
  buyBoth();
  game.Until(isPaid);
  game.Tap("UIShopGashapon/btn_buy");
  const double both = CollectCoins(2);
  game.Until("UIGashaponEnd");
  const std::string said = game.Text("lTogether");
  const double more = CollectCoins(1);
  EXPECT_EQ(said, "Your pack gets " + ::Coins::TransGoldValue(std::int64_t(more) / 1'000, 9) + " more");
  EXPECT_EQ(both + more, ::Coins::MultiplyGold_1(double(ServerValue() - before)));
}

TEST_F(Store, APackWithDeclinedCapsulesIsShownUntilItIsCollected) {
  BuyWithCapsules();
  game.Tap("UIShopGashapon/btn_close");
  game.Tap("UIGashaponCheck/btn_close");
  game.Until("UIAward");
  LogOut();
  game.Tap("BtnLater");
  Collect();
}

// `NotifyGachaChange` is true if the server offers capsules for a purchase. A value left from an earlier purchase must
// have no effect.
TEST_F(Store, OffersNoCapsulesForAnEarlierPurchase) {
  LogIn("vip 4 8000\n");
  ShopModel::Instance().NotifyGachaChange(true);
  OpenStore();
  game.Tap("ShopItem/buy");
  Collect();
  EXPECT_EQ(Coins(), ServerValue());
}

struct FirstPurchase : Buyer {
  FirstPurchase() { Player::newcomer.paid = 0, Player::newcomer.level = 5; }
};

TEST_F(FirstPurchase, IsOfferedOnceADayUntilItIsMade) {
  AllowOffers({2});
  const auto visitStore = [this] {
    game.Tap("BtnBuy");
    game.Until("UILobbyShop");
    game.Wait(1);
    game.Tap("UILobbyShop/btn_close");
    game.Gone("UILobbyShop");
    game.Wait(1);
  };
  LogIn("vip 4 8000\n");
  EXPECT_FALSE(game.Sees("UIFirstGift"));
  visitStore();
  ASSERT_TRUE(game.Sees("UIFirstGift"));
  EXPECT_EQ(game.Text("CurPrice"), "$1.99");
  EXPECT_EQ(game.Text("OldPrice"), "$31.99");
  game.Tap("UIFirstGift/CloseBtn");
  game.Gone("UIFirstGift");
  visitStore();
  EXPECT_FALSE(game.Sees("UIFirstGift")) << "not again today";
}

TEST_F(FirstPurchase, OpensTheChestWhileThatIsOffered) {
  LogIn("vip 4 8000\ngift chest\n");
  OpenStore();
  EXPECT_EQ(game.Text("lNewPlayer"), "3 Days");
  game.Until("NewPlayerTip");
  for (const bool isFirst : {true, false}) {
    game.Tap("ShopItem/buy");
    Collect();
    game.Wait(7);
    ASSERT_EQ(game.Sees("UIAward"), isFirst);
    if (isFirst) Collect();
    EXPECT_FALSE(game.Sees("NewPlayer"));
  }
  // At the player's level, packs and the chest pay twice the coins. The other factor of 2 is the number of packs.
  constexpr std::int64_t kTimes = 2;
  EXPECT_EQ(ServerValue(), kBefore + kTimes * (kDearest * 6 / 5 * 2 + 2'000'000));
}

TEST_F(FirstPurchase, OpensTheChestBeforeTheNewVipTierIsShown) {
  LogIn("gift chest\n");
  OpenStore();
  game.Tap("ShopItem/buy");
  Collect();
  Collect();  // the chest's reward
  game.Until("UIVipLvUp");
}

// The first purchase may be one outside the store, for example the welcome pack, which is offered when the store
// closes.
TEST_F(FirstPurchase, OpensTheChestAlsoWhenItIsMadeElsewhere) {
  constexpr int kWelcomePack = 601;
  LogIn("vip 4 8000\ngift chest\n");
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kWelcomePack), "FirstGift", 200010);
  Collect();
  const std::int64_t before = ServerValue();
  EXPECT_EQ(game.Text("UILobbyBuy/RedNum"), "1") << "free coins";
  OpenStore();
  EXPECT_FALSE(game.Sees("NewPlayer")) << "the offer is over";
  Collect();
  EXPECT_GT(ServerValue(), before);
}

TEST_F(Store, ShowsTheDearestPacksFirst) {
  using namespace PlatEvent;
  LogIn();
  const auto shown = [](std::vector<int> types, int gear) {
    IShopSystem::Products all;
    for (const int type : types) all.push_back(ProductInfo{.showType = type, .scene = 1});
    std::string text;
    for (const auto& product : System<IShopSystem>()->InitShopArr(all, gear, gear))
      text += std::to_string(*product->showType) + " ";
    return text;
  };
  EXPECT_EQ(shown({103, 101, 102, 201}, 2), "102 101 201 ") << "the most expensive packs come later";
  EXPECT_EQ(shown({103, 101, 102, 205, 201}, 9), "103 102 101 205 201 ");
  EXPECT_EQ(shown({-105, 101, 301}, 9), "101 -105 ");
}

TEST(Cards, RoundValuesDown) {
  for (const auto& [percent, text] : {std::pair{1234, "1200%"}, {180, "180%"}, {199, "190%"}, {45, "45%"}, {7, "7%"}})
    EXPECT_EQ(ValueLabel(percent), text);
}

}  // namespace
