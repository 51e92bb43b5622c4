// The frames of the cannons' small boards: how broken they are, and which are locked.

#include "spins_fixture.h"

struct CannonFrames : Spins {
  CannonFrames() : Spins("1015") {}
  std::set<std::string> open, locked;  // what the signs beside the boards say

  void Play(const std::string& wish) {
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
  }
  void Watch() override {
    for (const char board : {'0', '1', '2'})
      if (const std::string words = std::string("Words") + board; game.Sees(words))
        (game.Sees(std::string("Mask") + board) ? locked : open).insert(game.Text(words));
  }
};

TEST_F(CannonFrames, CrackWithTheSecondShotAndTheFourth) {
  for (const auto& [shots, cracks] : {std::pair("0 1 2", "00 00 10 "), std::pair("3 4 6", "10 11 11 ")}) {
    Play(std::string("frames ") + shots);
    Leave();
    Enter();
    std::string seen;
    for (int crack = 0; crack < 6; ++crack)
      seen += (game.Sees("Crack" + std::to_string(crack)) ? "1" : "0") + std::string(crack % 2 == 1 ? " " : "");
    EXPECT_EQ(seen, cracks) << shots;
  }
}

TEST_F(CannonFrames, LockWhatNeitherPlaysNorIsFinished) {
  Play("respin 1");
  Play("full respin 3");
  EXPECT_EQ(open, (std::set<std::string>{"FINISHED", "SPIN REMAINING", "SPINS REMAINING"}));
  EXPECT_TRUE(locked.contains("LOCKED"));
  EXPECT_FALSE(locked.contains("FINISHED"));
}
