// Purchases are charged once, and their awards are always shown.

#include <nlohmann/json.hpp>

#include "api/panels/features.h"
#include "base/time_units.h"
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
#include "api/free_games.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/shop.h"
#include "features/shop/shop_model.h"
#include "network_faults.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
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
  static void Press(const IShopSystem::Product& product) { System<IPayments>()->BuyShopItem(product, "Store", 200010); }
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
  // Buys the most expensive pack and its three capsules, which multiply the coins by 1.2 + 1.5 + 2 = 4.7.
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

TEST_F(Purchases, PressingAPriceAgainIsChargedOnce) {
  Player::newcomer.level = 60;
  LogIn("vip 4 8000\nactivity 1\ngift special\n");
  // Buys one product on each page that sells something. Skips the pages that have no offer today.
  constexpr ItemSceneID kWithoutOffer[] = {ItemSceneID::FGift,         ItemSceneID::InfiShop,
                                           ItemSceneID::TreasureGift,  ItemSceneID::Gacha,
                                           ItemSceneID::HalloweenPass, ItemSceneID::HalloweenMarble};
  std::map<int, IShopSystem::Product> places;
  for (const auto& product : System<IShopSystem>()->GetShopArr([](const ProductInfo&) { return true; }))
    if (std::ranges::count(kWithoutOffer, ItemSceneID(*product->scene)) == 0) places.emplace(*product->scene, product);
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

// The phone refuses the second order, as the first one isn't paid yet. The award of the first order arrives later.
TEST_F(Purchases, PressingAPriceAgainDuringThePaymentIsChargedOnce) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\n");
  NextPayments("paid 2\npaid 0\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  const std::int64_t before = Cents();
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (const double wait : {1.6, 0.6, 0.0}) {
    Press(product);
    game.Wait(wait);
  }
  Collect();
  game.Wait(8);
  plan.reset();
  EXPECT_FALSE(game.Sees("UIAward")) << "shown twice";
  EXPECT_EQ(Cents() - before, std::llround(product->price * 100));
}

// The player presses the price of a pass, then opens another page that sells the same pass. The payment ends only then.
TEST_F(Purchases, APassIsNotOfferedAgainAfterALatePayment) {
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
    EXPECT_EQ(game.Sees("BuyBtn_diamond"), other == LayerID::UIHalloweenPassBuy)
        << "the diamond pass is still for sale";
    LayerManager::CloseAllPanel(UILevel::System);
    game.Wait(5);
    LayerManager::CloseAllPanel(UILevel::System);
  }
}

// The pass is sold alone or together with some levels. A player who has paid for one offer must not be sold the other.
TEST_F(Purchases, APaidPassIsNotSoldAtAnotherPrice) {
  constexpr int kPass = 2201, kWithLevels = 2205;
  Player::newcomer.level = 20;
  InjectNetworkFaults();
  LogIn("vip 4 8000\n");
  const auto shop = System<IShopSystem>();
  const auto reads = [this](const char* words) {
    game.Until("UIToast", 2);
    EXPECT_THAT(game.Text("UIToast/lTip"), testing::HasSubstr(words));
    game.Gone("UIToast");
  };
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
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

// Another phone has already shown that the pass was bought. The order saved on this phone must not block the next
// season's pass.
TEST_F(Purchases, APassShownOnAnotherPhoneIsSoldAgainInTheNextSeason) {
  constexpr std::int64_t kSeason = 28 * kDayMillis;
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
  game.Wait(61);  // in seconds; until then, the game waits for the server's report of the purchase, and sells nothing
  LogOut();
  Time::SetWallMillis(Time::WallMillis() + kSeason);
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("BtnBuy");
  game.Wait(3);
  const std::int64_t before = Cents();
  Press(System<IShopSystem>()->GetShopInfo(kPass));
  Collect();
  EXPECT_GT(Cents(), before);
}

// The game learns of a payment one frame after the payment. The test presses the price again in every frame around that
// moment.
TEST_F(Purchases, PressingAPriceAsThePaymentEndsIsChargedOnce) {
  // The payment ends in frame kPaidFrame. The test presses the price up to kMaxDistance frames earlier or later.
  constexpr int kPaidFrame = 120, kMaxDistance = 9;
  LogIn("vip 7 0\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  for (int purchase = 0; purchase < EnvNumber("PURCHASES", 2 * kMaxDistance); ++purchase) {
    const int from = kPaidFrame - kMaxDistance + purchase % (2 * kMaxDistance);
    const std::int64_t before = Cents();
    NextPayments("paid 2\n");
    Press(product);
    game.Wait(from / game.pace);
    for (int frame = from; frame < kPaidFrame + kMaxDistance; ++frame) {
      Press(product);
      game.Wait(1 / game.pace);
    }
    Collect();
    game.Wait(1);
    ASSERT_EQ(Cents() - before, std::llround(product->price * 100)) << "from frame " << from;
  }
}

// The server's notice of a purchase may only list the bought goods, and leave the field for the reward empty.
TEST_F(Purchases, WithoutARewardInTheirNoticeAreShownByTheirGoods) {
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Rsp_NotifyPayResult pack{.itemId = 339};
  pack.goods = {Pro_GoodsInfo{.type = 2, .num = 5'000'000}};
  FindPlatHandler(NOTIFY_PAY_RESULT)->handle(msg::Serialize(pack));
  game.Until("UIAward");
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("5,000,000"));
  Collect();
}

TEST_F(Purchases, OfBingoSpinsAreShownOnceIfTheSpinsHaveTheirOwnNotice) {
  constexpr int kOffer = 2701, kThing = 20, kSpins = 30013;
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Rsp_NotifyPayResult bought{.itemId = kOffer};
  bought.goods = {Pro_GoodsInfo{.id = kSpins, .type = kThing, .num = 8}};
  RewardInfo reward{.coin = 8'000'000};
  reward.rewardGoods = bought.goods;
  const Rsp_CollectActiveAward spins{.type = int(CLevel::NewLevelRush), .rewards = std::move(reward)};
  FindPlatHandler(NOTIFY_PAY_RESULT)->handle(msg::Serialize(bought));
  FindPlatHandler(COLLECT_ACTIVE_REWARD)->handle(msg::Serialize(spins));
  Collect();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// Capsules multiply the coins of a pack, even if the server's notice of the purchase only has a list of goods.
TEST_F(Purchases, CapsulesAlsoMultiplyAPackWithoutARewardInItsNotice) {
  constexpr int kPack = 344, kCapsules = 2006;
  const auto tell = [](int command, const auto& message) { FindPlatHandler(command)->handle(msg::Serialize(message)); };
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  tell(GACHA_CHANGE_EFFECT,
       Rsp_GachaChange{.userGachaInfo = UserGachaInfo{.gochaLastPay = kPack, .gachaLastCoin = 5'000'000}});
  Rsp_NotifyPayResult pack{.itemId = kPack}, capsules{.itemId = kCapsules, .gachaMul = {12, 15, 20}};
  pack.goods = {Pro_GoodsInfo{.type = 2, .num = 5'000'000}};
  tell(NOTIFY_PAY_RESULT, pack);
  game.Until("UIShopGashapon/btn_buy");
  ShopModel::Instance().GachaID = kCapsules;
  tell(NOTIFY_PAY_RESULT, capsules);
  game.Wait(1);
  game.Tap("UIShopGashapon/btn_buy");
  game.Until("UIAward");
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("5,000,000"));
}

TEST_F(Purchases, AreShownAfterAReconnect) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\n");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  game.Wait(40);  // seconds; the game has reconnected by then, but the gateway still sends to the old connection
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Until("UIAward", 5);
}

TEST_F(Purchases, ANewVipTierIsShownAfterThePigsCoins) {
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

// The purchase ends while the reels are spinning. The award and the new tier are shown after the reels have stopped.
TEST_F(Purchases, ANewVipTierIsShownAfterAPurchaseDuringATurn) {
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

TEST_F(Purchases, ANewVipTierIsShownAfterAnUnclaimedAward) {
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

// The built-in gateway reports purchases once the player is in the lobby. Another server may report them earlier.
TEST_F(Purchases, AnnouncedDuringTheLoginAreShownInTheLobby) {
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

// The payment ends while the player enters a machine. The award must open in this machine.
TEST_F(Purchases, PaidOnTheWayToAMachineAreShownThere) {
  LogIn("vip 4 8000\n");
  NextPayments("paid 0\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  EnterAMachine();
  Collect();
}

TEST_F(Purchases, MadeDuringATurnAreShownAtOnce) {
  LogIn("vip 4 8000\n");
  EnterAMachine();
  Spin("free game\n");
  OpenStore();
  game.Tap("ShopItem/buy");
  game.Until("UIAward", 2);
  Collect();
  game.Wait(3);
  EXPECT_EQ(game.Text("UILobbyShop/GoldValue"), ::Coins::TransGoldValue(Model<IUserModel>()->VisibleGold(), 12));
  EXPECT_GT(Model<IUserModel>()->VisibleGold(), 300'000'000);
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(30);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The free games wait while the pack is shown, so the pack must not wait for their end.
TEST_F(Purchases, APackWhoseCapsulesAreDeclinedAmidFreeGamesIsShown) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  EnterAMachine();
  Spin("free game\n");
  game.Until("ButtonCollect", 30);
  game.Wait(1);
  game.Tap("ButtonCollect");
  game.Until([] { return System<IFreeGameSystem>()->InFreeSpin() && SlotGame::instance->InSpin; }, 30);
  OpenStore();
  game.Tap("ShopItem/buy");
  game.Until("UIShopGashapon");
  LayerManager::FindPanel("UILobbyShop")->CloseSelf();
  game.Wait(1);
  for (const char* const page : {"UIShopGashapon", "UIGashaponCheck"}) {
    game.Tap(std::string(page) + "/btn_close");
    game.Wait(1);
  }
  game.Until("UIAward", 20);
  Collect();
  game.Until([] { return SlotGame::instance->InSpin; });
}

// The player logs out twice: while a piggy bank is being opened, and while the reels are spinning. Each time, the award
// must open after the next login.
TEST_F(Purchases, UnseenAtLogoutAreShownAtTheNextLogin) {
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
  EXPECT_FALSE(game.Sees("UIAward")) << "shown twice";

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
  EXPECT_FALSE(game.Sees("UIAward")) << "shown twice";
}

// The player logs out before collecting the award: first at once when it opens, then after two seconds.
TEST_F(Purchases, UnclaimedAtLogoutAreShownAtTheNextLogin) {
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
    EXPECT_FALSE(game.Sees("UIAward")) << "shown twice";
  }
}

// Two purchases are waiting to be shown. The player collects the first one, and logs out while its stamps are shown.
// The second one must be shown after the next login.
TEST_F(Purchases, PendingBehindStampsAreShownAtTheNextLogin) {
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

// Each pack comes with an offer of capsules. The second pack is paid late, while the first pack's offer is still open.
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

// Each pack has capsules, which multiply its coins. The second pack's capsules must be offered even if the first pack's
// award is open.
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

// The player collects the capsules' award, and logs out while the award's stamps are still shown.
TEST_F(Purchases, CollectedCapsulesAreNotShownAgain) {
  Player::newcomer.level = 20;
  DrawCapsules();
  Collect();
  LogOut();
  game.Tap("BtnLater");
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The player logs out before the capsules' award is visible, because another award covers it. The next login must show
// the capsules' award.
TEST_F(Purchases, CapsulesBehindAnotherAwardAreShownAtTheNextLogin) {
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
  EXPECT_EQ(game.Text("UIAward/value"), "1,692,000,000,000");  // 360 billion, multiplied by 4.7
}

// The capsule machine closes when another award opens. The player collects only this other award, and logs out. The
// pack's award must open after the next login.
TEST_F(Purchases, APackBehindAnotherAwardIsShownAtTheNextLogin) {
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

// The capsule machine may be closed by something else. For example, the end of a challenge closes all pages.
TEST_F(Purchases, CapsulesAreShownEvenIfTheirMachineIsClosed) {
  DrawCapsules();
  game.Wait(2);
  CloseAllPages();
  Collect();
}

// The capsule machine offers to multiply the coins of a pack. Meanwhile, no other pack is for sale.
TEST_F(Purchases, NoOtherPackIsForSaleAtTheCapsuleMachine) {
  LogIn("vip 4 8000\ncapsule 12 15 20\n");
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIShopGashapon");
  const std::int64_t before = Cents();
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Wait(2);
  EXPECT_EQ(Cents(), before);
}

// Capsules multiply the coins of the pack that was just bought. The capsules of one pack must not be offered with the
// next one.
TEST_F(Purchases, CapsulesOfAPackAreNotOfferedWithTheNextOne) {
  Player::newcomer.level = 20;
  Player::newcomer.clientSt |= 7 << 8;  // marks the bingo card's guides as seen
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
  Press(System<IShopSystem>()->GetShopInfo(356));  // a pack of diamonds
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("UIShopGashapon"));
}

// The player buys capsules, which multiply a pack's coins, after a new login. The pack's own award must come first.
TEST_F(Purchases, CapsulesAreShownAfterTheirPack) {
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

// Receipts are numbered for each player, so the purchases of two players can have the same receipt.
TEST_F(Purchases, ThePigOfAnotherPlayerIsNotShown) {
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Gone("BigPig/BuyBtn");
  LogOut();
  SetGuest("777");
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Wait(8);
  EXPECT_FALSE(game.Sees("UIAward"));
  OpenStore();
  game.Tap("ShopItem/buy");
  Collect();
}

// The connection is lost while the piggy bank is being opened, so the server doesn't learn that the player has seen the
// award. The award must not open again.
TEST_F(Purchases, ShownOnADeadConnectionAreNotShownAgain) {
  Player::newcomer.level = 10;
  InjectNetworkFaults();
  LogIn("vip 4 8000\npig full\n");
  OpenPigs();
  game.Tap("BigPig/BuyBtn");
  game.Gone("BigPig/BuyBtn");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  TriggerEvents("mail 0\n");
  Collect();
  game.Wait(60);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// A purchase also brings a key of the treasure week, a VIP tier, and points for the lounge.
TEST_F(Purchases, SideEffectsAreShownEvenAfterADeadConnection) {
  Player::newcomer.level = 10;
  InjectNetworkFaults();
  LogIn("vip 0 0\ntreasure day 2\n");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  Press(System<IShopSystem>()->GetShopInfo(344));
  game.Until("UIAward", 60);
  game.Expect("Lounge/FillText", "500");
  CollectAward();
  game.Until("UITreasureFirstGet");
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Until("UIVipLvUp");
  EXPECT_NE(Shown::Picture(game.Find("Vip"), "spIcon"), "0") << "the new VIP tier";
  CloseVipNews();
}

// After the reconnect, the server reports the first pack again, although the player has already seen its award. The
// second pack is paid later, and its award must still open.
TEST_F(Purchases, ASecondPurchaseOnADeadConnectionIsShown) {
  InjectNetworkFaults();
  LogIn("vip 4 8000\nactivity 3\n");
  NextPayments("paid 0\npaid 40\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  Press(product);
  game.Until("UIAward");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  TriggerEvents("mail 0\n");
  Collect();
  Press(product);
  const auto isPaid = [before = Cents(), product] { return Cents() - before == std::llround(product->price * 100); };
  game.Until([&] { return game.Sees("UIAward") || isPaid(); }, 60);
  EXPECT_TRUE(isPaid()) << "the first pack is shown again";
  Collect();
}

// The connection is lost for a minute after the order. Until the server reports the purchase, the product must not be
// sold again.
TEST_F(Purchases, PaidBeforeALongOutageAreNotSoldAgain) {
  constexpr int kOutage = 62;  // seconds without a working connection
  InjectNetworkFaults();
  LogIn("vip 4 8000\n");
  const auto product = System<IShopSystem>()->GetShopInfo(339);
  const std::int64_t before = Cents();
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  Press(product);
  for (int second = 0; second < kOutage; ++second) {
    game.Wait(1);
    plan = {.trouble = NetworkFault::Dead, .frame = 1};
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

// An older version of the server has saved two equal packs, without receipts. Both must be shown.
TEST_F(Purchases, PendingWithoutAReceiptAreShownOnceEach) {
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

// The game tells equal purchases apart by their receipts. Even without receipts, each purchase must be shown once.
TEST_F(Purchases, EqualToEachOtherAreShownOnceEach) {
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

// The phone reports that the player has paid, but the server never reports the purchase. The player must still be able
// to buy other products.
TEST_F(Purchases, NeverConfirmedDoNotBlockOthers) {
  LogIn("vip 4 8000\n");
  int orders = 0;
  NativeLayer::SetPay([&orders](const NativeCall& order) {
    ++orders;
    NativeLayer::Answer(order.receiver, "pay", 1, order.text);
  });
  const auto shop = System<IShopSystem>();
  constexpr int kCapsules = 2001;  // capsules, whose order stays pending until the next login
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

// A feature may show the purchases of its own shop page instead of the usual award panel. Page 99 is such a page here.
TEST_F(Purchases, AtAFeaturesOwnPlaceOfSaleAreShownByIt) {
  constexpr ItemSceneID kPlace{99};
  constexpr int kItem = 9901;
  game.isJudged = false;
  LogIn("vip 4 8000\n");
  Model<IPlatConfig>()->Section<StoreInfo>()->productInfos.push_back(
      ProductInfo{.itemID = kItem, .scene = int(kPlace)});
  bool isShown = false;
  System<IPayments>()->ShowPurchasesOf(kPlace, [&isShown](const auto&) { isShown = true; });
  GameApp::Interface().SendEvent(RspNotifyPayResultEvent{Rsp_NotifyPayResult{.itemId = kItem}});
  game.Wait(1);
  EXPECT_TRUE(isShown);
}

TEST_F(Purchases, PaidAfterALogoutDoNotCoverTheLogin) {
  LogIn("vip 4 8000\n");
  NextPayments("paid 2\n");
  Press(System<IShopSystem>()->GetShopInfo(339));
  game.Wait(0.5);
  LogOut();
  game.Wait(4);
  EXPECT_TRUE(CanBePressed(game.Find("BtnLater")));
}

}  // namespace
