// Two meters, a bag and a hat. A full bag wins free games, and a full hat wins a respin.

#include "machine_fixture.h"
#include "text_steps.h"

struct Snake_10024 : MachineFixture {
  Snake_10024() : MachineFixture("1024") {}
  std::string Lights(const char* meter) {
    std::string lights;
    for (int i = 0; i < 5; ++i) lights += game.Sees(meter + std::to_string(i)) ? 'x' : '.';
    return lights;
  }
  TextSteps spins;         // successive texts of the respin's counter
  bool isAwaited = false;  // true: an anticipation has highlighted the middle cell
  void Watch() override {
    isAwaited |= game.Sees("CentreLight") && game.Sees("ReelDimmer");
    if (game.Sees("TextRespins")) Add(spins, game.Text("TextRespins"));
  }
};

TEST_F(Snake_10024, FillsTheBagAndTheHatUntilTheyBringTheirGame) {
  const std::string freeGames = "bag\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing";
  const auto play = [&](const std::string& wish) {
    spins.clear();
    PlayTurn(wish);
  };
  play("respin 2 1 0"), play(freeGames);  // a respin empties the hat's meter, and free games empty the bag's
  const struct {
    std::string wish, bag, hat;
  } kCases[] = {{"bag 3", "xxx..", "....."},   {"hat 2", "xxx..", "xx..."},  {"both", "xxxx.", "xxx.."},
                {"coins 4", "xxxx.", "xxx.."}, {"hat 4", "xxxx.", "xxxx."},  {"respin 2 1 0", "xxxx.", "....."},
                {"hat 1", "xxxx.", "x...."},   {freeGames, ".....", "x...."}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    play(c.wish);
    EXPECT_EQ(Lights("BagLight"), c.bag);
    EXPECT_EQ(Lights("HatLight"), c.hat);
    std::vector<std::string> counted;  // successive texts of the spin counter, which new coins don't reset
    if (c.wish.starts_with("respin")) counted = {"3 SPINS LEFT", "2 SPINS LEFT", "1 SPIN LEFT", "LAST SPIN"};
    EXPECT_EQ(spins, counted);
  }
}

TEST_F(Snake_10024, HasAnAnticipationInTheMiddleAfterFourCoins) {
  for (const auto& [wish, waits] : {std::pair("coins 3", false), std::pair("coins 4", true)}) {
    isAwaited = false;
    PlayTurn(wish);
    EXPECT_EQ(isAwaited, waits) << wish;
    EXPECT_FALSE(game.Sees("CentreLight"));
  }
}
