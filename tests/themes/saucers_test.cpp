// The saucers count wilds of their colours.

#include "api/slot.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct SaucerCounts : Spins {
  SaucerCounts() : Spins("1023") {}
  std::string promised;  // by the free games' dialog

  std::vector<int> Counts() const {
    std::vector<int> counts;
    for (int i = 0; i < 4; ++i) counts.push_back(std::stoi(game.Text("Count" + std::to_string(i))));
    return counts;
  }
  void Play(const std::string& wish) {
    promised.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
  }
  void Watch() override {
    if (promised.empty() && game.Sees("UIFgDialog_10023/Wilds")) promised = game.Text("UIFgDialog_10023/Wilds");
  }
};

TEST_F(SaucerCounts, GrowWithWildsAndBeginAnewWhenTheyAreBrought) {
  const char* const kBrings[] = {"blue 5", "free game 1 8", "free game 2 9", "free game 3 10"};
  const char* const kPromises[] = {"", "x 8", "x 9", "x 10"};
  for (std::size_t colour = 0; colour < std::size(kBrings); ++colour) {
    SCOPED_TRACE(kBrings[colour]);
    Play(kBrings[colour]);
    EXPECT_EQ(promised, kPromises[colour]);
    std::vector<int> counts = Counts();
    EXPECT_EQ(counts[colour], Own<Slot2::TAlienThemeInfo>(Model<ISlotGameModel>()->MainGame)->resetWildNum.at(colour));
    Play("wilds " + std::to_string(colour) + " 2");
    counts[colour] += 2;
    EXPECT_EQ(Counts(), counts);
  }
}
