// Which drums swell, and what they count up: first the coins on the reels, then one prize after the other.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "flight.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "story.h"
#include "themes/theme10059/define.h"
#include "ui/coins/coins.h"

struct DrumRow {
  const char* wish;
  std::set<int> drums;
  bool hasCoins, hasGold;
  friend void PrintTo(const DrumRow& row, std::ostream* out) { *out << row.wish; }
};
struct DrumWords_10059 : Spins, testing::WithParamInterface<DrumRow> {
  DrumWords_10059() : Spins("1059") {}
};
INSTANTIATE_TEST_SUITE_P(, DrumWords_10059,
                         testing::Values(DrumRow{"drums 0", {}, true, true}, DrumRow{"drums 1", {0}, false, false},
                                         DrumRow{"drums 4", {0, 1}, false, true}, DrumRow{"drums 5", {0}, true, true},
                                         DrumRow{"drums 6", {1}, true, true}));

// Coins are counted on the first drum, prizes in the dialog, and the golden drum takes what they come to.
TEST_P(DrumWords_10059, CountWhatTheServerNames) {
  const auto& [wish, drums, hasCoins, hasGold] = GetParam();
  Wish(wish);
  Story story{"DrumText0", "DrumText1", "ThunderText", "GoldDrumText", "bigPrize"};
  game.Tap("ButtonSpin");
  std::set<int> glowing;
  game.Until(
      [&] {
        PressOn();
        for (int drum = 0; drum < 3; ++drum)
          if (const std::string name = "Drum" + std::to_string(drum); game.Sees(name + "/Glow")) glowing.insert(drum);
        return IsIdle() || game.Sees("FGDrumText");
      },
      120);
  game.Wait(1);
  EXPECT_EQ(glowing, drums);

  const auto slot = Model<ISlotGameModel>();
  const auto own = Own<Slot2::TVuduvidAzuduBonusGame>(slot->BonusGame);
  std::string places[] = {"-", "-", "-", "-", "-"}, told;
  auto& [blue, green, dialog, gold, cheers] = places;
  const auto tell = [&] {
    for (const std::string& place : places) told += place + (&place == &cheers ? "\n" : " | ");
  };
  tell();
  std::int64_t tenths = 0;
  const auto won = [&] { return slot->BonusGame->bet * tenths / 10; };
  if (drums.empty()) gold = "", tell();
  for (const auto& reel : slot->MainGame->wheel->reels)
    for (const int symbol : reel->symbols) {
      if (!hasCoins || symbol <= Theme10059::kCoin) continue;
      tenths += symbol - Theme10059::kCoin;
      if (drums.empty())
        gold = Written(won());
      else
        places[*drums.begin()] = Coins::TransSymbolValue(won(), 3);
      tell();
    }
  if (!drums.empty()) {
    blue = green = "-", dialog = Written(won()), tell();
    for (const auto& prizes : {own->thunderPrizeMultiFirst, own->thunderPrizeMultiSecond})
      for (const int prize : prizes) tenths += prize, dialog = Written(won()), tell();
    cheers = "there", tell(), cheers = "-", tell();
    if (hasGold) gold = "", tell(), dialog = "-", tell(), gold = Written(won()), tell();
  }
  if (hasGold) dialog = gold = "-", tell();
  EXPECT_THAT(story.Told(), testing::StartsWith(told));  // a big win is celebrated again at the turn's end
  EXPECT_FALSE(game.Sees("ThunderAnim"));
}

struct GoldenDrums_10059 : Spins {
  GoldenDrums_10059() : Spins("1059") {}
  std::string lamps = ".....\n";  // as the server has told of them
  std::string won = "-\n";        // the same
  msg::Sub<Slot2::TFreeGame> last;
  void Light(int count) {
    std::string now(std::size_t(count), 'x');
    now.resize(5, '.');
    if (!lamps.ends_with(now + "\n")) lamps += now + "\n";
  }
  void Watch() override {
    const auto free = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
    if (free && free.get() != last.get()) {
      if (last) Light(last->freeSpins - 1);  // the one that turns
      Light(free->freeSpins);
      if (const std::string now = Written(free->fgWin) + "\n"; !won.ends_with("\n" + now)) won += now;
      last = free;
    }
    if (game.Sees("PickGame"))
      for (const Node* const tile : game.Find("PickGame/Tiles").Children())
        if (Any(40) == 0) game.TapAt(Input::WorldToScreen(tile->WorldRect().Center()));
  }
};

TEST_F(GoldenDrums_10059, LightAllLampsOfTheFreeGamesAgain) {
  Wish("drums 0\nnothing\ndrum\nnothing\nnothing");
  Story story{"FGTimes{}"}, wins{"FGWinText"};
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Wait(1);
  EXPECT_EQ(story.Told(), lamps);
  EXPECT_EQ(wins.Told(), won + "-\n");
}

// One row after the other looks like the next one, and is worth as much.
TEST_F(GoldenDrums_10059, ThreeSignsRaiseAllJackpots) {
  Wish("pick 0 4 1 4 0 4 1 0");
  game.Tap("ButtonSpin");
  game.Until("PickGame", 60);
  game.Wait(1);
  std::string names[] = {"MINI", "MINOR", "MAJOR", "GRAND", "SUPER"};
  Story story{"JpNode/Tier0", "JpNode/Tier1", "JpNode/Tier2", "JpNode/Tier3", "JpNode/Tier4"};
  const std::string minor = game.Text("textJp1"), major = game.Text("textJp2");
  std::string told, mini, second;
  const auto tell = [&] {
    for (const std::string& name : names) told += name + (&name == &names[4] ? "\n" : " | ");
  };
  tell();
  game.Until([&] { return PressOn(), Watch(), game.Sees("UIJPDialog_10059"); }, 120);
  mini = game.Text("textJp0"), second = game.Text("textJp1");
  for (int row = 0; row < 4; ++row) names[row] = names[row + 1], tell();
  EXPECT_EQ(story.Told(), told);
  EXPECT_EQ(mini, minor);
  EXPECT_EQ(second, major);
  FinishTurn(false);
  game.Wait(1);
  EXPECT_THAT(story.Told(), testing::EndsWith("MINI | MINOR | MAJOR | GRAND | SUPER\n"));
}

TEST_F(GoldenDrums_10059, AWildThatWinsGrowsOverItsReel) {
  for (const int row : {0, 1}) {
    PlayTurn("wild 2 " + std::to_string(row));
    for (int y = 0; y < SlotGame::instance->RowCount; ++y)
      EXPECT_EQ(SlotGame::instance->GetResultSymbol(2, y).SymbolId, Theme10059::kWild) << y;
  }
}

TEST_F(GoldenDrums_10059, ASymbolThrowsItsSparksIntoItsDrum) {
  int drum = -1;  // the first that any lands for
  const auto isThrown = [&] {
    for (int i = 0; i < 3; ++i)
      if (game.Sees("Spark" + std::to_string(i) + "(Clone)")) drum = i;
    return drum >= 0;
  };
  for (int spins = 0; spins < 30 && drum < 0; ++spins) {
    Wish("nothing");
    game.Tap("ButtonSpin");
    game.Until([&] { return PressOn(), isThrown() || IsIdle(); }, 60);
  }
  ASSERT_GE(drum, 0);
  const std::string number = std::to_string(drum);
  const Flight spark(game, "Spark" + number + "(Clone)");
  const SlotGame& board = *SlotGame::instance;
  bool isFromSymbol = false;
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < board.RowCount; ++y)
      isFromSymbol |= board.gameResult.GetSymbolValue(x, y) == Theme10059::kDrumSymbols[drum] &&
                      board.GetCell(x, y)->WorldRect().Contains(spark.from);
  EXPECT_TRUE(isFromSymbol);
  EXPECT_TRUE(game.Find("Drum" + number).WorldRect().Contains(spark.to));
}
