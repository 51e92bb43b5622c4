// The player leaves while a dialog, a wheel or a door waits for a press. Re-entry must show the same element again.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "shown.h"

struct LeftAt {
  const char *machine, *wish, *place;
  friend void PrintTo(const LeftAt& row, std::ostream* out) { *out << row.machine; }
};
struct Reentry : MachineFixture, testing::WithParamInterface<LeftAt> {
  Reentry() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, Reentry,
                         testing::Values(LeftAt{"1000", "free game\nfree game", "UIFreeDialog_10000/MoreTitle"},
                                         LeftAt{"1038", "house brush", "ButtonEnter"},
                                         LeftAt{"1039", "free game\njackpot 1", "UIPayDialog_10039"},
                                         LeftAt{"1052", "wheel 2 0", "WheelButton"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(Reentry, ShowsTheSameScreen) {
  const auto& [machine, wish, place] = GetParam();
  Wish(wish);
  game.Tap("ButtonSpin");
  AdvanceUntil(place);
  Leave();
  GoIn();
  AdvanceUntil(place);
}

// After re-entry, a jackpot that was collected isn't shown again.
struct CollectedJackpot : MachineFixture, testing::WithParamInterface<LeftAt> {
  bool isTold = false;
  CollectedJackpot() : MachineFixture(GetParam().machine) {}
  void Watch() override {
    isTold = isTold || game.Sees(GetParam().place);
    PressThere("ButtonWheel"), PressThere("wheelButton");
    TapATile();
  }
  void TapATile() {
    constexpr int kTiles = 9;
    const std::string tile = "Tile" + std::to_string(Any(kTiles));
    if (Any(20) == 0 && game.Sees(tile)) game.TapAt(Input::WorldToScreen(game.Find(tile).WorldRect().Center()));
  }
};
INSTANTIATE_TEST_SUITE_P(, CollectedJackpot,
                         testing::Values(LeftAt{"1005", "link 1", "UIJackpot_Collect_10005"},
                                         LeftAt{"1007", "fish 2015 2001", "UIJPDialog_10007"},
                                         LeftAt{"1008", "first respin 21", "UIJPDialog_10008"},
                                         LeftAt{"1009", "jackpot 1", "UIJPDialog_10009"},
                                         LeftAt{"1011", "respin 26 22", "UIJPDialog_10011"},
                                         LeftAt{"1017", "full respin", "UIJPDialog_10017"},
                                         LeftAt{"1035", "wheel 3", "UIJpDialog_10035"},
                                         LeftAt{"1056", "pick 1", "Effect_Theme10056_Dialog_JP_MINOR"},
                                         LeftAt{"1059", "pick 0 4 1 4 0 4 1 0", "Effect_Theme10059_Dialog_JP_MINI"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });
INSTANTIATE_TEST_SUITE_P(Wheels, CollectedJackpot,
                         testing::Values(LeftAt{"1019", "wheel 9 3", "UIJPDialog_10019"},
                                         LeftAt{"1043", "wheel 22", "UIJpDialog_10043"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(CollectedJackpot, IsNotShownAgainAfterReentry) {
  constexpr double kLongest = 120, kButtonEntryTime = 1, kCloseTime = 0.2;
  const auto& [machine, wish, place] = GetParam();
  const std::string dialog = place;
  Wish(wish);
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return Watch(), isTold; }, kLongest);
  game.Wait(kButtonEntryTime);
  game.Tap(dialog + "/ButtonCollect");
  game.Wait(kCloseTime);
  Leave();
  GoIn();
  isTold = false;
  FinishTurn();
  EXPECT_FALSE(isTold);
}

// After re-entry, jackpots that the player has already collected must not be shown again.
struct SeveralJackpots : MachineFixture, testing::WithParamInterface<LeftAt> {
  int told = 0;
  std::string seen;  // the last jackpot dialog, such as "Effect_10070_JP_MINOR"
  SeveralJackpots() : MachineFixture(GetParam().machine) {}
  static std::string Dialog() {
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
      if (Shown::IsJackpotDialog(*panel)) return panel->name;
    return {};
  }
  void Watch() override {
    const std::string now = Dialog();
    if (std::exchange(seen, now) != now && !now.empty()) ++told;
  }
};
INSTANTIATE_TEST_SUITE_P(, SeveralJackpots,
                         testing::Values(LeftAt{"1065", "bonus 7 0", ""}, LeftAt{"1080", "cargo 1", ""}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(SeveralJackpots, AreShownAfterReentryUnlessCollected) {
  constexpr double kButtonEntryTime = 1;
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  AdvanceUntil([] { return !Dialog().empty(); });
  const std::string dialog = Dialog();
  const auto won = std::ssize(Model<ISlotGameModel>()->BonusGame->jpWin);
  game.Wait(kButtonEntryTime);
  game.Tap(dialog + "/ButtonCollect");
  game.Gone(dialog);
  Leave();
  GoIn();
  FinishTurn();
  EXPECT_EQ(told, won - 1);
}
