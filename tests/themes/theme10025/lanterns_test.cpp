// Tests the wheel, the free games, and respins in which full columns pay.

#include "api/slot.h"
#include "engine/input.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "screen_log.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

struct Lanterns_10025 : MachineFixture {
  Lanterns_10025() : MachineFixture("1025") {}

  // The respin has one board or two. `kFirstOfOne`, `kFirstOfTwo`: the number of the first board in each case.
  static constexpr int kColumns = 5, kRows = 3, kFirstOfOne = 2, kFirstOfTwo = 3;
  struct Board {
    // texts of the coins while they are multiplied
    std::map<Cell, std::string> multiplied;
    std::string framed, lit;
    std::set<std::string> gaps;  // columns that lack one coin, as marked on the screen: "x..x."
  };
  std::vector<std::vector<Grid>> courses;
  std::vector<Board> boards;
  int lamps = 0;
  bool willDouble = false;  // true once the screen has said that the next columns count double
  std::string won;
  std::int64_t bet = 0, wins = 0;

  static bool IsFull(const std::vector<int>& column) { return std::ranges::count(column, 0) == 0; }

  // Returns the columns that have this picture, as "x..x.".
  static std::string Under(const CellBoard& cells, std::string_view picture) {
    std::string columns(kColumns, '.');
    for (const Node* const mark : cells.node->Children())
      for (int x = 0; x < kColumns; ++x)
        if (mark->name == picture && mark->ActiveSelf() && std::abs(mark->Position().x - cells.PlaceOf({x, 0}).x) < 1)
          columns[std::size_t(x)] = 'x';
    return columns;
  }

  // What coins have won in the free games so far. `pots`: as shown. `toldPots`: as sent by the server.
  std::vector<std::string> pots, toldPots;
  std::int64_t coins = 0;
  msg::Sub<Slot2::TFreeGame> last;
  void WatchPot() {
    if (!game.Sees("TextPot")) return;
    const auto now = Model<ISlotGameModel>()->FreeGame;
    if (now.get() == last.get()) return;
    if (last) pots.push_back(game.Text("TextPot")), toldPots.push_back(coins > 0 ? CoinsOnScreen(coins) : "");
    coins += OwnMessage<Slot2::TChineseFreeGame>(now)->coinWin;
    for (const auto& jackpot : now->jpWin) coins += jackpot->jpWin;
    last = now;
  }

  void Watch() override {
    WatchPot();
    PressThere("ButtonWheel");
    if (!game.Sees("TextColumnsWin")) return;
    if (courses.empty()) {
      const auto bonus = Model<ISlotGameModel>()->BonusGame;
      const auto own = OwnMessage<Slot2::TChineseBonusGame>(bonus);
      bet = bonus->bet, wins = bonus->bonusWin;
      courses.push_back(GridsOf(own->upThemeReSpin));
      if (own->superReSpin == 1) courses.push_back(GridsOf(own->downThemeReSpin));
      boards.resize(courses.size());
    }
    won = game.Text("TextColumnsWin");
    willDouble = willDouble || game.Sees("Doubles");
    lamps = 0;
    for (int i = 0; i < 10; ++i) lamps += game.Sees("Lamp" + std::to_string(i));
    for (int b = 0; b < int(boards.size()); ++b) {
      const int place = boards.size() > 1 ? kFirstOfTwo + b : kFirstOfOne;
      CellBoard& cells = *game.Find("Board" + std::to_string(place)).GetBelow<CellBoard>();
      Board& board = boards[std::size_t(b)];
      board.framed = Under(cells, "lantern_column");
      board.gaps.insert(Under(cells, "lantern_gap"));
      if (const std::string lit = Under(cells, "winframe"); std::ranges::count(lit, 'x') > 0) board.lit = lit;
      if (!game.Sees("TextTimes") || game.Text("TextTimes") == "DOUBLE!") continue;
      for (int x = 0; x < kColumns; ++x)
        for (int y = 0; y < kRows; ++y)
          if (const Node* const coin = cells.Held().At({x, y}))
            board.multiplied[{x, y}] = coin->FindDeep("Amount")->Get<Text>()->GetText();
    }
  }
};

TEST_F(Lanterns_10025, FullColumnsPayTogetherAndAreMarked) {
  for (const char* const wish : {"columns 4", "super 5"}) {
    SCOPED_TRACE(wish);
    courses.clear(), boards.clear(), willDouble = false;
    PlayTurn(wish);
    ASSERT_FALSE(courses.empty());
    int paid = 0;
    for (std::size_t b = 0; b < courses.size(); ++b) {
      SCOPED_TRACE("board " + std::to_string(b));
      std::string full(kColumns, '.');
      for (const Grid& grid : courses[b])
        for (std::size_t x = 0; x < grid.size(); ++x)
          if (IsFull(grid[x])) full[x] = 'x', ++paid;
      EXPECT_EQ(boards[b].framed, full);
      std::set<std::string> gaps;
      for (const Grid& grid : courses[b] | std::views::take(courses[b].size() - 1)) {
        std::string lackOne;
        for (const std::vector<int>& column : grid) lackOne += std::ranges::count(column, 0) == 1 ? 'x' : '.';
        gaps.insert(lackOne);
      }
      gaps.insert(".....");  // before and after the respin, the screen marks no gaps
      boards[b].gaps.insert(".....");
      EXPECT_EQ(boards[b].gaps, gaps);
      // If GRAND lacks only one full column, a light marks this column.
      std::string lacks;
      if (std::ranges::count(full, '.') == 1)
        for (const char column : full) lacks += column == 'x' ? '.' : 'x';
      EXPECT_EQ(boards[b].lit, lacks);

      const Grid& landed = courses[b].at(1);
      const auto times = std::ranges::count_if(landed, IsFull);
      for (int x = 0; x < kColumns; ++x)
        for (int y = 0; y < kRows && IsFull(landed[std::size_t(x)]); ++y) {
          const int symbol = landed[std::size_t(x)][std::size_t(y)];
          const std::string worth = symbol < 3000 ? "X" + std::to_string(times)
                                                  : Coins::TransSymbolValue(bet * (symbol - 3000) / 10 * times, 3);
          EXPECT_EQ((boards[b].multiplied[{x, y}]), worth) << x << ' ' << y;
        }
    }
    EXPECT_EQ(lamps, std::min(paid, 10));
    EXPECT_EQ(willDouble, paid >= 10);
    EXPECT_EQ(won, CoinsOnScreen(wins));
  }
}

TEST_F(Lanterns_10025, ALoneWildRaisesTheMultiplierAndCoinsOrTheWheelUseItUp) {
  const auto play = [this](const std::string& wish) {
    PlayTurn(wish);
    game.Wait(1);
  };
  play("wild 0 4 3");
  const auto game_ = Model<ISlotGameModel>()->MainGame;
  std::int64_t coins = OwnMessage<Slot2::TChineseThemeInfo>(game_)->coinWin;
  for (const auto& jackpot : game_->jpWin) coins += jackpot->jpWin;
  EXPECT_EQ(game.Text("TextGathered"), Coins::TransSymbolValue(coins, 12));
  EXPECT_EQ(game.Text("Multiplier"), "X1");

  ScreenLog story{"Multiplier", "TextGathered"};
  play("wild 0"), play("wild 4"), play("nothing");
  EXPECT_EQ(story.ReadNew(), "X1 | " + Coins::TransSymbolValue(coins, 12) + "\nX1 | -\nX2 | -\nX3 | -\n");

  // Three of the wheel's seven prizes have a multiplier.
  ScreenLog times{"Sector0/Times0", "Times1", "Times2", "Times3", "Times4", "Times5", "Times6"};
  play("wheel 21 4");
  EXPECT_EQ(times.ReadNew(), " | X1 |  |  | X1 |  | X1\n | X4 |  |  | X4 |  | X4\n | X1 |  |  | X1 |  | X1\n");
  EXPECT_EQ(game.Text("Multiplier"), "X1");
}

TEST_F(Lanterns_10025, CoinsThatBringARespinStayMultiplied) {
  PlayTurn("wild 0 6 3");
  SlotGame& board = *SlotGame::instance;
  int seen = 0;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const Node* const coin = board.LineAnim()->GetAnim(at.x, at.y, UILineAnimType::SymbolAfter2);
    if (at.SymbolId <= 3000 || !coin) return;
    ++seen;
    EXPECT_EQ(coin->FindDeep("Amount")->Get<Text>()->GetText(),
              Coins::TransSymbolValue(bet * (at.SymbolId - 3000) / 10 * 3, 3));
  });
  EXPECT_GT(seen, 3);  // not all coins, because some bring a jackpot instead of an amount
}

TEST_F(Lanterns_10025, FreeGamesKeepTheMultiplierAndFillAPot) {
  ScreenLog told{"UIFreeDialog_10025/TextCoins", "freeMul"};
  PlayTurn("wheel 31 3\nnothing");
  EXPECT_THAT(told.ReadNew(), testing::StartsWith("- | -\nCOINS COUNT X3 | -\nCOINS COUNT X3 | 3X\n- | 3X\n"));
  EXPECT_EQ(pots, toldPots);
  EXPECT_GT(coins, 0);
}

TEST_F(Lanterns_10025, EachCoinBringsAllRespinsBack) {
  ScreenLog spins{"TextSpins0"};
  PlayTurn("respin 2");
  game.Wait(1);
  EXPECT_EQ(spins.ReadNew(), "-\n3 SPINS LEFT\n2 SPINS LEFT\n3 SPINS LEFT\n2 SPINS LEFT\n1 SPIN LEFT\nLAST SPIN\n-\n");
}

TEST_F(Lanterns_10025, ReentryToTheWaitingWheelPlaysItsSounds) {
  Wish("wheel 21 2");
  game.Tap("ButtonSpin");
  AdvanceUntil([] { return IsHeard("th10025_wheelgame_bgm"); });
  Leave();
  const ExpectSounds all{"common_bell", "th10025_wheel_transition"};
  GoIn();
  FinishTurn();
}

TEST_F(Lanterns_10025, TheWheelIsAnnouncedEvenAfterStop) {
  constexpr double kLandTime = 0.5;
  Wish("wheel 21 2");
  // the second STOP ends the display of winning paylines
  for (const char* const press : {"ButtonSpin", "ButtonStop", "ButtonStop"}) {
    game.Tap(press);
    game.Wait(kLandTime);
  }
  game.Until([] { return IsHeard("common_bell"); });
  game.Wait(kLandTime);
  EXPECT_FALSE(IsHeard("th10025_wheelgame_bgm"));
  FinishTurn();
}
