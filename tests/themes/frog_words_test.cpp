// The frogs' signs say how well the server has fed them, and only those who are called sing in the free games.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "story.h"

struct FrogWords : Spins {
  FrogWords() : Spins("1051") {}
};

TEST_F(FrogWords, SignsFollowWhatTheyHaveEaten) {
  for (const char* const wish : {"items 1 2 3 8", "items 7 8", "items 7 8", "items 7 8"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    float size = 0;  // of what lies on the reels for them
    int frames = 0, most = 0;
    game.Until(
        [&] {
          const float now = game.Sees("Flights/Treat") ? game.Find("Flights/Treat").scale.x : 0;
          frames = now > 0 && now < 0.9F && now == size ? frames + 1 : 0;
          size = now, most = std::max(most, frames);
          return PressOn(), IsIdle();
        },
        120);
    EXPECT_LT(most, 10) << "a treat stays small";
    game.Wait(8);  // the white one's wheel takes its time
    const auto own = Own<Slot2::TZevezoDavuderThemeInfo>(Model<ISlotGameModel>()->MainGame);
    const auto record = std::ranges::find_if(
        own->collectInfo, [](const auto& one) { return one->bet == System<IBetSystem>()->GetCurBet(); });
    ASSERT_NE(record, own->collectInfo.end());
    std::vector<std::string> signs;
    for (int frog = 0; frog < 4; ++frog) signs.push_back(game.Text("Frog" + std::to_string(frog) + "/Value"));
    EXPECT_EQ(signs[0], std::to_string((*record)->spinTimes));
    EXPECT_EQ(signs[1], "+" + std::to_string((std::ranges::max((*record)->jackpotStatus) - 10) * 10) + "%");
    EXPECT_EQ(signs[2], "X" + std::to_string((*record)->wildMulti));
    EXPECT_EQ(signs[3], "+" + std::to_string((*record)->wheelStatus));
  }
}

TEST_F(FrogWords, OnlyThoseWhoAreCalledSing) {
  Wish("frogs 1 3");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("TextFreeGame"); }, 120);
  game.Wait(2);
  for (int frog = 0; frog < 4; ++frog)
    EXPECT_EQ(game.Sees("Frog" + std::to_string(frog) + "/Glow"), frog == 0 || frog == 2) << frog;
}

TEST_F(FrogWords, TheirDialogShowsThemAndHowOftenWildsPay) {
  for (const auto& [wish, singers] : {std::pair("frogs 2", ".x."), {"frogs 1 3", "x.x"}}) {
    Story story{"UIFreeInDialog_10051/Singer{}", "UIFreeInDialog_10051/Words2"};
    const std::string times = game.Text("Frog2/Value");
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Until("UIFreeInDialog_10051", 60);
    FinishTurn(false);
    const std::string wilds = singers[2] == 'x' ? "WILDS " + times : "-";
    EXPECT_THAT(story.Told(), testing::StartsWith(std::string("- | -\n") + singers + " | " + wilds + "\n"));
  }
}

TEST_F(FrogWords, TheirWheelsSayWhatTheyBring) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const std::pair<const char*, std::string> kCases[] = {
      {"wheel 5 20 1004",
       "SPIN THE WHEEL!\nYOU WIN " + Written(5 * bet) + "\nYOU WIN " + Written(20 * bet) + "\nFREE GAMES!\n"},
      {"frogs 1 3\nwheel 103", "A FROG OR MORE SPINS!\n+3 FREE GAMES!\n"},
      {"frogs 1 2 3\nwheel 101", "MORE SPINS!\n+1 FREE GAME!\n"}};
  for (const auto& [wish, words] : kCases) {
    SCOPED_TRACE(wish);
    Story story{"WheelTitle"};
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    EXPECT_THAT(story.Told(), testing::StartsWith("-\n" + words + "-\n"));
  }
}

// The next answer comes while they still stand.
TEST_F(FrogWords, MarksStandUnderTheJackpotsThatTheyBringNearer) {
  Wish("marks 0\nfrogs 2\nitems 11 12\nitems 11 13\nitems 12 13 13\nnothing");
  const auto lit = [&] {
    std::vector<int> counts;
    for (int row = 0; row < 4; ++row) {
      int& count = counts.emplace_back();
      for (const Node* const mark : game.Find("Marks" + std::to_string(row)).Children())
        count += mark->Child(0)->ActiveSelf();
    }
    return counts;
  };
  msg::Sub<Slot2::TFreeGame> last;
  std::vector<int> told;
  std::set<std::vector<int>> all;
  for (int turn = 0; turn < 2; ++turn) {
    game.Tap("ButtonSpin");
    game.Until(
        [&] {
          PressOn();
          const auto now = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
          if (!now || now.get() == last.get()) return IsIdle();
          if (last) EXPECT_EQ(lit(), told);
          last = now;
          const auto counts = Own<Slot2::TZevezoDavuderFreeGame>(now)->jackpotCollect;
          told.assign(counts.begin(), counts.begin() + 4);
          all.insert(told);
          return false;
        },
        300);
  }
  EXPECT_GT(all.size(), 2U);
}
