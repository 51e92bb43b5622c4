#include "features/shop/store_fixture.h"

#include "api/gifts.h"
#include "api/layers.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/time_units.h"
#include "changes.h"
#include "crash_fixture.h"
#include "engine/random.h"
#include "features/gifts/first_pay_gift_system.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "features/gifts/panel_ids.h"
#include "features/gifts/speed_gift_system.h"
#include "features/lobby/panel_ids.h"
#include "features/tools/ui_theme_gift_tool.h"
#include "framework/ui_kit.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/PlatData/gifts.msg.h"
#include "shown.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/pop_ups.h"
#include "words_in.h"

namespace {

struct Gifts : Buyer {
  Gifts() { Player::newcomer.level = 20; }
  static constexpr std::int64_t kTimes = 5;  // at level 20, packs pay five times the coins of level 1
  // With this random seed, the game offers three hidden packs, of which the player picks one.
  static constexpr std::uint64_t kLucky = 3;
  void Comes(const std::string& panel) {
    game.Until(panel);
    game.Wait(1);
  }
  bool IsOffered(const std::string& button) {
    if (game.Sees("UILobbySliderBar")) {
      game.Tap("UILobbySliderBar/BtnClose");
      game.Gone("UILobbySliderBar");
    }
    if (game.Sees("SliderBar")) {
      game.Tap("SliderBar/BtnItem");
      Comes("UILobbySliderBar");
    }
    return game.Sees(button);
  }
  // Checks that only the picked pack is highlighted and for sale, and that no pack is cut off or covered.
  void ExpectForSale(const std::string& price) {
    const Rect page = LayerManager::FindPanel("UILimitGift")->node->WorldRect();
    float end = page.x, chosen = 0, largest = 0;
    for (const Node* const pack : game.Find("UILimitGift/nItem").Children()) {
      if (!pack->Active()) continue;
      const Rect place = pack->FindDeep("root")->WorldRect();
      const bool isChosen = Shown::Words(*pack, "lPrice") == price;
      EXPECT_EQ(Shown::Marks(*pack, {"nBeiGuang", "nSaoGuang"}), isChosen ? "nBeiGuang nSaoGuang " : "");
      EXPECT_EQ(pack->FindDeep("BtnBuy")->Get<Button>()->Usable(), isChosen);
      (isChosen ? chosen : largest) = std::max(isChosen ? chosen : largest, place.height);
      EXPECT_GE(place.x, end - 10);
      end = place.Right();
    }
    EXPECT_GT(chosen, 1.5F * largest);
    EXPECT_LE(end, page.Right() + 10);
  }
};

TEST_F(Gifts, AreNotOfferedOnTheFirstDay) {
  LogIn("vip 4 8000\n");
  game.Wait(5);
  for (const char* panel : {"UILimitGift", "UIFirstPayGift", "UINormalGift"}) EXPECT_FALSE(game.Sees(panel)) << panel;
  for (const char* button : {"LimitGift", "FirstPayGift", "SpeedGift", "NormalGift"})
    EXPECT_FALSE(game.Sees(button)) << button;
}

// The player picks one of three hidden packs, and can buy it until the offer expires.
TEST_F(Gifts, ARevealedPackCanBeBoughtLater) {
  LogIn("vip 4 8000\ngift reveal\n");
  Random::Seed(kLucky);
  System<IGiftSystem>()->OpenUILimitGift(0, PopScene::None);
  Comes("UILimitGift");
  game.Tap("BtnSelect3");
  game.Tap("BtnSelect1");  // ignored, as the player has already picked a box
  game.Until([&] { return game.Sees("UILimitGift/lTime"); });
  EXPECT_EQ(game.Text("UILimitGift/lTime").substr(0, 4), "03:5");
  EXPECT_EQ(WordsIn(game, "UILimitGift/nItem"),
            "2.5X, COINS, WAS 15,000,000K, 37,500,000K, $1.99, 3X, COINS, WAS 40,000,000K, 120,000,000K, $4.99, 4X, "
            "COINS, WAS 90,000,000K, 360,000,000K, $9.99, +1");
  ExpectForSale("$9.99");
  game.Tap("UILimitGift/BtnClose");
  game.Gone("UILimitGift");
  TapLobbyButton("LimitGift");
  Comes("UILimitGift");
  EXPECT_FALSE(game.Sees("BtnSelect1"));
  const auto offer = GiftModel::Instance().LimitGiftInfo;
  EXPECT_EQ(offer->choose, 2);
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(1303), "LimitGift", 200140);
  Collect();
  EXPECT_EQ(Coins(), kBefore + kTimes * 72'000'000);
  EXPECT_EQ(ServerValue(), Coins());
  EXPECT_FALSE(game.Sees("UILimitGift"));
  EXPECT_FALSE(IsOffered("LimitGift"));
}

TEST_F(Gifts, PersonalOffersAreNotShownToTheNextPlayer) {
  LogIn("vip 4 8000\ngift reveal\ncoupon 25\n");
  System<IGiftSystem>()->OpenUILimitGift(0, PopScene::None);
  Comes("UILimitGift");
  game.Tap("BtnSelect1");
  game.Until([&] { return game.Sees("UILimitGift/lTime"); });
  game.Tap("UILimitGift/BtnClose");
  game.Gone("UILimitGift");
  ASSERT_TRUE(IsOffered("LimitGift"));
  LogOut();
  SetGuest("654321");
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(3);
  EXPECT_FALSE(IsOffered("LimitGift"));
  constexpr int kCoupon = 34;
  EXPECT_FALSE(FindPopUp(kCoupon)->show(PopScene::Login));
}

// The offer's time starts when the player picks a box. Before that, the server sends -1 as the offer's end.
TEST_F(Gifts, APackWhoseTimeHasNotBegunStaysOffered) {
  LogIn("vip 4 8000\n");
  GiftModel::Instance().LimitGiftInfo = PlatEvent::Rsp_GetLimitedTimePack{.deadLine = -1};
  Model<IGiftModel>()->IsShowLimitGift(true);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("UIThemeTool/Arrow");
  game.Wait(1);
  EXPECT_TRUE(Model<IGiftModel>()->IsShowLimitGift());
}

TEST_F(Gifts, ARevealedPackIsNotOfferedAgainAfterALatePayment) {
  LogIn("vip 4 8000\ngift reveal\n");
  Random::Seed(kLucky);
  System<IGiftSystem>()->OpenUILimitGift(0, PopScene::None);
  Comes("UILimitGift");
  game.Tap("BtnSelect3");
  game.Until([&] { return game.Sees("UILimitGift/lTime"); });
  NextPayments("paid 5\n");
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(1303), "LimitGift", 200140);
  game.Tap("UILimitGift/BtnClose");
  game.Gone("UILimitGift");
  Collect();
  EXPECT_FALSE(IsOffered("LimitGift"));
}

TEST_F(Gifts, AnExpiredPackIsFollowedByANewChoice) {
  LogIn("vip 4 8000\n");
  GiftModel::Instance().LimitGiftInfo = PlatEvent::Rsp_GetLimitedTimePack{.deadLine = 1'000};
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbySliderBar);
  Comes("UILobbySliderBar");
  Model<IGiftModel>()->IsShowLimitGift(true);
  game.Wait(0.1);
  EXPECT_FALSE(Model<IGiftModel>()->IsShowLimitGift());
  EXPECT_TRUE(game.Sees("UILobbySliderBar/Rank"));
  System<IGiftSystem>()->OpenUILimitGift(0, PopScene::BackToLobby);
  Comes("UILimitGift");
  EXPECT_TRUE(game.Sees("BtnSelect1"));
}

TEST_F(Gifts, AfterALostReplyThePlayerPicksAgainAndTheFirstPickCounts) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\ngift reveal\n");
  Random::Seed(kLucky);
  System<IGiftSystem>()->OpenUILimitGift(0, PopScene::None);
  Comes("UILimitGift");
  plan = {.trouble = NetworkFault::Lost, .frame = 1};
  game.Tap("BtnSelect2");
  game.Wait(4);
  EXPECT_FALSE(game.Sees("UILimitGift/lTime"));
  EXPECT_FALSE(game.Sees("nEffectBao")) << "the effect would cover the close button";
  game.Wait(25);
  game.Tap("BtnSelect1");
  game.Until([&] { return game.Sees("UILimitGift/lTime"); });
  EXPECT_EQ(GiftModel::Instance().LimitGiftInfo->choose, 1);
  ExpectForSale("$4.99");
}

TEST_F(Gifts, ASpecialPackPaysOutDayByDay) {
  AllowOffers({12});
  LogIn("vip 4 8000\ngift special\n");
  Comes("UIFirstPayGift");
  EXPECT_FALSE(game.Sees("btn_collect"));
  const auto days = [this] {
    return WordsIn(game, "gift_0") + "; " + WordsIn(game, "gift_1") + "; " + WordsIn(game, "gift_2");
  };
  EXPECT_EQ(days(), "GET NOW, 15B; DAY 2 GET, 25B, 2H; DAY 3 GET, 50B, 50");
  Changes all(game, "UIFirstPayGift");
  game.Tap("UIFirstPayGift/tab_1");
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(),
            "bg_0: gone\n"
            "bg_1: there\n"
            "gift_0/goods/goods_0/Info: 15B -> 40B\n"
            "gift_1/goods/goods_0/Info: 25B -> 75B\n"
            "gift_2/goods/goods_0/Info: 50B -> 150B\n"
            "gift_2/goods/goods_1/Info: 50 -> 150\n"
            "price: 600% -> 700%\n"
            "now: $1.99 -> $4.99\n"
            "old: WAS $11.99 -> WAS $34.99\n");
  game.Tap("UIFirstPayGift/tab_2");
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(),
            "bg_1: gone\n"
            "bg_2: there\n"
            "gift_0/goods/goods_0/Info: 40B -> 100B\n"
            "gift_1/goods/goods_0/Info: 75B -> 200B\n"
            "gift_2/goods/goods_0/Info: 150B -> 400B\n"
            "gift_2/goods/goods_1/Info: 150 -> 400\n"
            "price: 700% -> 800%\n"
            "now: $4.99 -> $9.99\n"
            "old: WAS $34.99 -> WAS $79.99\n");
  for (const auto& [tab, price] : {std::pair("price_0", "$1.99"), {"price_1", "$4.99"}, {"price_2", "$9.99"}})
    EXPECT_EQ(game.Text(std::string("UIFirstPayGift/") + tab), price);
  game.Tap("UIFirstPayGift/tab_1");
  game.Wait(0.5);
  all.ReadNew();
  game.Tap("btn_buy");
  Collect();
  EXPECT_EQ(all.ReadNew(),
            "STAR: gone\n"
            "btn_buy: gone\n"
            "RedTips: there\n"
            "light: there\n"
            "btn_collect: there, COLLECT\n");
  const struct {
    std::int64_t coins;
    const char *collected, *nextMorning;
  } kDays[] = {{8'000'000,
                "RedTips: gone\n"
                "light: gone\n"
                "gift_0/goods/goods_0/Info: gone\n"
                "btn_collect: gone\n"
                "gift_0/state: GET NOW -> COLLECTED\n"
                "lock: there\n"
                "collectTip: there, Collect Your Rewards Tomorrow!\n",
                "collectTip: gone\n"
                "RedTips: there\n"
                "light: there\n"
                "gift_1/state: DAY 2 GET -> GET NOW\n"
                "btn_collect: there, COLLECT\n"},
               {15'000'000,
                "RedTips: gone\n"
                "light: gone\n"
                "gift_1/goods/goods_0/Info: gone\n"
                "gift_1/goods/goods_1/Info: gone\n"
                "btn_collect: gone\n"
                "gift_1/state: GET NOW -> COLLECTED\n"
                "gift_1/lock: there\n"
                "collectTip: there, Collect Your Rewards Tomorrow!\n",
                "collectTip: gone\n"
                "RedTips: there\n"
                "light: there\n"
                "gift_2/state: DAY 3 GET -> GET NOW\n"
                "btn_collect: there, COLLECT\n"},
               {30'000'000,
                "RedTips: gone\n"
                "light: gone\n"
                "goods_0/Info: gone\n"
                "goods_1/Info: gone\n"
                "btn_collect: gone\n"
                "gift_2/state: GET NOW -> COLLECTED\n"
                "gift_2/lock: there\n"
                "collectTip: there, All Rewards Collected\n",
                ""}};
  std::int64_t coins = kBefore;
  for (const auto& day : kDays) {
    game.Tap("UIFirstPayGift/btn_collect");
    Collect();
    game.Wait(1);
    EXPECT_EQ(Coins(), coins += kTimes * day.coins);
    EXPECT_EQ(all.ReadNew(), day.collected);
    TriggerEvents("gift due\n");  // lets the player collect the next day's reward now
    game.Wait(2);
    EXPECT_EQ(all.ReadNew(), day.nextMorning);
  }
  game.Tap("UIFirstPayGift/btn_close");
  game.Gone("UIFirstPayGift");
  EXPECT_TRUE(IsOffered("FirstPayGift")) << "two other packs are left";
  EXPECT_EQ(ServerValue(), coins);
}

// The store's list may arrive while the page is open.
TEST_F(Gifts, TheChosenSpecialPackStaysChosen) {
  AllowOffers({12});
  LogIn("gift special\n");
  Comes("UIFirstPayGift");
  game.Tap("UIFirstPayGift/tab_2");
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetStoreInfo();
  game.Wait(2);
  EXPECT_EQ(game.Text("UIFirstPayGift/now"), "$9.99");
}

// Each case below sets the state of the player's packs in `days`:
//   - 0: not bought
//   - 1 to 3: the next day to collect
//   - 4: all collected
TEST_F(Gifts, SpecialPacksOpenOnlyForARewardOrAnOffer) {
  LogIn("vip 4 8000\ngift special\n");
  auto& packs = dynamic_cast<FirstPayGiftSystem&>(*System<IFirstPayGiftSystem>());
  const auto state = Model<IPlatModel>()->Section<PlatEvent::UserFirstPayInfo>();
  const std::int64_t tomorrow = System<IServerClock>()->GetServerMillTime() + kDayMillis;
  const struct {
    std::vector<std::int32_t> days;
    std::vector<std::int64_t> from;
    // `waiting`: number of packs with a reward to collect; `opens`: the pack that the panel shows, -1: the panel stays
    // closed
    int waiting, opens;
  } cases[] = {{{2, 0, 0}, {tomorrow, 0, 0}, 0, -1}, {{2, 3, 0}, {tomorrow, 0, 0}, 1, 1},
               {{1, 4, 2}, {0, 0, 0}, 2, 0},         {{4, 4, 3}, {0, 0, 0}, 1, 2},
               {{4, 4, 4}, {0, 0, 0}, 0, -1},        {{0, 2, 0}, {0, tomorrow, 0}, 0, 0}};
  const auto comes = [&](PopScene at) {
    // Makes the game think that this is the day's first login.
    System<IStorageSystem>()->DeleteDataById(Define::S_UIThemeUser::LAST_LOGIN);
    if (!packs.ShowOffer(at)) return false;
    Comes("UIFirstPayGift");
    return true;
  };
  const auto close = [this] {
    game.Tap("UIFirstPayGift/btn_close");
    game.Gone("UIFirstPayGift");
  };
  for (int number = 0; const auto& [days, from, waiting, opens] : cases) {
    SCOPED_TRACE(number++);
    state->awardSt = days, state->canCollectTime = from;
    EXPECT_EQ(FirstPayGiftSystem::UnclaimedRewards(), waiting);
    const bool isForSale = days[0] == 0;
    if (!isForSale) EXPECT_FALSE(comes(PopScene::BackToLobby)) << "a pack has been bought";
    ASSERT_EQ(comes(PopScene::Login), opens >= 0);
    if (opens < 0) continue;
    for (int pack = 0; pack < 3; ++pack) EXPECT_EQ(game.Sees("bg_" + std::to_string(pack)), pack == opens) << pack;
    EXPECT_EQ(game.Sees("UIFirstPayGift/btn_collect"), waiting > 0);
    EXPECT_EQ(game.Sees("UIFirstPayGift/btn_buy"), isForSale);
    close();
  }
  for (const bool isShown : {true, true, false}) {
    ASSERT_EQ(comes(PopScene::BackToLobby), isShown) << "the offer opens at most twice";
    if (isShown) close();
  }
}

TEST_F(Gifts, ARewardCollectedAsThePanelClosesIsShown) {
  AllowOffers({12});
  LogIn("vip 4 8000\ngift special\n");
  Comes("UIFirstPayGift");
  game.Tap("btn_buy");
  Collect();
  ReqCollectFirstPay(0, 0);
  game.Tap("UIFirstPayGift/btn_close");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kTimes * 3'000'000);
  EXPECT_EQ(System<IFirstPayGiftSystem>()->GetFirstPayGiftState(), 1002) << "nothing more today";
}

TEST_F(Gifts, AfterALatePaymentTheButtonLeadsToTheSpecialPacksFirstDay) {
  AllowOffers({12});
  LogIn("vip 4 8000\ngift special\n");
  Comes("UIFirstPayGift");
  NextPayments("paid 4\n");
  game.Tap("btn_buy");
  game.Tap("UIFirstPayGift/btn_close");
  game.Gone("UIFirstPayGift");
  Collect();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIFirstPayGift"));
  TapLobbyButton("FirstPayGift");
  Comes("UIFirstPayGift");
  game.Tap("UIFirstPayGift/btn_collect");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kTimes * 3'000'000);
}

// The connection breaks after the payment, so the game's request for the packs gets no reply.
TEST_F(Gifts, ASpecialPackIsNotSoldAgainAfterADisconnect) {
  AllowOffers({12});
  InjectNetworkFaults();
  LogIn("vip 4 8000\ngift special\n");
  Comes("UIFirstPayGift");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  game.Tap("btn_buy");
  game.Until("UIAward", 60);
  Collect();
  EXPECT_FALSE(game.Sees("UIFirstPayGift/btn_buy"));
  EXPECT_TRUE(game.Sees("UIFirstPayGift/btn_collect"));
}

TEST_F(Gifts, TheStepsOfABoostComeWithTheLevels) {
  LogIn("vip 4 8000\ngift boost\n");
  TapLobbyButton("SpeedGift");
  Comes("UISpeedGift");
  EXPECT_EQ(WordsIn(game, "gift_0"), "GET NOW, 50B, 30Mins, $4.99, +1, 400% VALUE");
  EXPECT_EQ(WordsIn(game, "gift_1"), "BOOST 3 LEVELS, 25B, 1H, Free");
  EXPECT_EQ(WordsIn(game, "gift_2"), "BOOST 8 LEVELS, 85B, 2H, Free");
  Changes all(game, "UISpeedGift");
  game.Tap("gift_0/btn_buy");
  Collect();
  EXPECT_EQ(all.ReadNew(),
            "gift_0/goods/goods_0/Info: gone\n"
            "gift_0/goods/goods_1/Info: gone\n"
            "btn_buy: gone\n"
            "gift_0/title: GET NOW -> COLLECTED\n"
            "lingqu: there\n"
            "gift_1/title: BOOST 3 LEVELS -> LV.23\n"
            "gift_2/title: BOOST 8 LEVELS -> LV.28\n");
  EXPECT_EQ(Coins(), kBefore + kTimes * 10'000'000);
  game.Tap("UISpeedGift/btn_info");
  game.Until("GoodsInfoPopNormal");
  EXPECT_FALSE(game.Sees("GoodsInfoPopNormal/buy")) << "the pack is already bought";
  game.Wait(1);
  game.Tap("GoodsInfoPopNormal/btn_close");
  TriggerEvents("levels 8\n");
  game.Wait(2);
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
  game.Until("gift_2/Effect");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("gift_2/btn_collect"), "Free") << "the lock's animation comes first";
  game.Until([&] { return game.Text("gift_2/btn_collect") == "Collect"; });
  EXPECT_EQ(all.ReadNew(),
            "gift_1/lock: gone\n"
            "gift_2/lock: gone\n"
            "gift_1/Effect: there\n"
            "gift_1/btn_collect: off -> usable\n"
            "gift_1/btn_collect/Text: Free -> Collect\n"
            "gift_2/Effect: there\n"
            "gift_2/btn_collect: off -> usable\n"
            "gift_2/btn_collect/Text: Free -> Collect\n");
  game.Tap("gift_1/btn_collect");
  Collect();
  EXPECT_EQ(all.ReadNew(),
            "gift_1/Effect: gone\n"
            "gift_1/goods/goods_0/Info: gone\n"
            "gift_1/goods/goods_1/Info: gone\n"
            "gift_1/btn_collect: gone\n"
            "gift_1/title: LV.23 -> COLLECTED\n"
            "gift_1/lingqu: there\n");
  game.Tap("gift_2/btn_collect");
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("gift_0/btn_buy")) << "no price comes back as the page closes";
  Collect();
  game.Gone("UISpeedGift");
  EXPECT_FALSE(IsOffered("SpeedGift")) << "all steps are collected";
  EXPECT_EQ(Coins(), ServerValue());
}

TEST_F(Gifts, ABoostIsOfferedOnceALevelOnEachDevice) {
  Player::newcomer.level = 45;
  const auto isOffered = [] {
    return dynamic_cast<SpeedGiftSystem&>(*System<ISpeedGiftSystem>()).ShowOffer(PopScene::SpinFinish);
  };
  const auto changePlayer = [this](const char* userID) {
    LogOut();
    SetGuest(userID);
    TriggerEvents("signed 2 1 0\ngift boost\n");
    game.Tap("BtnLater");
    game.Until("GameEntry_1000");
    game.Wait(3);
  };
  LogIn("vip 4 8000\ngift boost\n");
  System<IStorageSystem>()->SetDataById("UISpeedGiftLvUp_45", 1);  // older versions saved this for each player
  EXPECT_FALSE(isOffered());
  changePlayer("654321");
  EXPECT_TRUE(isOffered());
  changePlayer("654322");
  EXPECT_FALSE(isOffered()) << "another player has seen it";
}

// The payment arrives after the player has closed the offer. The offer's banner in the lobby must disappear then.
TEST_F(Gifts, TheFirstPackIsNotOfferedAgainAfterALatePayment) {
  Player::newcomer.paid = 0;
  LogIn("gift group 1\n");
  const auto banner = [] { return UIKit::Root().node->FindDeep("UILobbySubNotice4001"); };
  game.Until([&] { return banner() != nullptr; });
  banner()->FindDeep("BtnEntry")->Get<Button>()->FireClick();
  Comes("UIFirstGift2");
  NextPayments("paid 4\n");
  game.Tap("UIFirstGift2/Buy");
  game.Tap("UIFirstGift2/CloseBtn");
  game.Gone("UIFirstGift2");
  Collect();
  game.Wait(3);
  EXPECT_FALSE(banner());
}

TEST_F(Gifts, AnyPurchaseEndsTheOfferOfTheFirstPack) {
  Player::newcomer.paid = 0;
  LogIn("gift group 1\n");
  const auto banner = [] { return UIKit::Root().node->FindDeep("UILobbySubNotice4001"); };
  game.Until([&] { return banner() != nullptr; });
  OpenStore();
  NextPayments("paid 4\n");
  game.Tap("ShopItem/buy");
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  banner()->FindDeep("BtnEntry")->Get<Button>()->FireClick();
  Comes("UIFirstGift2");
  Collect();
  game.Gone("UIFirstGift2");
  game.Wait(1);
  EXPECT_FALSE(banner());
}

TEST_F(Gifts, AreBesideTheReelsAsLongAsTheyAreOffered) {
  LogIn("vip 4 8000\ngift boost\ngift regular\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable", 60);
  game.Wait(2);
  OpenTools(game);
  game.Until("ToolNormalGift");
  EXPECT_EQ(Shown::Picture(game.Find("ToolNormalGift"), "Icon"), "💰");
  game.Tap("ToolNormalGift");
  Comes("UINormalGift");
  EXPECT_EQ(WordsIn(game, "UINormalGift"), "COIN SALE, 3X, THE COINS, 120B, A chest for our loyal players, $4.99, +1");
  game.Tap("UINormalGift/BtnClose");
  game.Gone("UINormalGift");
  OpenTools(game);
  game.Tap("ToolSpeedGift");
  Comes("UISpeedGift");
  game.Tap("gift_0/btn_buy");
  Collect();
  game.Tap("UISpeedGift/btn_close");
  game.Gone("UISpeedGift");
  GiftModel::Instance().LimitGiftInfo =
      PlatEvent::Rsp_GetLimitedTimePack{.deadLine = System<IServerClock>()->GetServerTime() + kHourSeconds};
  Model<IGiftModel>()->IsShowLimitGift(true);
  OpenTools(game);
  game.Until([&] { return !game.Sees("ToolNormalGift"); });
  EXPECT_FALSE(game.Sees("ToolLimitGift")) << "new offers get their buttons in the next machine";

  const auto column = UIKit::OpenPanel<UIThemeGiftTool>(UILevel::PopUI);
  game.Wait(1);
  game.Tap("UIThemeGiftTool/Arrow");
  game.Wait(1);
  const auto heightOf = [&](const char* tool) { return column->node->FindDeep(tool)->WorldRect().y; };
  EXPECT_GT(heightOf("ToolLimitGift"), heightOf("ToolSpeedGift"));
  EXPECT_FALSE(column->node->FindDeep("ToolEmail"));
}

TEST_F(Gifts, TooFewCoinsForTheBetBringRescuePacks) {
  // The VIP tier and the coupon together raise the coins of the rescue packs by 50%.
  LogIn("vip 4 8000\ngift rescue\ncoupon 25\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable", 60);
  game.Wait(2);
  Model<IUserModel>()->Gold(20'000);  // enough for the lowest bet only
  game.Tap("ButtonSpin");
  Comes("UIBrokeGift");
  EXPECT_EQ(WordsIn(game, "UIBrokeGift"),
            "NEED COINS?, Only now: more coins than in the shop, "
            "3X, VALUE, 15,000,000K, 45,000,000K, What is in it?, $1.99, 25%, "
            "3X, VALUE, 37,500,000K, 112,500,000K, What is in it?, $4.99, 25%, "
            "3X, VALUE, 75,000,000K, 225,000,000K, What is in it?, $9.99, 25%, "
            "25%, more coins, 1 AVAILABLE, 1, ALL THREE FOR, $13.99, +1");
  game.Tap("Pack1/BtnZF");
  Collect();
  EXPECT_EQ(ServerValue(), kBefore + kTimes * 22'500'000);
  EXPECT_FALSE(game.Sees("UIBrokeGift"));
  EXPECT_EQ(Model<IPlatModel>()->Section<PlatEvent::UserBrokenPackInfo>()->brokenGear, 2)
      << "the next packs are larger";
  const std::int64_t before = ServerValue();
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBrokeGift);
  Comes("UIBrokeGift");
  EXPECT_EQ(game.Text("Pack0/lOri"), "15,000,000K");
  EXPECT_EQ(game.Text("Pack0/lRate"), "3.8X") << "x2.5, and 50% more";
  game.Tap("BtnAll");
  Collect();
  EXPECT_EQ(ServerValue() - before, kTimes * (11'250'000 + 28'125'000 + 56'250'000)) << "all three packs";
}

TEST_F(Gifts, RescuePacksShowNoCouponThatHasExpired) {
  LogIn("gift rescue\ncoupon 25\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBrokeGift);
  Comes("UIBrokeGift");
  EXPECT_EQ(game.Text("Pack0/lNum"), "37,500,000K");
  EndCoupon();
  game.Until([&] { return game.Text("Pack0/lNum") != "37,500,000K"; }, 10);
  EXPECT_EQ(game.Text("Pack0/lNum"), "30,000,000K");
}

// The test opens the panel itself, because the panel's button needs a download that never happens here.
TEST_F(Gifts, AMonthCardPaysOnceADay) {
  using namespace Define::C_Layer;
  LogIn("vip 4 8000\nmonth card 30\n");
  game.Until([] { return Model<IGiftModel>()->HasMonthCard(); });
  EXPECT_FALSE(System<IGiftSystem>()->OpenUIMonthCard(0, PopScene::None));
  const auto panel = UIKit::OpenPanel({.Level = UILevel::System, .PanelType = FindPanelClass(LayerID::UIMonthCard)});
  panel->zIndex = GetLayerCfg(LayerID::UIMonthCard)->zIndex;
  LayerManager::SortChild(UILevel::System);
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "nCard0"),
            "PREMIUM CARD, 10x, At once, 150B, SPEED, Each day, 25B, In 30 days, 900B, COLLECT");
  EXPECT_EQ(WordsIn(game, "nCard1"), "SUPREME CARD, 12x, At once, 600B, SPEED, Each day, 60B, In 30 days, 2.4T");
  game.Tap("nCard0/BtnCollect");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kTimes * 5'000'000);
  game.Wait(1);
  EXPECT_FALSE(game.Find("nCard0/BtnCollect").Get<Button>()->Interactable());
  ReqColMonthCard(0);
  game.Wait(1);
  EXPECT_EQ(ServerValue(), kBefore + kTimes * 5'000'000);
  EXPECT_THAT(game.Text("nCard0/lEndTime"), testing::StartsWith("Ends In: 29 days"));
  EXPECT_TRUE(game.Sees("nCard0/lCollectTime"));
  EXPECT_FALSE(game.Sees("nCard1/lCollectTime"));
  game.Tap("nCard1/BtnInfo");
  game.Until("UIMonthCardInfo");
  EXPECT_THAT(game.Text("UIMonthCardInfo/lTip"), testing::HasSubstr("Supreme"));
  game.Tap("UIMonthCardInfo/btn_close");
  game.Gone("UIMonthCardInfo");
  game.Wait(1);

  // The second kind of card also pays a reward on the day on which it is bought.
  constexpr int kSupreme = 802;
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kSupreme), "MonthCard", 0);
  Collect();
  game.Until("nCard1/BtnCollect");
  game.Wait(1);
  Changes cards(game, "UIMonthCard");
  game.Tap("nCard1/BtnCollect");
  Collect();
  game.Wait(1);
  EXPECT_EQ(cards.ReadNew(), "nCard1/BtnCollect: usable -> off\nnCard1/lCollectTime: there, \n");
  EXPECT_EQ(Coins(), kBefore + kTimes * (5'000'000 + 120'000'000 + 12'000'000));
}

// --- The program is killed, and started again ---

struct KilledGifts : CrashFixture, Gifts {};

TEST_F(KilledGifts, NoOtherPackIsRevealedAfterAPurchase) {
  if (isFirst) {
    LogIn("vip 4 8000\ngift reveal\n");
    System<IGiftSystem>()->OpenUILimitGift(0, PopScene::Login);
    Comes("UILimitGift");
    game.Tap("BtnSelect1");
    game.Until("UILimitGift/lTime");
    game.Wait(1);
    const std::int64_t before = ServerValue("paid");
    game.Tap("UILimitGift/BtnBuy");
    game.Until([&] { return ServerValue("paid") > before; });
    Die();
  }
  ASSERT_TRUE(wasKilled);
  game.Tap("BtnLater");
  game.Until([&] {
    EXPECT_FALSE(Model<IGiftModel>()->IsShowLimitGift());
    return game.Sees("UIAward") || HasFailure();
  });
  Collect();
  EXPECT_FALSE(dynamic_cast<GiftSystem&>(*System<IGiftSystem>()).CheckShowLimitGift(PopScene::Login))
      << "the offer pauses after a purchase";
}

TEST_F(KilledGifts, RescuePacksThatWereNotClosedStayTheSame) {
  if (isFirst) {
    LogIn("vip 4 8000\ngift rescue\n");
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBrokeGift);
    Comes("UIBrokeGift");
    Die();
  }
  ASSERT_TRUE(wasKilled);
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(1);
  EXPECT_EQ(Model<IPlatModel>()->Section<PlatEvent::UserBrokenPackInfo>()->brokenGear, 1);
}

}  // namespace
