// The picks among diamonds, and among jars.

#include "api/slot.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "spins_fixture.h"
#include "ui/coins/coins.h"

struct Rush : Spins {
  Rush() : Spins("1018") {}
  std::string won;
  void Watch() override {
    if (game.Sees("TextDiamondsWin")) won = game.Text("TextDiamondsWin");
  }
};

TEST_F(Rush, EachDiamondSaysWhatItDoes) {
  const struct {
    const char *picks, *times;
    int tenths;  // of the bet that are won
  } kAfter[] = {{"2", "X1", 15}, {"3", "X1", 15}, {"3", "X2", 15}, {"2", "X2", 25}, {"1", "X2", 45}, {"1", "X5", 45}};
  Wish("rush 3015 2 20 3010 3020 30 3005");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("TextPicks") && !game.Sees("UIDiamondDialog_10018"); }, 60);
  EXPECT_EQ(game.Text("TextPicks"), "3");
  const std::int64_t bet = Model<ISlotGameModel>()->BonusGame->bet;
  int tile = 0;
  for (const auto& after : kAfter) {
    SCOPED_TRACE(tile);
    game.Tap("Diamonds/Tile" + std::to_string(tile++));
    game.Wait(4);
    EXPECT_EQ(game.Text("TextPicks"), after.picks);
    EXPECT_EQ(game.Text("TextDiamondsTimes"), after.times);
    EXPECT_EQ(game.Text("TextDiamondsWin"), Written(bet * after.tenths / 10));
  }
  game.Tap("Diamonds/Tile" + std::to_string(tile));
  FinishTurn(false);
  EXPECT_EQ(won, Written(bet * 50 / 10 * 5));
}

TEST_F(Rush, AJarHoldsWhatItPays) {
  for (const int bets : {5, 20}) {
    Wish("treasure " + std::to_string(3000 + bets * 10));
    game.Tap("ButtonSpin");
    game.Until([&] { return PressOn(), game.Sees("Jars/Tile3"); }, 60);
    game.Wait(2);
    game.Tap("Jars/Tile3");
    game.Wait(1);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    EXPECT_EQ(game.Text("Jars/Tile3/Words"), Coins::TransSymbolValue(bonus->bet * bets, 3));
    EXPECT_EQ(bonus->bonusWin, bonus->bet * bets);
    FinishTurn(false);
  }
}
