// Santa's gifts: coins cost a pick, and all else gives it back.

#include "api/slot.h"
#include "engine/input.h"
#include "protocol/Theme1029.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct Gifts : Spins {
  Gifts() : Spins("1029") {}
};

TEST_F(Gifts, OnlyCoinsCostAPick) {
  constexpr int kPicks = 8, kFirstToken = 2, kJackpots = 4, kCoins = 3000;
  Wish("pick 1");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("pickNum") && !game.Sees("UIBonusStartDialog_10029"); }, 60);
  const std::vector<int> gifts = Own<Slot2::TChristmasBonusGame>(Model<ISlotGameModel>()->BonusGame)->pickList;
  int picks = kPicks, backs = 0;
  std::array<int, kJackpots> tokens{};
  for (std::size_t i = 0; i < gifts.size(); ++i) {
    SCOPED_TRACE("gift " + std::to_string(i) + ": " + std::to_string(gifts[i]));
    const auto boxes = game.Find("giftFather").GetAllBelow<Button>();
    game.TapAt(Input::WorldToScreen(boxes[i * 7 % boxes.size()]->node->WorldRect().Center()));
    if (gifts[i] >= kCoins)
      --picks;
    else if (gifts[i] >= kFirstToken && gifts[i] < kFirstToken + kJackpots)
      ++tokens[std::size_t(gifts[i] - kFirstToken)];
    else
      ++backs;
    if (i + 1 == gifts.size()) break;  // what follows covers them
    double seen = 0;
    game.Until([&] { return PressOn(), ++seen > 4 * game.pace && !game.Sees("UIJpDialog_10029"); }, 60);
    EXPECT_EQ(game.Text("pickNum"), std::to_string(picks));
    for (int back = 0; back < 3; ++back) EXPECT_EQ(game.Sees("PickBack" + std::to_string(back)), back < backs) << back;
    for (int jackpot = 0; jackpot < kJackpots; ++jackpot)
      for (int mark = 0; mark < 3; ++mark)
        EXPECT_EQ(game.Sees("Mark" + std::to_string(jackpot * 3 + mark)), mark < tokens[std::size_t(jackpot)])
            << jackpot << ' ' << mark;
  }
  EXPECT_EQ(picks, 0);
  EXPECT_GE(tokens[1], 3);
  FinishTurn(false);
}
