// Buys the pass of a new machine. Each test case interrupts the purchase in another way.

#include "api/game_app.h"
#include "api/mission.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "purchase_fixture.h"

namespace {

constexpr const char* kPrice = "UINewSlotsPassBuy/BuyBtn";
const ProductCase kEarly = {
    .name = "Early", .item = 2401, .way = {"GameEntry_1068/PassLockBtn"}, .price = kPrice, .isOnce = true};
const std::vector<ProductCase> kLate = {
    {.name = "Page",
     .item = 2402,
     .open =
         [](GameFixture& test) {
           GameApp::Interface().GetSystem<INewSlotsPassSystem>()->OpenNewSlotsPass(1068);
           test.game.Until("UINewSlotsPass");
           test.game.Wait(1);
           if (test.game.Sees("UnLockPassBtn")) test.game.Tap("UnLockPassBtn");
         },
     .price = kPrice,
     .isOnce = true},
    {.name = "Banner",
     .item = 2402,
     .open =
         [](GameFixture& test) {
           constexpr auto kBanner = "UILobbySubNotice5006/BtnEntry";
           if (test.game.Sees(kBanner)) test.game.Tap(kBanner);
         },
     .price = kPrice,
     .isOnce = true}};

// Selects the cases to test:
// - The connection may only break after the first `asked` messages, which come before the payment.
// - The banner opens the same page as "Page", so a few cases are enough.
bool IsPaid(const PayingCase& each) {
  const int asked = each.sold.name == "Page" ? 2 : 1;
  return (each.between.frame == 0 || each.between.frame > asked) &&
         (each.sold.name != "Banner" || each.between.name.starts_with("Second"));
}

struct NewMachinePassPurchases : PurchaseFixture {};
INSTANTIATE_TEST_SUITE_P(, NewMachinePassPurchases, testing::ValuesIn(PurchaseFixture::Cases(kLate, IsPaid)),
                         PurchaseFixture::Name);
TEST_P(NewMachinePassPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

struct NewSince {
  // `day`: when the machine became new, as Unix time in seconds, or as days relative to today, such as -1
  explicit NewSince(std::int64_t day) {
    ReplaceFile(Folders::Persistent() + "/switches.json",
                FormatText(R"({{"NewSlotsLock": {{"LockDay": 3, "TotalTime": 28,
                "NewSlotsTimes": [{{"ThemeID": 1068, "StartTime": {0}}}]}}}})",
                           day));
  }
};
struct LockedMachinePassPurchases : NewSince, PurchaseFixture {
  LockedMachinePassPurchases() : NewSince(-1) {}
};
INSTANTIATE_TEST_SUITE_P(, LockedMachinePassPurchases, testing::ValuesIn(PurchaseFixture::Cases({kEarly}, IsPaid)),
                         PurchaseFixture::Name);
TEST_P(LockedMachinePassPurchases, AreChargedOnceAndAwardedOnce) { Pay(); }

// The pass ends while the player is paying for it. The player then gets coins instead.
struct OnItsLastDay : NewSince, GameFixture, testing::WithParamInterface<bool> {
  OnItsLastDay() : NewSince((20'811 - 27) * kDaySeconds) {}
};
INSTANTIATE_TEST_SUITE_P(AndAfterANewLogin, OnItsLastDay, testing::Bool());
TEST_P(OnItsLastDay, ALatePaymentBringsCoins) {
  constexpr std::int64_t kHours = 8 * kHourMillis, kCoinsForTenDollars = 18'000'000;
  LogIn("vip 4 8000\n");
  game.Until("GameEntry_1068");
  game.Wait(3);
  const std::int64_t coins = Coins();
  kLate.front().open(*this);
  game.Until(kPrice);
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 20\n");
  game.Tap(kPrice);
  game.Wait(1);
  TriggerEvents("signed 2 1 0\n");
  Time::SetWallMillis(Time::WallMillis() + kHours);
  if (GetParam()) {
    LogOut();
    game.Tap("BtnLater");
  }
  CollectAward();
  game.Wait(3);
  EXPECT_EQ(Coins(), coins + kCoinsForTenDollars);
}

}  // namespace
