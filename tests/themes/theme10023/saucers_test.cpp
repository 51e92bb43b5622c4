// Saucers above the reels count wilds. In free games, the saucers throw wilds onto the reels.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct SaucerCounts_10023 : MachineFixture {
  SaucerCounts_10023() : MachineFixture("1023") {}
  std::string promised;  // number of wilds in the dialog before the free games

  std::vector<int> Counts() const {
    std::vector<int> counts;
    for (int i = 0; i < 4; ++i) counts.push_back(std::stoi(game.Text("Count" + std::to_string(i))));
    return counts;
  }
  void Play(const std::string& wish) {
    promised.clear();
    PlayTurn(wish);
  }
  // Returns the wilds on the board, and the text on each.
  static std::map<Cell, std::string> Brought() {
    std::map<Cell, std::string> all;
    const SlotGame& board = *SlotGame::instance;
    for (int x = 0; x < int(board.Reels.size()); ++x)
      for (int y = 0; y < board.RowCount; ++y)
        if (const Node* const wild = board.LineAnim()->GetAnim(x, y, UILineAnimType::SymbolAfter3))
          all[{x, y}] = Shown::Words(*wild, "Times");
    return all;
  }
  static std::map<Cell, std::string> ToldIn(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list) {
    std::map<Cell, std::string> all;
    for (const auto& wild : list)
      all[{wild->pos->x, wild->pos->y}] = wild->value > 1 ? "x" + std::to_string(*wild->value) : "";
    return all;
  }
  bool isTurning = false;
  int landed = 0;                       // number of free games whose reels have stopped
  std::map<Cell, std::string> dropped;  // wilds that were on the board while the reels turned
  void CompareWilds() {
    const bool isFree = game.Sees("TextFreeGame");
    if (isFree && SlotGame::instance->InSpin) dropped = Brought();
    if (!std::exchange(isTurning, isFree && SlotGame::instance->InSpin) || isTurning || !isFree) return;
    EXPECT_EQ(dropped, ToldIn(OwnMessage<Slot2::TAlienFreeGame>(Model<ISlotGameModel>()->FreeGame)->fgWildStickyPos));
    ++landed;
  }

  // Returns a sign for each saucer:
  //   "x"  glows
  //   "."  faint
  //   "o"  as in the base game
  //   " "  not in its place
  std::string Saucers() const {
    std::string row;
    for (int i = 0; i < 4; ++i) {
      const std::string number = std::to_string(i);
      const auto* const group =
          game.Sees("Saucer" + number) ? game.Find("Saucer" + number).Get<CanvasGroup>() : nullptr;
      row += !group ? ' ' : game.Sees("Glow" + number) ? 'x' : group->alpha < 1 ? '.' : 'o';
    }
    return row;
  }
  std::set<std::string> shining;  // results of Saucers() while free games turned
  void Watch() override {
    CompareWilds();
    if (game.Sees("TextFreeGame") && SlotGame::instance->InSpin) shining.insert(Saucers());
    if (promised.empty() && game.Sees("UIFgDialog_10023/Wilds")) promised = game.Text("UIFgDialog_10023/Wilds");
  }
};

TEST_F(SaucerCounts_10023, GrowWithWildsAndStartAgainOnceTheyAreDropped) {
  const char* const kBrings[] = {"blue 5", "free game 1 8", "free game 2 9", "free game 3 10"};
  const char* const kPromises[] = {"", "x 8", "x 9", "x 10"};
  for (std::size_t colour = 0; colour < std::size(kBrings); ++colour) {
    SCOPED_TRACE(kBrings[colour]);
    Play(kBrings[colour]);
    EXPECT_EQ(promised, kPromises[colour]);
    std::vector<int> counts = Counts();
    EXPECT_EQ(counts[colour],
              OwnMessage<Slot2::TAlienThemeInfo>(Model<ISlotGameModel>()->MainGame)->resetWildNum.at(colour));
    Play("wilds " + std::to_string(colour) + " 2");
    counts[colour] += 2;
    EXPECT_EQ(Counts(), counts);
  }
}

TEST_F(SaucerCounts_10023, FreeGamesBelongToOneSaucer) {
  const std::string kPictures[] = {"", "fills_2 | symbol_1006", "fills_3 | symbol_1007", "fills_4 | symbol_1008"};
  const std::string kShines[] = {"", ".x..", "..x.", "...x"}, kAway[] = {"", ". ..", ".. .", "... "};
  for (const int colour : {1, 2, 3}) {
    SCOPED_TRACE(colour);
    shining.clear();
    ScreenLog dialog{"UIFgDialog_10023/Bringer", "UIFgDialog_10023/Wild"}, glows{"Glow{}"};
    Play("free game " + std::to_string(colour) + " 3");
    EXPECT_THAT(dialog.ReadNew(), testing::StartsWith("- | -\n" + kPictures[colour] + "\n- | -\n"));
    // One saucer glows ("x"). Its place is empty (" ") while it flies over the reels.
    EXPECT_EQ(shining, (std::set<std::string>{kShines[colour], kAway[colour]}));
    EXPECT_EQ(Saucers(), "oooo");
    EXPECT_THAT(glows.ReadNew(), testing::EndsWith("\n....\n"));
  }
}

TEST_F(SaucerCounts_10023, EachFreeGameDropsWildsUntilNoneIsLeft) {
  ScreenLog count{"Count3"};
  Play("free game 3 9");  // the golden saucer (3) throws nine wilds (9) onto the reels, in six free games
  EXPECT_EQ(landed, 6);
  EXPECT_THAT(count.ReadNew(), testing::EndsWith("\n9\n8\n7\n6\n5\n4\n3\n2\n1\n0\n3\n"));
}

TEST_F(SaucerCounts_10023, StopCallsTheSaucerBack) {
  Wish("blue 8");
  game.Tap("ButtonSpin");
  game.Until("Flyer");
  EXPECT_FALSE(game.Sees("Saucer0"));
  game.Wait(1);
  game.Tap("ButtonStop");
  game.Until([this] { return game.Sees("Saucer0") && !game.Sees("Flyer") && !SlotGame::instance->InSpin; }, 1);
  FinishTurn(false);
  const auto own = OwnMessage<Slot2::TAlienThemeInfo>(Model<ISlotGameModel>()->MainGame);
  EXPECT_EQ(Brought(), ToldIn(own->wildStickyPos));
  EXPECT_EQ(Counts()[0], own->resetWildNum.at(0));
}

TEST_F(SaucerCounts_10023, StopDoesNotCallTheSaucerBackInFreeGames) {
  Wish("free game 3 9");
  game.Tap("ButtonSpin");
  AdvanceUntil("Flyer");
  game.Wait(1);
  game.Tap("ButtonStop");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("Flyer"));
  EXPECT_TRUE(SlotGame::instance->InSpin);
  FinishTurn(false);
}

TEST_F(SaucerCounts_10023, TheSaucerFliesAgainIfThePlayerHasLeftDuringItsFlight) {
  Wish("free game 3 9\nnothing\nwin 5\nnothing\nnothing\nnothing\nnothing");
  game.Tap("ButtonSpin");
  AdvanceUntil([this] { return game.Sees("TextFreeGame") && game.Text("TextFreeGame") == "2 / 6"; });
  game.Until("Flyer");
  const std::string won = game.Text("TextTotalWin"), count = game.Text("Count3");
  Leave();
  GoIn();
  game.Until("Flyer");
  EXPECT_EQ(game.Text("TextFreeGame"), "2 / 6");
  EXPECT_EQ(game.Text("TextTotalWin"), won);
  EXPECT_EQ(game.Text("Count3"), count);
  AdvanceUntil([this, won] { return game.Text("TextTotalWin") != won; });
  EXPECT_EQ(game.Text("TextFreeGame"), "2 / 6");
  FinishTurn();
}
