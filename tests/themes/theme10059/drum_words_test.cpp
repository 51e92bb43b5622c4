// Two drums pay prizes and the coins on the reels. Their texts count up what they pay.

#include <numeric>
#include <regex>

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "flight.h"
#include "machine_fixture.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10059/define.h"
#include "ui/coins/coins.h"

// The expected texts on the screen, one line for each moment:
//   DRUMS | dialog | golden drum | big-win celebration
// "-" means hidden. Some words stand for amounts:
//   sum      what was paid so far
//   coins    one line for each coin on the reels, with the sum after this coin
//   prizes   one line for each prize of the drums, with the sum after this prize
//   all      the sum of all coins
//   DRUMS    two texts, of the blue and of the green drum
const std::string kPrizes =
    "DRUMS | sum | - | -\n"
    "DRUMS | prizes | - | -\n"
    "DRUMS | sum | - | there\n"
    "DRUMS | sum | - | -\n";
const std::string kIntoTheGoldenDrum =
    "DRUMS | sum |  | -\n"
    "DRUMS | - |  | -\n"
    "DRUMS | - | sum | -\n"
    "- | - | - | - | -\n";
// Returns `steps` with `drums` in place of DRUMS.
std::string WithDrums(const std::string& drums, const std::string& steps) {
  return std::regex_replace(steps, std::regex("DRUMS"), drums);
}

struct DrumSteps {
  const char* wish;
  std::set<int> drums;  // numbers of the drums that glow
  std::string steps;
  friend void PrintTo(const DrumSteps& beaten, std::ostream* out) { *out << beaten.wish; }
};
struct DrumWords_10059 : MachineFixture, testing::WithParamInterface<DrumSteps> {
  DrumWords_10059() : MachineFixture("1059") {}
  // Returns the prizes that the server has sent, in tenths of the bet.
  static std::map<std::string, std::vector<int>> Worths() {
    std::map<std::string, std::vector<int>> worths{{"sum", {0}}};
    for (const auto& reel : Model<ISlotGameModel>()->MainGame->wheel->reels)
      for (const int symbol : reel->symbols)
        if (symbol > Theme10059::kCoin) worths["coins"].push_back(symbol - Theme10059::kCoin);
    const auto own = OwnMessage<Slot2::TVuduvidAzuduBonusGame>(Model<ISlotGameModel>()->BonusGame);
    for (const auto& prizes : {own->thunderPrizeMultiFirst, own->thunderPrizeMultiSecond})
      for (const int prize : prizes) worths["prizes"].push_back(prize);
    return worths;
  }
  static std::string WithSums(const std::string& steps) {
    static const std::regex kWords("coins|prizes|sum");
    auto worths = Worths();
    std::string told;
    std::int64_t sum = 0;
    const std::vector<int>& coins = worths["coins"];
    const std::int64_t all =
        Model<ISlotGameModel>()->BonusGame->bet * std::accumulate(coins.begin(), coins.end(), 0) / 10;
    std::istringstream lines(std::regex_replace(steps, std::regex("all"), Coins::TransSymbolValue(all, 3)));
    for (std::string line; std::getline(lines, line);) {
      std::smatch word;
      if (!std::regex_search(line, word, kWords)) {
        told += line + "\n";
        continue;
      }
      for (const int worth : worths.at(word.str())) {
        const std::int64_t coins = Model<ISlotGameModel>()->BonusGame->bet * (sum += worth) / 10;
        told += word.prefix().str() + Coins::TransSymbolValue(coins, 3) + word.suffix().str() + "\n";
      }
    }
    return told;
  }
};
INSTANTIATE_TEST_SUITE_P(
    , DrumWords_10059,
    testing::Values(
        DrumSteps{"drums 0",
                  {},
                  "- | - | - |  | -\n"
                  "- | - | - | coins | -\n"
                  "- | - | - | - | -\n"},
        DrumSteps{"drums 1", {0}, WithDrums("- | -", kPrizes)},
        DrumSteps{"drums 4", {0, 1}, WithDrums("- | -", kPrizes + kIntoTheGoldenDrum)},
        DrumSteps{"drums 5", {0}, "coins | - | - | - | -\n" + WithDrums("all | -", kPrizes + kIntoTheGoldenDrum)},
        DrumSteps{"drums 6", {1}, "- | coins | - | - | -\n" + WithDrums("- | all", kPrizes + kIntoTheGoldenDrum)}));

TEST_P(DrumWords_10059, CountWhatTheServerNames) {
  const auto& [wish, drums, steps] = GetParam();
  Wish(wish);
  ScreenLog story{"DrumText0", "DrumText1", "ThunderText", "GoldDrumText", "bigPrize"};
  game.Tap("ButtonSpin");
  std::set<int> glowing;
  AdvanceUntil([&] {
    for (const int drum : {0, 1, 2})
      if (game.Sees("Drum" + std::to_string(drum) + "/Glow")) glowing.insert(drum);
    return IsIdle() || game.Sees("FGDrumText");
  });
  game.Wait(1);
  EXPECT_EQ(glowing, drums);
  EXPECT_THAT(story.ReadNew(), testing::StartsWith(WithSums("- | - | - | - | -\n" + steps)))
      << "a big win is celebrated again at the turn's end";
  EXPECT_FALSE(game.Sees("ThunderAnim"));
}

struct GoldenDrums_10059 : MachineFixture {
  GoldenDrums_10059() : MachineFixture("1059") {}
  std::string lamps = ".....\n";  // successive states of the lamps, from the server's replies
  std::vector<std::string> sums;  // total win after each free spin, from the server's replies
  msg::Sub<Slot2::TFreeGame> last;
  void Light(int count) {
    std::string now(std::size_t(count), 'x');
    now.resize(5, '.');
    if (!lamps.ends_with(now + "\n")) lamps += now + "\n";
  }
  void Watch() override {
    const auto free = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
    if (free && free.get() != last.get()) {
      if (last) Light(last->freeSpins - 1);  // a lamp goes out when a spin begins
      Light(free->freeSpins);
      if (const std::string now = Coins::TransSymbolValue(free->fgWin, 3); sums.empty() || sums.back() != now)
        sums.push_back(now);
      last = free;
    }
    if (game.Sees("PickGame"))
      for (const Node* const tile : game.Find("PickGame/Tiles").Children())
        if (Any(40) == 0) game.TapAt(Input::WorldToScreen(tile->WorldRect().Center()));
  }
};

TEST_F(GoldenDrums_10059, LightAllLampsOfTheFreeGamesAgain) {
  Wish("drums 0\nnothing\ndrum\nnothing\nnothing");
  ScreenLog story{"FGTimes{}"}, wins{"FGWinText"};
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Wait(1);
  EXPECT_EQ(story.ReadNew(), lamps);
  // Skips the numbers that are shown while the text counts up.
  std::istringstream shown(wins.ReadNew());
  std::size_t found = 0;
  for (std::string line; std::getline(shown, line);)
    if (found < sums.size() && line == sums[found]) ++found;
  EXPECT_EQ(found, sums.size()) << "the sum after spin " << found << " wasn't shown";
}

// Three UP signs raise all jackpots: each gets the name and the amount of the next higher one.
TEST_F(GoldenDrums_10059, ThreeSignsRaiseAllJackpots) {
  Wish("pick 0 4 1 4 0 4 1 0");
  game.Tap("ButtonSpin");
  game.Until("PickGame", 60);
  game.Wait(1);
  ScreenLog story{"JpNode/Tier0", "JpNode/Tier1", "JpNode/Tier2", "JpNode/Tier3", "JpNode/Tier4"};
  const std::string minor = game.Text("textJp1"), major = game.Text("textJp2");
  AdvanceUntil(
      // until the fourth jackpot has been raised to SUPER, the highest one
      [&] { return Watch(), game.Text("JpNode/Tier3") == "SUPER"; });
  game.Wait(1);
  EXPECT_EQ(story.ReadNew(),
            "MINI | MINOR | MAJOR | GRAND | SUPER\n"
            "MINOR | MINOR | MAJOR | GRAND | SUPER\n"
            "MINOR | MAJOR | MAJOR | GRAND | SUPER\n"
            "MINOR | MAJOR | GRAND | GRAND | SUPER\n"
            "MINOR | MAJOR | GRAND | SUPER | SUPER\n");
  EXPECT_EQ(game.Text("textJp0"), minor);
  EXPECT_EQ(game.Text("textJp1"), major);
  FinishTurn(false);
  game.Wait(1);
  EXPECT_THAT(story.ReadNew(), testing::EndsWith("MINI | MINOR | MAJOR | GRAND | SUPER\n"));
}

TEST_F(GoldenDrums_10059, AWildThatWinsGrowsOverItsReel) {
  for (const int row : {0, 1}) {
    PlayTurn("wild 2 " + std::to_string(row));
    for (int y = 0; y < SlotGame::instance->RowCount; ++y)
      EXPECT_EQ(SlotGame::instance->GetResultSymbol(2, y).SymbolId, Theme10059::kWild) << y;
  }
}

TEST_F(GoldenDrums_10059, ASymbolThrowsItsSparksIntoItsDrum) {
  int drum = -1;  // number of the drum to which a spark flies; -1: none
  const auto isThrown = [&] {
    for (int i = 0; i < 3; ++i)
      if (game.Sees("Spark" + std::to_string(i) + "(Clone)")) drum = i;
    return drum >= 0;
  };
  for (int spins = 0; spins < 30 && drum < 0; ++spins) {
    Wish("nothing");
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return isThrown() || IsIdle(); });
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
