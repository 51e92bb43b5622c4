// What is paid for is charged once, and always seen.

#include <nlohmann/json.hpp>

#include "api/panels/features.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "engine/time.h"
#include "features/challenge/panel_ids.h"
#include "features/missions/panel_ids.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "store_fixture.h"

#include "api/activities.h"
#include "api/answers.h"
#include "api/notify.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/shop.h"
#include "api/till.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "troubled_link.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "words_in.h"

namespace {

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

struct Purchases : Buyer {
  static std::int64_t Cents() {
    Database base(Folders::Persistent() + "/players.db");
    return std::get<std::int64_t>(base.Run("SELECT paid FROM players").front().front());
  }
  static void Press(const IShopSystem::Product& product) { System<ITill>()->BuyShopItem(product, "Store", 200010); }
  void OpenPigs() {
    OpenStore();
    game.Tap("Label1");
    game.Wait(1);
  }
  void EnterAMachine() {
    game.Tap("GameEntry_1000/BtnEntry");
    game.Gone("UILoadingTable");
    game.Until("ButtonSpin");
    game.Wait(2);
  }
  // He has bought the dearest pack, and they make 4.7 times as many coins of it.
  void DrawCapsules() {
    LogIn("vip 4 8000\ncapsule 12 15 20\n");
    OpenStore();
    game.Tap("ShopItem/buy");
    for (const char* const caption : {"$99.99", "DRAW"}) {
      game.Until([&] { return game.Sees("UIShopGashapon/btn_buy") && game.Text("UIShopGashapon/btn_buy") == caption; });
      game.Wait(1);
      game.Tap("UIShopGashapon/btn_buy");
    }
  }
  void Spin(const std::string& result) {
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", result);
    game.Tap("ButtonSpin");
    game.Wait(1);
  }
};

TEST_F(Purchases, WhoPressesAPriceAgainPaysOnce) {
  Player::newcomer.level = 60;
  LogIn("vip 4 8000\nactivity 1\ngift special\n");
  // One of each scene, but for those where he is offered nothing today.
  constexpr ItemSceneID kNotForHim[] = {ItemSceneID::FGift, ItemSceneID::InfiShop,      ItemSceneID::TreasureGift,
                                        ItemSceneID::Gacha, ItemSceneID::HalloweenPass, ItemSceneID::HalloweenMarble};
  std::map<int, IShopSystem::Product> places;
  for (const auto& product : System<IShopSystem>()->GetShopArr([](const ProductInfo&) { return true; }))
    if (std::ranges::count(kNotForHim, ItemSceneID(*product->scene)) == 0) places.emplace(*product->scene, product);
  ASSERT_GT(places.size(), 10U);
  for (const auto& [scene, product] : places) {
    SCOPED_TRACE("scene " + std::to_string(scene));
    const std::int64_t before = Cents();
    Press(product);
    game.Wait(0.8);
    Press(product);
    game.Wait(2.7);
    if (game.Sees("UIAward")) Press(product);
    game.Wait(1);
    EXPECT_EQ(Cents() - before, std::llround(product->price * 100));
    while (const Ref<UIPanel> award = LayerManager::FindPanel("UIAward")) {
      award->CloseSelf();
      game.Wait(2);
    }
    game.Gone("UITreasureState", 10);
    game.Wait(0.5);
    LayerManager::CloseAllPanel(UILevel::System);
    game.Wait(2);
  }
}

// The phone refuses the second order. What the first one brought is told late.
TEST_F(Purchases, WhoPressesAPriceAgainWhileThePhoneStillPaysIsChargedOnce) {
  TroubleTheLink();
  LogIn("vip 4 8000\n");
  NextPayments("paid 2\npaid 0\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  const std::int64_t before = Cents();
  plan = {.trouble = Trouble::Late, .frame = 1};
  for (const double wait : {1.6, 0.6, 0.0}) {
    Press(product);
    game.Wait(wait);
  }
  Collect();
  game.Wait(8);
  plan.reset();
  EXPECT_FALSE(game.Sees("UIAward")) << "twice";
  EXPECT_EQ(Cents() - before, std::llround(product->price * 100));
}

// He looks at another offer of it while the phone takes its time.
TEST_F(Purchases, APassThatIsPaidLateIsOfferedNoMore) {
  Player::newcomer.level = 20;
  LogIn("vip 4 8000\nholiday 1\n");
  const struct {
    int page;
    const char* price;
    int other;
    const char* offer;
  } passes[] = {{LayerID::UIPassBuyPlus, "normalBuy", LayerID::UIPassBuyLevel, "unlockButton"},
                {LayerID::UIHalloweenPassBuy, "BuyBtn_gold", LayerID::UIHalloweenPassBuy, "BuyBtn_gold"},
                {LayerID::UIChallengePassInfo_Merge, "BuyBtn", LayerID::UICollectPass_Merge, "BuyBtn"}};
  for (const auto& [page, price, other, offer] : passes) {
    NextPayments("paid 3\n");
    LayerManager::OpenPanel(page);
    game.Until(price);
    game.Wait(1);
    game.Tap(price);
    game.Wait(1);
    LayerManager::OpenPanel(other);
    game.Until(offer);
    Collect();
    EXPECT_FALSE(game.Sees(offer)) << price;
    EXPECT_EQ(game.Sees("BuyBtn_diamond"), other == LayerID::UIHalloweenPassBuy) << "he may want both";
    LayerManager::CloseAllPanel(UILevel::System);
    game.Wait(5);
    LayerManager::CloseAllPanel(UILevel::System);
  }
}

// The same pass has six prices. The line dies as he pays one of them, and nobody has told the game yet.
TEST_F(Purchases, WhatHeHasOrHasPaidForIsNotSoldAtAnotherPrice) {
  constexpr int kPass = 2201, kWithLevels = 2205;
  Player::newcomer.level = 20;
  TroubleTheLink();
  LogIn("vip 4 8000\n");
  const auto shop = System<IShopSystem>();
  const auto reads = [this](const char* words) {
    game.Until("UIToast", 2);
    EXPECT_THAT(game.Text("UIToast/lTip"), testing::HasSubstr(words));
    game.Gone("UIToast");
  };
  plan = {.trouble = Trouble::Dead, .frame = 1};
  Press(shop->GetShopInfo(kPass));
  game.Wait(2);
  const std::int64_t paid = Cents();
  Press(shop->GetShopInfo(kWithLevels));
  reads("already paid");
  game.Until("UIAward", 60);
  LayerManager::CloseAllPanel(UILevel::System);
  game.Wait(3);
  LayerManager::CloseAllPanel(UILevel::System);
  game.Wait(3);
  Press(shop->GetShopInfo(kWithLevels));
  reads("already have");
  game.Wait(1);
  EXPECT_EQ(Cents(), paid);
}

// It is shown to him on his other phone, and never on this one. The next season has a pass of its own.
TEST_F(Purchases, APassThatHeHasSeenElsewhereIsSoldAgainInTheNextSeason) {
  constexpr std::int64_t kSeason = 28 * std::int64_t(86'400'000);
  constexpr int kPass = 2201;
  Player::newcomer.level = 20;
  LogIn("vip 4 8000\n");
  NextPayments("paid 2\n");
  Press(System<IShopSystem>()->GetShopInfo(kPass));
  game.Wait(0.5);
  LogOut();
  game.Wait(4);
  Database(Folders::Persistent() + "/players.db").Run("DELETE FROM notes WHERE name = ?", {"purchases"});
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  game.Wait(61);  // until then it might still be told
  LogOut();
  Time::SetWallMillis(Time::WallMillis() + kSeason);
  LetHappen("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  game.Wait(3);
  const std::int64_t before = Cents();
  Press(System<IShopSystem>()->GetShopInfo(kPass));
  Collect();
  EXPECT_GT(Cents(), before);
}

// The money is there, and the game hears of it a frame later. He presses in each frame around that, from one on.
TEST_F(Purchases, WhoPressesAPriceAgainJustWhenThePhoneHasPaidIsChargedOnce) {
  constexpr int kPaid = 120, kAround = 9;  // frames
  LogIn("vip 7 0\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  for (int purchase = 0; purchase < Wanted("PURCHASES", 2 * kAround); ++purchase) {
    const int from = kPaid - kAround + purchase % (2 * kAround);
    const std::int64_t before = Cents();
    NextPayments("paid 2\n");
    Press(product);
    game.Wait(from / game.pace);
    for (int frame = from; frame < kPaid + kAround; ++frame) {
      Press(product);
      game.Wait(1 / game.pace);
    }
    Collect();
    game.Wait(1);
    ASSERT_EQ(Cents() - before, std::llround(product->price * 100)) << "from frame " << from;
  }
}

// By another server, which leaves the reward out.
TEST_F(Purchases, ThatAreToldByTheirGoodsAloneAreSeen) {
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Rsp_NotifyPayResult pack{.itemId = 339};
  pack.goods = {Pro_GoodsInfo{.type = 2, .num = 5'000'000}};
  FindAnswer(NOTIFY_PAY_RESULT)->handle(msg::Serialize(pack));
  game.Until("UIAward");
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("5,000,000"));
  Collect();
}

TEST_F(Purchases, OfBingoSpinsAreSeenOnceWhenAServerTellsThoseByThemselves) {
  constexpr int kOffer = 2701, kThing = 20, kSpins = 30013;
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Rsp_NotifyPayResult bought{.itemId = kOffer};
  bought.goods = {Pro_GoodsInfo{.id = kSpins, .type = kThing, .num = 8}};
  RewardInfo reward{.coin = 8'000'000};
  reward.rewardGoods = bought.goods;
  const Rsp_CollectActiveAward spins{.type = int(CLevel::NewLevelRush), .rewards = std::move(reward)};
  FindAnswer(NOTIFY_PAY_RESULT)->handle(msg::Serialize(bought));
  FindAnswer(COLLECT_ACTIVE_REWARD)->handle(msg::Serialize(spins));
  Collect();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The pack's coins are among its goods then.
TEST_F(Purchases, CapsulesMultiplyAlsoAPackThatIsToldByItsGoodsAlone) {
  constexpr int kPack = 344, kCapsules = 2006;
  const auto tell = [](int command, const auto& message) { FindAnswer(command)->handle(msg::Serialize(message)); };
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  tell(GACHA_CHANGE_EFFECT,
       Rsp_GachaChange{.userGachaInfo = UserGachaInfo{.gochaLastPay = kPack, .gachaLastCoin = 5'000'000}});
  Rsp_NotifyPayResult pack{.itemId = kPack}, capsules{.itemId = kCapsules, .gachaMul = {12, 15, 20}};
  pack.goods = {Pro_GoodsInfo{.type = 2, .num = 5'000'000}};
  tell(NOTIFY_PAY_RESULT, pack);
  game.Until("UIShopGashapon/btn_buy");
  Model<IShopModel>()->GachaID() = kCapsules;
  tell(NOTIFY_PAY_RESULT, capsules);
  game.Wait(1);
  game.Tap("UIShopGashapon/btn_buy");
  game.Until("UIAward");
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("5,000,000"));
}

TEST_F(Purchases, AreSeenOnTheLineThatLives) {
  TroubleTheLink();
  LogIn("vip 4 8000\n");
  plan = {.trouble = Trouble::Dead, .frame = 1};
  game.Wait(40);  // the game has noticed, and the gateway hasn't
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Until("UIAward", 5);
}

TEST_F(Purchases, ANewTierComesAfterTheCoinsOfThePig) {
  Player::newcomer.level = 10;
  LogIn("vip 0 0\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Until([&] { return game.Sees("UIAward") || game.Sees("UIVipLvUp"); });
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIAward"));
  EXPECT_FALSE(game.Sees("UIVipLvUp"));
  Collect();
  game.Until("UIVipLvUp");
}

// Both wait until the reels stand still.
TEST_F(Purchases, ANewTierComesAfterWhatIsPaidInATurn) {
  LogIn("vip 0 0\n");
  EnterAMachine();
  NextPayments("paid 1\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Wait(0.5);
  Spin("nothing\n");
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("UIVipLvUp"));
  Collect();
  game.Until("UIVipLvUp");
}

TEST_F(Purchases, ANewTierComesAfterWhatHeHasLeftUncollected) {
  LogIn("vip 0 0\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIAward");
  game.Wait(1);
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until([&] { return game.Sees("UIAward") || game.Sees("UIVipLvUp"); });
  EXPECT_TRUE(game.Sees("UIAward"));
  Collect();
  game.Until("UIVipLvUp");
}

TEST_F(Purchases, APigThatBreaksIsNotForSale) {
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("SmallPig/BuyBtn");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("SmallPig/BuyBtn"));
  game.Tap("BigPig/BuyBtn");
  Collect();
  EXPECT_EQ(Cents(), 199 + 299);
  game.Until("SmallPig/BuyBtn");
}

// By another server, which doesn't wait until he is in the lobby.
TEST_F(Purchases, ThatAreToldAsHeLogsInAreSeenInTheLobby) {
  game.isJudged = false;
  const auto tell = [] {
    const Rsp_NotifyPayResult pack{.itemId = 339, .rewardInfo = RewardInfo{.coin = 5'000'000}};
    GameApp::Interface().SendEvent(RspNotifyPayResultEvent{msg::Clone(pack)});
  };
  game.Until("BtnLogin");
  tell();
  LogIn("vip 4 8000\n");
  Collect();
  LogOut();
  tell();
  game.Tap("BtnLater");
  Collect();
}

// The phone is done while his finger is on the machine's tile.
TEST_F(Purchases, WhatIsPaidOnHisWayToAMachineIsSeenThere) {
  LogIn("vip 4 8000\n");
  NextPayments("paid 0\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  EnterAMachine();
  Collect();
}

TEST_F(Purchases, WhatIsBoughtInATurnIsSeenAtOnce) {
  LogIn("vip 4 8000\n");
  EnterAMachine();
  Spin("free game\n");
  OpenStore();
  game.Tap("ShopItem/buy");
  game.Until("UIAward", 2);
  Collect();
  game.Wait(3);
  EXPECT_EQ(game.Text("UILobbyShop/GoldValue"), ::Coins::TransGoldValue(Model<IUserModel>()->ShownGold(), 12));
  EXPECT_GT(Model<IUserModel>()->ShownGold(), 300'000'000);
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(30);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// While a pig still breaks, and while reels that nothing covers still turn.
TEST_F(Purchases, WhatHeHasNotSeenComesWithHisNextLogin) {
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Wait(1.5);
  LogOut();
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward"));
  game.Tap("BtnLater");
  Collect();
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward")) << "twice";

  EnterAMachine();
  Spin("free game\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Wait(1.5);
  EXPECT_FALSE(game.Sees("UIAward"));
  LogOut();
  game.Wait(3);
  game.Tap("BtnLater");
  Collect();
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward")) << "twice";
}

// As it opens, and as it lies open.
TEST_F(Purchases, WhatHeLeavesBeforeHeCollectsItComesWithHisNextLogin) {
  LogIn("vip 4 8000\n");
  for (const double looks : {0, 2}) {
    Press(System<IShopSystem>()->GetShopInfo(339));
    game.Until([] { return bool(LayerManager::FindPanel("UIAward")); });
    game.Wait(looks);
    LogOut();
    game.Wait(1);
    game.Tap("BtnLater");
    Collect();
    game.Wait(8);
    EXPECT_FALSE(game.Sees("UIAward")) << "twice";
  }
}

// Of two that wait for him he collects the first one, and leaves at its stamps.
TEST_F(Purchases, WhatWaitsBehindStampsComesWithHisNextLogin) {
  Player::newcomer.level = 20;
  LogIn("vip 4 8000\n");
  NextPayments("paid 0\npaid 0\n");
  const auto comeBack = [this] {
    LogOut();
    game.Wait(1);
    game.Tap("BtnLater");
    game.Until("BtnBuy");
  };
  for (int pack = 0; pack < 2; ++pack) {
    Press(System<IShopSystem>()->GetShopInfo(344));
    game.Wait(1);
    comeBack();
  }
  CollectAward();
  game.Until("UIStampCollectAward");
  game.Wait(1);
  comeBack();
  CollectAward();
}

// He has left the machine at the first one, and it is offered to him again as he pays for the second.
TEST_F(Purchases, APackThatIsPaidLateBringsCapsulesOfItsOwn) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  const auto isOffered = [this](const std::string& price) {
    return game.Sees("UIShopGashapon/btn_buy") && game.Text("UIShopGashapon/btn_buy") == price;
  };
  NextPayments("paid 0\npaid 12\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until([&] { return isOffered("$99.99"); });
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until([&] { return isOffered("$99.99"); });
  Press(System<IShopSystem>()->GetShopInfo(339));
  Collect();
  EXPECT_TRUE(isOffered("$99.99"));
  game.Until([&] { return isOffered("$1.99"); });
}

// The phone is done with it while he still looks at what an earlier one has won.
TEST_F(Purchases, APackThatIsPaidBehindAnEarlierOneBringsItsCapsules) {
  LogIn("vip 4 8000\ngift capsules\n");
  Press(System<IShopSystem>()->GetShopInfo(341));
  game.Until("UIShopGashapon");
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  NextPayments("paid 6\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Until("UIAward");
  game.Wait(3);
  Collect();
  game.Until([&] { return game.Sees("UIShopGashapon/btn_buy") && game.Text("UIShopGashapon/btn_buy") == "$1.99"; });
}

// His stamps are still shown then.
TEST_F(Purchases, CapsulesThatHeHasCollectedComeNoSecondTime) {
  Player::newcomer.level = 20;
  DrawCapsules();
  Collect();
  LogOut();
  game.Tap("BtnLater");
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// It opened while they were drawn, and they multiply none of its coins. He leaves as he has collected it.
TEST_F(Purchases, CapsulesBehindAnotherAwardComeWithHisNextLogin) {
  DrawCapsules();
  game.Until("UIGashaponEnd");
  System<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  game.Gone("UIGashaponEnd");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIAward/value"), "1,000,000");
  game.Tap("UIAward/BtnCollect");
  game.Wait(0.3);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 30);
}
TEST_F(Purchases, CapsulesMultiplyTheirPackAlsoBehindAnotherAward) {
  DrawCapsules();
  game.Until("UIGashaponEnd");
  System<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  game.Gone("UIGashaponEnd");
  Collect();
  game.Until("UIAward");
  game.Wait(4);
  EXPECT_EQ(game.Text("UIAward/value"), "1,692,000,000,000");  // 360 billion, 4.7 times
}

// Another award has opened over the machine, which closes. He collects that one, and leaves.
TEST_F(Purchases, APackBehindAnotherAwardComesWithHisNextLogin) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIShopGashapon");
  game.Wait(1);
  System<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  CloseAllPages();
  game.Wait(1);
  game.Tap("UIAward/BtnCollect");
  game.Until([&] { return game.Sees("UIAward") && game.Text("UIAward/value") != "1,000,000"; });
  game.Wait(1);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 30);
}

// The challenge ends, and takes all pages along.
TEST_F(Purchases, CapsulesWhoseMachineIsClosedAreSeen) {
  DrawCapsules();
  game.Wait(2);
  CloseAllPages();
  Collect();
}

// What he buys there is for the pack that it multiplies.
TEST_F(Purchases, NoOtherPackIsForSaleAtTheCapsuleMachine) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIShopGashapon");
  const std::int64_t before = Cents();
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Wait(2);
  EXPECT_EQ(Cents(), before);
}

// What the bingo card holds back until it is closed tells of them, too.
TEST_F(Purchases, CapsulesOfAPackAreNotOfferedWithTheNextOne) {
  Player::newcomer.level = 20;
  Player::newcomer.clientSt |= 7 << 8;  // its guides
  LogIn("vip 4 8000\ngift capsules\nbingo card 0\n");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("normalEmail/BtnPlay");
  game.Until("UIRazovo");
  game.Wait(6);
  Press(System<IShopSystem>()->GetShopInfo(342));
  Collect();
  LayerManager::CloseAllPanel(UILevel::System);
  game.Wait(2);
  Press(System<IShopSystem>()->GetShopInfo(356));  // diamonds
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("UIShopGashapon"));
}

// His login offers them, and tells their pack again while he pays.
TEST_F(Purchases, CapsulesWaitUntilHeHasSeenTheirPack) {
  LogIn("vip 4 8000\ngift capsules\n");
  Press(System<IShopSystem>()->GetShopInfo(341));
  game.Until("UIShopGashapon");
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until("UIShopGashapon/btn_buy");
  game.Wait(1);
  NextPayments("paid 5\n");
  game.Tap("UIShopGashapon/btn_buy");
  Collect();
}

// Their receipts have the same number.
TEST_F(Purchases, WhoComesWhileAPigStillBreaksIsNotShownWhatItBroughtToAnother) {
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Gone("BigPig/BuyBtn");
  LogOut();
  SetGuest("777");
  LetHappen("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Wait(8);
  EXPECT_FALSE(game.Sees("UIAward"));
  OpenStore();
  game.Tap("ShopItem/buy");
  Collect();
}

// The line dies while the pig breaks, and the gateway doesn't hear that he has seen what was in it.
TEST_F(Purchases, WhatHeHasSeenOnADeadLineComesNoSecondTime) {
  Player::newcomer.level = 10;
  TroubleTheLink();
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Gone("BigPig/BuyBtn");
  plan = {.trouble = Trouble::Dead, .frame = 1};
  LetHappen("mail 0\n");
  Collect();
  game.Wait(60);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// A key of the treasure week, a VIP tier and points for the lounge.
TEST_F(Purchases, WhatElseTheyBringIsSeenAlsoAfterADeadLine) {
  Player::newcomer.level = 10;
  TroubleTheLink();
  LogIn("vip 0 0\ntreasure day 2\n");
  plan = {.trouble = Trouble::Dead, .frame = 1};
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIAward", 60);
  game.Expect("Lounge/FillText", "500");
  CollectAward();
  game.Until("UITreasureFirstGet");
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Until("UIVipLvUp");
  EXPECT_NE(Shown::Picture(game.Find("Vip"), "spIcon"), "0") << "his tier";
  CloseVipNews();
}

// The phone still asks about the second pack when the gateway tells the first one again, which he has seen.
TEST_F(Purchases, WhatHeBuysAgainOnADeadLineIsSeenAsWell) {
  TroubleTheLink();
  LogIn("vip 4 8000\nactivity 3\n");
  NextPayments("paid 0\npaid 40\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  Press(product);
  game.Until("UIAward");
  plan = {.trouble = Trouble::Dead, .frame = 1};
  LetHappen("mail 0\n");
  Collect();
  Press(product);
  const auto isPaid = [before = Cents(), product] { return Cents() - before == std::llround(product->price * 100); };
  game.Until([&] { return game.Sees("UIAward") || isPaid(); }, 60);
  EXPECT_TRUE(isPaid()) << "the first one came once more";
  Collect();
}

// For a minute each new line dies, too. The gateway tells him of it some seconds after he is back.
TEST_F(Purchases, WhatHeHasPaidForIsNotSoldAgainWhenALongOutageEnds) {
  constexpr int kOutage = 62;  // seconds
  TroubleTheLink();
  LogIn("vip 4 8000\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  const std::int64_t before = Cents();
  plan = {.trouble = Trouble::Dead, .frame = 1};
  Press(product);
  for (int second = 0; second < kOutage; ++second) {
    game.Wait(1);
    plan = {.trouble = Trouble::Dead, .frame = 1};
  }
  plan.reset();
  game.Until(
      [&] {
        Press(product);
        return game.Sees("UIAward");
      },
      30);
  EXPECT_EQ(Cents() - before, std::llround(product->price * 100));
}

// Two equal packs that he has paid for in an older version, which gave no receipts.
TEST_F(Purchases, ThatWaitWithoutAReceiptAreToldOnceEach) {
  LogIn("vip 4 8000\n");
  LogOut();
  const std::string bytes =
      msg::Serialize(Rsp_NotifyPayResult{.itemId = 339, .rewardInfo = RewardInfo{.coin = 5'000'000}});
  const auto pack = nlohmann::json::binary({bytes.begin(), bytes.end()});
  std::string waiting;
  nlohmann::json::to_cbor(nlohmann::json::array({pack, pack}), waiting);
  Database base(Folders::Persistent() + "/players.db");
  base.Run("REPLACE INTO notes (userID, name, bytes) SELECT userID, ?, ? FROM players", {"purchases", waiting});
  int told = 0;
  for (int login = 0; login < 2; ++login) {
    game.Tap("BtnLater");
    game.Until("BtnBuy");
    for (int second = 0; second < 12; ++second) {
      game.Wait(1);
      if (!game.Sees("UIAward")) continue;
      Collect();
      ++told;
    }
    EXPECT_EQ(told, 2) << login;
    LogOut();
  }
}

// From a server that gives no receipts, and may write something else there: as he comes back, and one after the other.
TEST_F(Purchases, ThatAreEqualAreToldOnceEach) {
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  for (const char* const info : {"", "success", "receipt 5"}) {
    SCOPED_TRACE(info);
    const msg::Sub<Rsp_NotifyPayResult> pack =
        Rsp_NotifyPayResult{.info = info, .itemId = 339, .rewardInfo = RewardInfo{.coin = 5'000'000}};
    const auto tell = [&pack] { GameApp::Interface().SendEvent(RspNotifyPayResultEvent{msg::Clone(*pack)}); };
    tell(), tell();
    for (int i = 0; i < 2; ++i) Collect();
    game.Wait(2);
    tell();
    Collect();
  }
}

// The phone has taken the money, and the server never says so.
TEST_F(Purchases, ThatAreNeverToldKeepHimFromNoOthers) {
  LogIn("vip 4 8000\n");
  int orders = 0;
  NativeLayer::SetPay([&orders](const NativeCall& order) {
    ++orders;
    NativeLayer::Answer(order.receiver, "pay", 1, order.text);
  });
  const auto shop = System<IShopSystem>();
  constexpr int kCapsules = 2001;  // which would be on their way until he comes anew
  for (const int item : {kCapsules, 339}) {
    Press(shop->GetShopInfo(item));
    game.Wait(65);
  }
  EXPECT_EQ(orders, 2);
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  Press(shop->GetShopInfo(kCapsules));
  game.Wait(1);
  EXPECT_EQ(orders, 3);
}

// One that no list knows.
TEST_F(Purchases, OfAFeaturesOwnPlaceAreShownByIt) {
  constexpr ItemSceneID kPlace{99};
  constexpr int kItem = 9901;
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Model<IPlatConfig>()->Section<StoreInfo>()->productInfos.push_back(
      ProductInfo{.itemID = kItem, .scene = int(kPlace)});
  bool isShown = false;
  System<ITill>()->ShowPurchasesOf(kPlace, [&isShown](const auto&) { isShown = true; });
  GameApp::Interface().SendEvent(RspNotifyPayResultEvent{Rsp_NotifyPayResult{.itemId = kItem}});
  game.Wait(1);
  EXPECT_TRUE(isShown);
}

TEST_F(Purchases, ThatEndAfterALogoutLeaveTheLoginFree) {
  LogIn("vip 4 8000\n");
  NextPayments("paid 2\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Wait(0.5);
  LogOut();
  game.Wait(4);
  EXPECT_TRUE(CanBePressed(game.Find("BtnLater")));
}

}  // namespace
