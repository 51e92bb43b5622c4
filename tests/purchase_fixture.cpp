#include "purchase_fixture.h"

#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/shop.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "framework/ui_kit.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

namespace {

// Seconds after which the game has noticed the broken connection, and has logged in again.
constexpr double kReconnectTime = 60;

std::vector<Interruption> AllThatComesBetween() {
  std::vector<Interruption> all = {
      {"Nothing", "paid 0\n"},
      {"SecondPress", "paid 2\npaid 0\n",
       [](PurchaseFixture& player) {
         for (int i = 0; i < 5; ++i) player.PressAgain(), player.game.Wait(0.6);
       }},
      {"SecondLook", "paid 10\npaid 0\n",
       [](PurchaseFixture& player) {
         player.CloseAll();
         player.Open();
         player.PressAgain();
         player.game.Wait(10);
         player.PressAgain();
       }},
      {"Machine", "paid 40\n",
       [](PurchaseFixture& player) {
         player.CloseAll();
         player.GoIntoAMachine();
         player.game.Wait(40);
       }},
      {"WayToAMachine", "paid 2\n",
       [](PurchaseFixture& player) {
         player.CloseAll();
         player.GoIntoAMachine();
       }},
      {"Logout", "paid 1\n", [](PurchaseFixture& player) { player.ComeAgain(); }},
      {"AnotherPlayer", "paid 20\n",
       [](PurchaseFixture& player) {
         GameFixture::SetGuest("654321");
         GameFixture::TriggerEvents("knows the game\nsigned 2 1 0\n");
         player.ComeAgain();
         player.game.Wait(20);
         player.CloseAll();
         GameFixture::SetGuest("123456");
         player.ComeAgain();
       }},
      {"LogoutOnceItIsPaid", "paid 0\n",
       [](PurchaseFixture& player) {
         player.game.Wait(0.2);
         player.ComeAgain();
       }},
      {"Refusal", "cancelled\npaid 0\n",
       [](PurchaseFixture& player) {
         player.game.Wait(1);
         player.CloseAll();
         player.Open();
         player.PressAgain();
       }},
      {"SilentPhone", "nothing\npaid 0\n",
       [](PurchaseFixture& player) {
         player.game.Wait(2);
         player.CloseAll();
         player.Open();
         player.PressAgain();
       }},
  };
  // Each test breaks the connection at one of the first messages that the gateway sends after the payment.
  for (const NetworkFault trouble : {NetworkFault::Cut, NetworkFault::Dead})
    for (int frame = 1; frame <= EnvNumber("FRAMES", 3); ++frame)
      all.push_back({.name = kTroubles[int(trouble)] + std::to_string(frame),
                     .phone = "paid 0\n",
                     .trouble = int(trouble),
                     .frame = frame,
                     .quiet = kReconnectTime});
  return all;
}

}  // namespace

void PrintTo(const PayingCase& each, std::ostream* out) { *out << each.sold.name << ", " << each.between.name; }

std::vector<PayingCase> PurchaseFixture::Cases(const std::vector<ProductCase>& all,
                                               const std::function<bool(const PayingCase&)>& can) {
  std::vector<PayingCase> cases;
  for (const ProductCase& sold : all)
    for (const Interruption& between : AllThatComesBetween())
      if (const PayingCase each{sold, between}; !can || can(each)) cases.push_back(each);
  return cases;
}
std::string PurchaseFixture::Name(const testing::TestParamInfo<PayingCase>& info) {
  return info.param.sold.name + "_" + info.param.between.name;
}

void PurchaseFixture::Pay() {
  const Interruption& between = GetParam().between;
  Player::newcomer.level = Offer().level;
  InjectNetworkFaults();
  LogIn("vip 4 8000\n" + Offer().events);
  game.Until("GameEntry_1000");
  game.Wait(3);
  CloseAll();
  Open();
  game.Until(Offer().price);
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", between.phone);
  const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
  const auto product = shop->GetShopInfo(Offer().item);
  ASSERT_TRUE(product);
  const std::int64_t coins = ServerValue(), cents = ServerValue("paid"), price = std::llround(product->price * 100);
  const int before = Offer().isAskedFor ? 1 : 0;
  if (between.trouble >= 0) plan = {.trouble = NetworkFault(between.trouble), .frame = between.frame + before};
  game.Tap(Offer().price);
  if (between.meanwhile) {
    constexpr double kPhoneDialogTime = 0.1;  // seconds until the phone's payment dialog no longer covers the game
    game.Wait(kPhoneDialogTime);
    between.meanwhile(*this);
  }
  SeeAll(between.quiet);

  EXPECT_EQ(ServerValue("paid") - cents, price);
  EXPECT_EQ(toldPurchases_, int(Offer().isAwarded));
  EXPECT_EQ(toldCoins_, ServerValue() - coins);
  EXPECT_EQ(Coins(), ServerValue());
  if (!Offer().isOnce) return;
  Open();
  EXPECT_FALSE(game.Sees(Offer().price) && CanBePressed(game.Find(Offer().price))) << "still offered";
  CloseAll();
  GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(product, "Again", 200010);
  SeeAll();
  EXPECT_EQ(ServerValue("paid") - cents, price) << "sold again";
}

// Opens the offer again. Stops if a button is missing or covered: the offer may have disappeared after the purchase.
void PurchaseFixture::Open() {
  const auto comes = [this](const std::string& step) {
    constexpr double kMaxWait = 6, kPause = 0.1;
    const auto isThere = [&] { return game.Sees(step) && CanBePressed(game.Find(step)); };
    for (double waited = 0; !isThere() && waited < kMaxWait; waited += kPause) game.Wait(kPause);
    return isThere();
  };
  if (Offer().open) Offer().open(*this);
  std::vector<std::string> way = Offer().way;
  if (const std::string& button = Offer().button; !button.empty() && game.Sees("UILobby/SliderBar")) {
    way.insert(way.begin(), button + "/BtnItem");
    if (!game.Sees(button)) way.insert(way.begin(), "SliderBar/BtnItem");
  }
  for (const std::string& step : way) {
    if (!comes(step)) return;
    game.Tap(step);
  }
  comes(Offer().price);
}
void PurchaseFixture::PressAgain() {
  if (game.Sees(Offer().price) && CanBePressed(game.Find(Offer().price)))
    game.TapAt(Input::WorldToScreen(game.Find(Offer().price).WorldRect().Center()));
}
void PurchaseFixture::ComeAgain() {
  LogOut();
  game.Wait(1);
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
}
void PurchaseFixture::GoIntoAMachine() {
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
}

// --- What the player sees ---

std::vector<UIPanel*> PurchaseFixture::Pages() {
  std::vector<UIPanel*> pages;
  for (UIPanel* const panel : UIKit::Table())
    if (panel->node->Active() && !panel->Leaving() && !IsPermanentPanel(*panel) && IsCovered() && panel->Info() &&
        panel->Info()->Level != UILevel::Toast)
      pages.push_back(panel);
  return pages;
}
void PurchaseFixture::CloseAll() {
  for (UIPanel* const page : Pages()) page->CloseSelf();
  game.Wait(1);
}

void PurchaseFixture::Hear(const UIPanel& award) {
  const auto data = award.Info()->UIData.As<UIAwardData>();
  if (!data || std::ranges::any_of(heard_, [&award](const Ref<UIPanel>& each) { return each && &*each == &award; }))
    return;
  heard_.emplace_back(const_cast<UIPanel*>(&award));
  // The capsule machine may multiply the coins of a purchase. 15 stands for X1.5, and 0 for no multiplier.
  const int tenths = GameApp::Interface().GetModel<IShopModel>()->GachaPlayAwardAnim();
  for (const UIAwardItemData& thing : data->allAwardMsg) {
    if (thing.type == int(Define::C_Common::GoodsInfoType::Gold)) toldCoins_ += thing.num * std::max(10, tenths) / 10;
    // Each purchase brings VIP points exactly once, so their entries in the award are counted as purchases.
    if (thing.goodsID == Define::C_Common::GoodsID::VIP) ++toldPurchases_;
  }
}

void PurchaseFixture::SeeAll(double quiet) {
  constexpr double kPause = 1;
  for (double since = 0; since < quiet; since += kPause) {
    game.Wait(kPause);
    const std::vector<UIPanel*> pages = Pages();
    if (pages.empty()) continue;
    since = 0;
    for (const UIPanel* const page : pages) Hear(*page);
    constexpr auto kCollect = "UIAward/BtnCollect";
    if (game.Sees(kCollect) && CanBePressed(game.Find(kCollect)))
      game.TapAt(Input::WorldToScreen(game.Find(kCollect).WorldRect().Center()));
    else if (!PressOn(pages.back()->Info()->PanelType->Name()))
      pages.back()->CloseSelf();
  }
}
