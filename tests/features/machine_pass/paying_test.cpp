// The new machine's pass, while it opens the machine and later.

#include "paying.h"
#include "api/game_app.h"
#include "api/mission.h"
#include "base/texts.h"
#include "engine/folders.h"
#include "engine/time.h"

namespace {

constexpr const char* kPrice = "UINewSlotsPassBuy/BuyBtn";
const Sold kEarly = {
    .name = "Early", .item = 2401, .way = {"GameEntry_1068/PassLockBtn"}, .price = kPrice, .isOnce = true};
const std::vector<Sold> kLate = {{.name = "Page",
                                  .item = 2402,
                                  .open =
                                      [](WholeGame& he) {
                                        GameApp::Interface().GetSystem<INewSlotsPassSystem>()->OpenNewSlotsPass(1068);
                                        he.game.Until("UINewSlotsPass");
                                        he.game.Wait(1);
                                        if (he.game.Sees("UnLockPassBtn")) he.game.Tap("UnLockPassBtn");
                                      },
                                  .price = kPrice,
                                  .isOnce = true},
                                 {.name = "Banner",
                                  .item = 2402,
                                  .open =
                                      [](WholeGame& he) {
                                        constexpr auto kBanner = "UILobbySubNotice5006/BtnEntry";
                                        if (he.game.Sees(kBanner)) he.game.Tap(kBanner);
                                      },
                                  .price = kPrice,
                                  .isOnce = true}};

// The first words are what he waits for until the phone asks: nothing is paid without them. The banner leads to the
// same.
bool IsPaid(const PayingCase& each) {
  const int asked = each.sold.name == "Page" ? 2 : 1;
  return (each.between.frame == 0 || each.between.frame > asked) &&
         (each.sold.name != "Banner" || each.between.name.starts_with("Second"));
}

struct OfTheNewMachine : Paying {};
INSTANTIATE_TEST_SUITE_P(, OfTheNewMachine, testing::ValuesIn(Paying::Cases(kLate, IsPaid)), Paying::Name);
TEST_P(OfTheNewMachine, HeIsChargedOnceAndToldOnce) { Pay(); }

struct NewSince {
  explicit NewSince(std::int64_t day) {  // in seconds, or counted from today on
    ReplaceFile(Folders::Persistent() + "/switches.json",
                FormatText(R"({{"NewSlotsLock": {{"LockDay": 3, "TotalTime": 28,
                "NewSlotsTimes": [{{"ThemeID": 1068, "StartTime": {0}}}]}}}})",
                           day));
  }
};
struct OfALockedMachine : NewSince, Paying {
  OfALockedMachine() : NewSince(-1) {}
};
INSTANTIATE_TEST_SUITE_P(, OfALockedMachine, testing::ValuesIn(Paying::Cases({kEarly}, IsPaid)), Paying::Name);
TEST_P(OfALockedMachine, HeIsChargedOnceAndToldOnce) { Pay(); }

// The pass that he pays for ends before the money comes: he gets what the store sells for that price.
struct OnItsLastDay : NewSince, WholeGame, testing::WithParamInterface<bool> {
  OnItsLastDay() : NewSince((20'811 - 27) * 86'400) {}
};
INSTANTIATE_TEST_SUITE_P(AndAfterANewLogin, OnItsLastDay, testing::Bool());
TEST_P(OnItsLastDay, MoneyThatComesTooLateBringsCoins) {
  constexpr std::int64_t kHours = 8 * 3'600'000, kCoinsForTenDollars = 18'000'000;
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
  LetHappen("signed 2 1 0\n");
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
