// Four frogs eat treats from the reels. Each treat improves a frog's feature, and a sign shows how good the feature is.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "flight.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct FrogWords_10051 : MachineFixture {
  FrogWords_10051() : MachineFixture("1051") {}
};

TEST_F(FrogWords_10051, SignsShowHowMuchTheFrogsHaveEaten) {
  for (const char* const wish : {"items 1 2 3 8", "items 7 8", "items 7 8", "items 7 8"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    float size = 0;  // scale of a treat (food for the frogs) on the reels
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
    game.Wait(8);  // until the wheel has shown its improved sectors
    const auto own = OwnMessage<Slot2::TZevezoDavuderThemeInfo>(Model<ISlotGameModel>()->MainGame);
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

TEST_F(FrogWords_10051, OnlyFrogsThatAreCalledSing) {
  Wish("frogs 1 3");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextFreeGame");
  game.Wait(2);
  for (int frog = 0; frog < 4; ++frog) {
    const std::string name = "Frog" + std::to_string(frog);
    EXPECT_EQ(game.Find(name + "/Seat").anchoredPosition.y < 0, frog == 1) << frog;  // the white frog never sleeps
    EXPECT_FALSE(game.Sees(name + "/Glow")) << frog;
  }
}

TEST_F(FrogWords_10051, TheDialogShowsTheSingersAndTheWildsMultiplier) {
  for (const auto& [wish, singers] : {std::pair("frogs 2", ".x."), {"frogs 1 3", "x.x"}}) {
    ScreenLog story{"UIFreeInDialog_10051/Singer{}", "UIFreeInDialog_10051/Words2"};
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Until("UIFreeInDialog_10051", 60);
    // The sign shows the multiplier of wilds, which may have risen in this spin.
    const std::string times = game.Text("Frog2/Value");
    FinishTurn(false);
    const std::string wilds = singers[2] == 'x' ? "WILDS " + times : "-";
    EXPECT_THAT(story.ReadNew(), testing::StartsWith(std::string("- | -\n") + singers + " | " + wilds + "\n"));
  }
}

TEST_F(FrogWords_10051, WheelsNameWhatTheyBring) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const std::pair<const char*, std::string> kCases[] = {
      {"wheel 5 20 1004", "SPIN THE WHEEL!\nYOU WIN " + CoinsOnScreen(5 * bet) + "\nONE MORE SPIN!\nYOU WIN " +
                              CoinsOnScreen(20 * bet) + "\nONE MORE SPIN!\nFREE GAMES!\n"},
      {"frogs 1 3\nwheel 103", "A FROG OR MORE SPINS!\n+3 FREE GAMES!\n"},
      {"frogs 1 2 3\nwheel 101", "MORE SPINS!\n+1 FREE GAME!\n"}};
  for (const auto& [wish, words] : kCases) {
    SCOPED_TRACE(wish);
    ScreenLog story{"WheelTitle"};
    PlayTurn(wish);
    EXPECT_THAT(story.ReadNew(), testing::StartsWith("-\n" + words + "-\n"));
  }
}

// Marks are symbols that count towards jackpots. After each free game, the screen must show the server's counts.
TEST_F(FrogWords_10051, MarksCountTowardsTheirJackpots) {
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
    AdvanceUntil([&] {
      const auto now = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
      if (!now || now.get() == last.get()) return IsIdle();
      if (last) EXPECT_EQ(lit(), told);
      last = now;
      const auto counts = OwnMessage<Slot2::TZevezoDavuderFreeGame>(now)->jackpotCollect;
      told.assign(counts.begin(), counts.begin() + 4);
      all.insert(told);
      return false;
    });
  }
  EXPECT_GT(all.size(), 2U);
}

TEST_F(FrogWords_10051, ATreatFliesToTheFrogThatEatsIt) {
  for (const auto& [wish, frog] :
       {std::pair("items 1", "Frog0"), {"items 2", "Frog1"}, {"items 3", "Frog2"}, {"items 8", "Frog3"}}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    const Flight treat(game, "Flights/Treat");
    const auto own = OwnMessage<Slot2::TZevezoDavuderThemeInfo>(Model<ISlotGameModel>()->MainGame);
    for (int x = 0; x < 5; ++x)
      for (int y = 0; y < 3; ++y)
        if (own->scatterItemList->reels[std::size_t(x)]->symbols[std::size_t(y)] != 0) {
          const Vec3 cell = SlotGame::instance->GetCell(x, y)->Position();
          EXPECT_LT(std::hypot(treat.from.x - cell.x, treat.from.y - cell.y), 5);
        }
    EXPECT_TRUE(game.Find(frog).WorldRect().Contains(treat.to));
    FinishTurn(false);
  }
}

TEST_F(FrogWords_10051, TheGoldenFrogRaisesJackpotsAndTheWhiteOneItsWheel) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const auto record = [&] {
    const auto own = OwnMessage<Slot2::TZevezoDavuderThemeInfo>(Model<ISlotGameModel>()->MainGame);
    return *std::ranges::find_if(own->collectInfo, [&](const auto& one) { return one->bet == bet; });
  };
  const auto amounts = [&] {
    std::vector<std::int64_t> all;
    for (const std::string row : {"0", "1", "2", "3"}) {
      std::string text = game.Text("textJp" + row);
      std::erase(text, ',');
      all.push_back(std::stoll(text));
    }
    return all;
  };
  const std::vector<std::int64_t> first = amounts();
  // the jackpots' values at the start, of which some may already be raised
  const std::vector<int> raisedTo = record()->jackpotStatus;
  ScreenLog story{"More"};
  std::string told = "-\n";
  for (int turn = 0; turn < 4; ++turn) {
    const std::vector<int> before = record()->wheelConfig, tenths = record()->jackpotStatus;
    Wish(turn < 2 ? "items 2 2 2 2 2" : "items 8 8 8 8 8");
    game.Tap("ButtonSpin");
    std::ptrdiff_t flying = 0;  // number of treats (food for a frog) that fly to prizes, and raise them
    AdvanceUntil([&, end = Time::RealNow() + 12] {
      const auto& above = UIKit::Root().GetTransform(UILevel::PopUI)->Children();
      flying = std::max(flying, std::ptrdiff_t(std::ranges::count_if(
                                    above, [](const Node* node) { return node->name.starts_with("Treat"); })));
      return Time::RealNow() > end && IsIdle();
    });
    std::ptrdiff_t raised = 0;
    for (std::size_t i = 0; i < first.size(); ++i) raised += record()->jackpotStatus[i] != tenths[i];
    EXPECT_EQ(flying, raised);
    for (std::size_t i = 0; i < first.size(); ++i)
      EXPECT_EQ(amounts()[i], first[i] / raisedTo[i] * record()->jackpotStatus[i]) << i;
    const std::vector<int> now = record()->wheelConfig;
    std::string better;  // text for the last prize that has risen
    for (std::size_t i = 0; i < now.size(); ++i)
      if (now[i] != before[i])
        better =
            (now[i] > 1000 ? "ONE MORE FROG!" : "+" + Coins::TransGoldValue((now[i] - before[i]) * bet, 3)) + "\n-\n";
    told += better;
  }
  EXPECT_GT(std::ranges::max(record()->jackpotStatus), 10);
  EXPECT_GT(told.size(), 2U);
  EXPECT_EQ(story.ReadNew(), told);
}

TEST_F(FrogWords_10051, WildsInTheRedFrogsGamesShowTheirMultiplier) {
  constexpr int kWild = 1002;
  TextSteps dialog, wilds;
  for (bool hasWilds = false; !hasWilds;) {  // repeats free games until a wild with a multiplier has landed
    PlayTurn("levels 9 10 8 0");
    Wish("frogs 3");
    game.Tap("ButtonSpin");
    AdvanceUntil([&] {
      if (game.Sees("UIFreeInDialog_10051/Words2")) Add(dialog, game.Text("UIFreeInDialog_10051/Words2"));
      if (!game.Sees("TextFreeGame")) return IsIdle();
      if (game.Sees("Times")) Add(wilds, game.Text("Times"));
      if (const auto wheel = Model<ISlotGameModel>()->FreeGame->wheel)
        for (const auto& reel : wheel->reels) hasWilds |= std::ranges::count(reel->symbols, kWild) > 0;
      return false;
    });
  }
  EXPECT_EQ(dialog, TextSteps{"WILDS X8"});
  EXPECT_EQ(wilds, TextSteps{"X8"});
}

// A frog glows when its feature starts.
TEST_F(FrogWords_10051, FrogsThatBringAGameGlow) {
  for (const auto& [wish, glow] : {std::pair("wheel 5 1004", "...x\n"), {"frogs 2 3", ".xx.\n"}}) {
    ScreenLog story{"Frog{}/Glow"};
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return game.Sees("WheelTitle") || game.Sees("UIFreeInDialog_10051"); });
    EXPECT_THAT(story.ReadNew(), testing::StartsWith(std::string("....\n") + glow)) << wish;
    // The small wheel is hidden while the large one is shown.
    if (game.Sees("WheelTitle")) EXPECT_FALSE(game.Sees("SmallFace"));
    FinishTurn(false);
    EXPECT_TRUE(game.Sees("SmallFace"));
  }
}
