// Fireballs are the coins of this machine. A full column of them starts a bonus.

#include "api/slot.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"

struct FireWords_10050 : MachineFixture {
  FireWords_10050() : MachineFixture("1050") {}
};

TEST_F(FireWords_10050, ThreeJackpotsTakeTurns) {
  const std::string kRound[] = {"MAJOR", "MINOR", "MINI"};
  const auto front = [&] {
    std::string seen;
    for (int row = 0; row < 3; ++row)
      if (game.Sees("JpNode/Row" + std::to_string(row))) seen += kRound[2 - row];
    return seen;
  };
  auto next = std::size_t(std::ranges::find(kRound, front()) - kRound);
  ASSERT_LT(next, 3U) << front();
  game.Until([&, first = front()] { return front() != first; }, 7);
  for (int turn = 0; turn < 3; ++turn, game.Wait(6)) EXPECT_EQ(front(), kRound[++next % 3]);
}

TEST_F(FireWords_10050, AFullColumnFliesUpAndComesOutAboveTheOpenRows) {
  constexpr int kFireballs = 4;  // one for each cell of the first column
  Wish("fire 0 12");
  game.Tap("ButtonSpin");
  const auto flying = [] {
    std::vector<Vec3> places;
    for (const Node* const node : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
      if (!node->name.starts_with("UI")) places.push_back(node->Position());
    return places;
  };
  int flights = 0;
  std::vector<Vec3> before;
  Vec3 top;
  AdvanceUntil([&] {
    const std::vector<Vec3> now = flying();
    if (game.Sees("FireTop") && !game.Sees("LinkGame")) top = game.Find("FireTop").Position();
    if (now.empty() && before.size() == 1) {
      ++flights;
      EXPECT_LT(std::hypot(before[0].x - top.x, before[0].y - top.y), 60);
    }
    before = now;
    return game.Sees("LinkGame");
  });
  EXPECT_EQ(flights, kFireballs);
  game.Until("FireTop", 10);  // in the bonus, the flame into which coins fly is further to the right
  EXPECT_GT(game.Find("FireTop").Position().x, top.x + 100);
  FinishTurn(false);
  EXPECT_FALSE(game.Sees("FireTop"));
}

// After STOP, jackpots are paid without a dialog.
TEST_F(FireWords_10050, StopPaysTheRestOfAColumnAtOnce) {
  PlayTurn("fire 0 7");  // empties the first column, which may already have coins
  Wish("link 0 9021 9021 3005 3005");
  game.Tap("ButtonSpin");
  const auto hasWon = [&] { return !game.Text("TextTotalWin").empty(); };
  game.Until([&] { return !hasWon(); });  // until the previous win is hidden
  game.Until(hasWon);
  game.Tap("ButtonStop");
  bool isTold = false;
  AdvanceUntil([&] {
    isTold = isTold || game.Sees("UIJPDialog_10050");
    return IsIdle();
  });
  EXPECT_FALSE(isTold);
  EXPECT_EQ(std::ssize(Model<ISlotGameModel>()->MainGame->jpWin), 2);
}
