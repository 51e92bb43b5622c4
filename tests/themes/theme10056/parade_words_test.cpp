// Cards on which the player chooses free games, and a small game in which the player picks jackpots.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/theme10056/drum_parade.h"
#include "screen_log.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct ParadeWords_10056 : MachineFixture, testing::WithParamInterface<int> {
  ParadeWords_10056() : MachineFixture("1056") {}
};
struct ParadePick_10056 : MachineFixture {
  ParadePick_10056() : MachineFixture("1056") {}
  void Watch() override {
    if (game.Sees("PickGame"))
      for (const Node* const tile : game.Find("PickGame/Tiles").Children())
        if (Any(40) == 0) game.TapAt(Input::WorldToScreen(tile->WorldRect().Center()));
  }
};
INSTANTIATE_TEST_SUITE_P(, ParadeWords_10056, testing::Values(0, 2));

TEST_P(ParadeWords_10056, ACardBringsTheSpinsAndRowsThatItNames) {
  const std::string card = std::to_string(GetParam());
  Wish("choice 2");
  game.Tap("ButtonSpin");
  game.Until([&] { return game.Sees("ChoiceNews") && game.Text("ChoiceNews") == "CHOOSE YOUR FREE GAMES"; }, 120);
  const std::string spins = game.Text("Spins" + card), rows = game.Text("Rows" + card);
  ScreenLog shades{"SpinsShade{}", "RowsShade{}", "ChooseEffect{}", "MysteryShade"};
  game.Tap("Choice" + card);
  game.Until([] { return Model<ISlotGameModel>()->HasFreeGame && !Model<ISlotGameModel>()->HasPickGame; }, 60);
  game.Wait(0.5);
  const auto free = Model<ISlotGameModel>()->FreeGame;
  EXPECT_EQ(std::to_string(free->totalFreeSpins), spins);
  std::string others = "xxxx", chosen = ".....";
  others[std::size_t(GetParam())] = '.', chosen[std::size_t(GetParam())] = 'x';
  EXPECT_THAT(shades.ReadNew(),
              testing::StartsWith(".... | .... | ..... | -\n" + others + " | " + others + " | " + chosen));
  EXPECT_EQ(std::to_string(DrumParade::RowsOfBoard(OwnMessage<Slot2::TVeraderOvuzuFreeGame>(free)->reelSize)) + " ROWS",
            rows);
}

// Rosettes are the scatter symbols that win free games. Golden ones add rows, and green ones let the reels grow.
TEST_F(ParadePick_10056, CardsNameTheGamesOfTheRosettes) {
  constexpr const char* kNews = "CHOOSE YOUR FREE GAMES";
  const std::string low = "15 3 ROWS 243 WAYS\n10 4 ROWS 1,024 WAYS\n5 5 ROWS 3,125 WAYS\n3 6 ROWS 7,776 WAYS\n",
                    high = "15 4 ROWS 1,024 WAYS\n10 5 ROWS 3,125 WAYS\n5 6 ROWS 7,776 WAYS\n3 8 ROWS 32,768 WAYS\n",
                    lowGrows = "15 3+ ROWS THEY GROW\n10 4+ ROWS THEY GROW\n5 5+ ROWS THEY GROW\n3 6+ ROWS THEY GROW\n",
                    highGrows =
                        "15 4+ ROWS THEY GROW\n10 5+ ROWS THEY GROW\n5 6+ ROWS THEY GROW\n3 8+ ROWS THEY GROW\n";
  const std::tuple<std::string, std::string, TextSteps> kLevels[] = {
      {"choice 1", low, {}},
      {"choice 2", high, {"MORE ROWS!"}},
      {"choice 3", lowGrows, {"REELS GROW WITH EACH SPIN!"}},
      {"choice 4", highGrows, {"MORE ROWS!", "REELS GROW WITH EACH SPIN!"}}};
  for (const auto& [wish, cards, told] : kLevels) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    TextSteps news;
    game.Until(
        [&] {
          if (game.Sees("ChoiceNews")) Add(news, game.Text("ChoiceNews"));
          return !news.empty() && news.back() == kNews;
        },
        120);
    EXPECT_EQ(TextSteps(news.begin() + 1, news.end() - 1), told);
    std::string seen;
    for (const std::string card : {"0", "1", "2", "3"})
      seen += game.Text("Spins" + card) + " " + game.Text("Rows" + card) + " " + game.Text("Ways" + card) + "\n";
    EXPECT_EQ(seen, cards);
    game.Wait(0.5);
    game.Tap("Choice3");  // the card with the fewest spins
    FinishTurn(false);
  }
}

TEST_F(ParadePick_10056, AMysteryIsDrawnByTwoRoulettes) {
  Wish("choice 2");
  game.Tap("ButtonSpin");
  game.Until([&] { return game.Sees("ChoiceNews") && game.Text("ChoiceNews") == "CHOOSE YOUR FREE GAMES"; }, 120);
  game.Wait(0.5);
  ScreenLog story{"query1", "query2", "MysteryShade", "ChooseEffect{}"};
  game.Tap("Choice4");
  // This card wins a random number of spins and of rows. Both are drawn from the numbers on four other cards. Numbers
  // that aren't drawn are shaded ("x").
  std::string spinsShade, rowsShade;
  game.Until(
      [&] {
        if (!game.Sees("query2")) return true;
        spinsShade = rowsShade = "";
        for (const std::string card : {"0", "1", "2", "3"}) {
          spinsShade += game.Sees("SpinsShade" + card) ? 'x' : '.';
          rowsShade += game.Sees("RowsShade" + card) ? 'x' : '.';
        }
        return false;
      },
      60);
  const auto free = Model<ISlotGameModel>()->FreeGame;
  const int rows = DrumParade::RowsOfBoard(OwnMessage<Slot2::TVeraderOvuzuFreeGame>(free)->reelSize);
  const std::string spins = std::to_string(free->totalFreeSpins) + " SPINS", high = std::to_string(rows) + " ROWS";
  EXPECT_EQ(story.ReadNew(),
            "? SPINS | ? ROWS | - | .....\n"
            "? SPINS | ? ROWS | - | ....x\n" +
                spins + " | ? ROWS | - | ....x\n" + spins + " | " + high + " | - | ....x\n");
  const auto lit = [](const std::map<int, std::string>& cards, int drawn) { return cards.at(drawn); };
  EXPECT_EQ(spinsShade, lit({{15, ".xxx"}, {10, "x.xx"}, {5, "xx.x"}, {3, "xxx."}}, free->totalFreeSpins));
  EXPECT_EQ(rowsShade, lit({{4, ".xxx"}, {5, "x.xx"}, {6, "xx.x"}, {8, "xxx."}}, rows));
}

TEST_F(ParadePick_10056, ReelsGrowWithEachSpin) {
  Wish("choice 3\nrows 4 4 5 5 6\nrows 4 6 8 10 10");
  game.Tap("ButtonSpin");
  game.Until([&] { return game.Sees("ChoiceNews") && game.Text("ChoiceNews") == "CHOOSE YOUR FREE GAMES"; }, 120);
  game.Wait(0.5);
  game.Tap("Choice0");
  TextSteps rims;
  AdvanceUntil([&] {
    if (game.Sees("Rim")) Add(rims, game.Find("Rim").Get<Image>()->sprite->name);
    return rims.size() > 3;
  });
  EXPECT_EQ(rims, (TextSteps{"rim_5x3", "rim_3+3+3+3+3", "rim_4+4+5+5+6", "rim_4+6+8+10+10"}));
}

TEST_F(ParadePick_10056, AJackpotOfTheLastFreeSpinIsCelebratedBeforeTheirSum) {
  Wish("choice 1\nnothing\nnothing\npick 0");
  game.Tap("ButtonSpin");
  game.Until([&] { return game.Sees("ChoiceNews") && game.Text("ChoiceNews") == "CHOOSE YOUR FREE GAMES"; }, 120);
  game.Wait(0.5);
  game.Tap("Choice3");
  bool isCelebrated = false;
  AdvanceUntil([&] {
    if (game.Sees("PickGame")) Watch();
    isCelebrated = !game.Sees("PickGame") && (isCelebrated || game.Sees("UIBigWin"));
    return game.Sees("Effect_Theme10056_FG_Dialog_out");
  });
  EXPECT_TRUE(isCelebrated);
  FinishTurn(false);
}

TEST_F(ParadePick_10056, SuperTakesThePlaceOfGrand) {
  for (const auto& [wish, face, other, dialog] :
       {std::tuple("pick 3", "Face3", "Face4", "Effect_Theme10056_Dialog_JP_GRAND"),
        {"pick 3 1", "Face4", "Face3", "Effect_Theme10056_Dialog_JP_GRAND_SUPER"}}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    const auto open = [&](const char* name) {
      int count = 0;
      for (const Node* const tile : game.Find("PickGame/Tiles").Children()) {
        const Node* const picture = tile->FindDeep(name);
        count += picture && picture->Active();
      }
      return count;
    };
    int most = 0, others = 0;
    AdvanceUntil([&] {
      if (!game.Sees("PickGame")) return false;
      Watch();
      most = std::max(most, open(face));
      others = std::max(others, open(other));
      return game.Sees(dialog);
    });
    EXPECT_EQ(most, 3);
    EXPECT_EQ(others, 0);
    FinishTurn(false);
  }
}

TEST_F(ParadePick_10056, OneDrumAfterTheOtherMarchesToTheFront) {
  const auto front = [&] {
    int nearest = 0;
    for (int drum = 1; drum < 3; ++drum)
      if (game.Find("MarchingDrum" + std::to_string(drum)).scale.x >
          game.Find("MarchingDrum" + std::to_string(nearest)).scale.x)
        nearest = drum;
    return nearest;
  };
  std::vector<int> fronts{front()};
  for (const double end = Time::RealNow() + 26; Time::RealNow() < end; game.Wait(1))
    if (front() != fronts.back()) fronts.push_back(front());
  EXPECT_THAT(fronts, testing::ElementsAre(0, 2, 1, 0));  // three drums take turns in front
}

// A super pick raises the jackpots one by one. Jackpots that can't be won are dim.
TEST_F(ParadePick_10056, TheSuperPickRaisesAllJackpots) {
  const auto isDim = [&](int row) {
    const auto* const group = game.Find("JpNode/Row" + std::to_string(row)).Get<CanvasGroup>();
    return group && group->alpha < 0.5F;
  };
  for (const bool isSuper : {false, true}) {
    SCOPED_TRACE(isSuper);
    Wish(isSuper ? "pick 0 1" : "pick 0");
    game.Tap("ButtonSpin");
    game.Until("PickGame", 60);
    const auto& shown = Model<ISlotGameModel>()->BonusGame->jpShow;
    const std::int64_t mini = shown[0]->jpWin, minor = shown[1]->jpWin;
    ScreenLog story{"SuperRise", "JpNode/textJp0", "JpNode/textJp1", "PickTold"};
    game.Wait(10);
    const auto step = [&](const char* rises, int of0, int of1) {
      return std::string(rises) + " | " + CoinsOnScreen(mini * of0) + " | " + CoinsOnScreen(minor * of1) +
             (isSuper ? " | ALL JACKPOTS ARE RAISED!\n" : " | THREE ALIKE WIN THEIR JACKPOT\n");
    };
    const std::string deals = "- | " + CoinsOnScreen(mini) + " | " + CoinsOnScreen(minor) + " | -\n";
    EXPECT_EQ(story.ReadNew(), deals + step("-", 1, 1) +
                                   (!isSuper ? ""
                                             : step("JACKPOTS RISE!", 1, 1) + step("JACKPOTS RISE!", 2, 1) +
                                                   step("JACKPOTS RISE!", 2, 2) + step("-", 2, 2)));
    EXPECT_EQ(isDim(3), isSuper);
    EXPECT_EQ(isDim(4), !isSuper);
    FinishTurn(false);
  }
}
