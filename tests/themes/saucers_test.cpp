// The saucers count wilds of their colours.

#include "api/slot.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "story.h"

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
  std::set<std::string> shining;  // saucers, during free games
  void Watch() override {
    if (game.Sees("TextFreeGame") && SlotGame::instance->InSpin) {
      std::string row;
      for (int i = 0; i < 4; ++i) row += game.Sees("Glow" + std::to_string(i)) ? 'x' : '.';
      shining.insert(row);
    }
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

TEST_F(SaucerCounts, FreeGamesBelongToOneSaucer) {
  const std::string kPictures[] = {"", "fills_2 | symbol_1006", "fills_3 | symbol_1007", "fills_4 | symbol_1008"};
  const std::string kShines[] = {"", ".x..", "..x.", "...x"};
  for (const int colour : {1, 2, 3}) {
    SCOPED_TRACE(colour);
    shining.clear();
    Story dialog{"UIFgDialog_10023/Bringer", "UIFgDialog_10023/Wild"}, glows{"Glow{}"};
    Play("free game " + std::to_string(colour) + " 3");
    EXPECT_THAT(dialog.Told(), testing::StartsWith("- | -\n" + kPictures[colour] + "\n- | -\n"));
    EXPECT_EQ(shining, (std::set<std::string>{"....", kShines[colour]}));  // while it brings wilds it isn't there
    EXPECT_THAT(glows.Told(), testing::EndsWith("\n....\n"));
  }
}
