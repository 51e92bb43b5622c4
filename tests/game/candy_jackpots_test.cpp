// The machine with the three pumpkins: candy raises its jackpots.

#include "machine_fixture.h"

struct CandySpins_10020 : MachineFixture {
  CandySpins_10020() : MachineFixture("1020") {}
  std::string Worth(const char* jackpot) const { return game.Find(jackpot).Get<Text>()->GetText(); }
};

// Red candies raise the jackpots of the free games. A jackpot that was won must start again with this raise.
TEST_F(CandySpins_10020, AJackpotThatWasWonKeepsWhatTheCandyAdds) {
  PlayTurn("level 2 2\nfree game 1\njackpots 3 4\nnothing\n");
  game.Tap("ButtonSpin");
  game.Until("UIFreeDialog_10020", 60);
  const std::string before = Worth("textJp3");
  game.Tap("UIFreeDialog_10020/ButtonCollect");
  game.Until("UIJPDialog_10020", 60);
  game.Wait(1);
  game.Tap("UIJPDialog_10020/ButtonCollect");
  game.Gone("UIJPDialog_10020");
  game.Wait(2);
  EXPECT_EQ(Worth("textJp3"), before);
  FinishTurn(false);
}
