// Respins on one board or on both, frames around cells, and free games.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1028.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

struct Feast_10028 : MachineFixture {
  Feast_10028() : MachineFixture("1028") {}

  struct Board {
    std::string first, last;  // first and last text beside the board
    // Longest time, in frames, for which a closed cover hid the board while the board had spins left.
    int coveredWhileItPlays = 0;
    int covered = 0;
    bool isOpenWithoutABell = false, isCoveredAtTheEnd = false;
  };
  Board boards[2];
  std::string promise;
  bool isOver = false;

  void Watch() override {
    if (game.Sees("BellWords")) promise = game.Text("BellWords");
    if (!game.Sees("TextSpins0") || !game.Sees("TextSpins1")) {
      if (!boards[0].first.empty() && game.Sees("Board3"))  // the respin is over, and its coins are paid
        for (int b = 0; b < 2; ++b) boards[b].isCoveredAtTheEnd |= game.Sees("Cover" + std::to_string(b));
      isOver = isOver || !boards[0].first.empty();
      return;
    }
    for (int b = 0; b < 2 && !isOver; ++b) {
      Board& board = boards[b];
      const std::string number = std::to_string(b), now = game.Text("TextSpins" + number);
      const bool isCovered = game.Sees("Cover" + number);
      if (board.first.empty()) board.first = now;
      board.last = now;
      const bool waits = now.ends_with("NEEDS A BELL");
      board.isOpenWithoutABell |= waits && !isCovered;
      board.covered = isCovered && !waits && !now.ends_with(" 0 SPINS") ? board.covered + 1 : 0;
      board.coveredWhileItPlays = std::max(board.coveredWhileItPlays, board.covered);
    }
  }
};

TEST_F(Feast_10028, ABoardPlaysFromTheStartOrWithABell) {
  constexpr int kOpenTime = 3;  // seconds in which the cover of a board opens
  const struct {
    const char *wish, *promise, *top, *bottom, *topEnds, *bottomEnds;
  } kCases[] = {
      {"respin 1", "OPENS THE OTHER BOARD", "3 SPINS", "NEEDS A BELL", "0 SPINS", "NEEDS A BELL"},
      {"respin 2", "OPENS THE OTHER BOARD", "NEEDS A BELL", "3 SPINS", "NEEDS A BELL", "0 SPINS"},
      {"respin 3", "OPENS THE OTHER BOARD", "3 SPINS", "NEEDS A BELL", "0 SPINS", "0 SPINS"},
      {"respin 4", "OPENS THE OTHER BOARD", "NEEDS A BELL", "3 SPINS", "0 SPINS", "0 SPINS"},
      {"respin 5", "BOTH BOARDS PLAY", "3 SPINS", "3 SPINS", "0 SPINS", "0 SPINS"},
  };
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    boards[0] = boards[1] = {}, isOver = false;
    PlayTurn(c.wish);
    EXPECT_EQ(promise, c.promise);
    EXPECT_EQ(boards[0].first, std::string("TOP: ") + c.top);
    EXPECT_EQ(boards[1].first, std::string("BOTTOM: ") + c.bottom);
    EXPECT_EQ(boards[0].last, std::string("TOP: ") + c.topEnds);
    EXPECT_EQ(boards[1].last, std::string("BOTTOM: ") + c.bottomEnds);
    EXPECT_EQ(boards[0].isCoveredAtTheEnd, std::string(c.topEnds) == "NEEDS A BELL");
    EXPECT_EQ(boards[1].isCoveredAtTheEnd, std::string(c.bottomEnds) == "NEEDS A BELL");
    for (const Board& board : boards) {
      EXPECT_FALSE(board.isOpenWithoutABell);
      EXPECT_LE(board.coveredWhileItPlays, kOpenTime * game.pace);
    }
  }
}

TEST_F(Feast_10028, ALampIsLitForEachSpinUntilTheTenthTurnsAllFramesWild) {
  const auto play = [this](const std::string& wish) {
    PlayTurn(wish);
    game.Wait(1);
  };
  const auto frames = [this] {
    std::set<Cell> cells;
    const SlotGame& board = *SlotGame::instance;
    const Node* const layer = game.Find("Board0").FindDeep("Frames");
    for (const Node* const frame : layer->Children())
      for (int x = 0; x < int(board.Reels.size()); ++x)
        for (int y = 0; frame->ActiveSelf() && y < board.RowCount; ++y)
          if ((frame->Position() - board.Reels[std::size_t(x)]->GetCellPos(y)).Length() < 1) cells.insert({x, y});
    return cells;
  };
  const auto told = [] {
    std::set<Cell> cells;
    const auto own = OwnMessage<Slot2::TThanksGivingThemeInfo>(Model<ISlotGameModel>()->MainGame);
    for (const auto& at : own->wildPos.back()->curWildPos) cells.insert({at->x, at->y});
    return cells;
  };
  play("frames 8 6");
  ScreenLog lamps{"Lamp{}"};
  const std::set<Cell> before = told();
  EXPECT_GE(before.size(), 6U);
  play("nothing");  // the screen shows the new frames around cells only from the next spin on
  EXPECT_EQ(frames(), before);
  play("frames 10 9");
  EXPECT_EQ(frames(), std::set<Cell>{});
  for (const Cell at : told()) EXPECT_EQ(SlotGame::instance->gameResult.GetSymbolValue(at.x, at.y), 1001);
  EXPECT_EQ(lamps.ReadNew(), "xxxxxxxx..\nxxxxxxxxx.\nxxxxxxxxxx\n");
  // The bet keeps its frames until its next spin.
  game.Tap("ButtonReduceBet");
  game.Tap("ButtonAddBet");
  EXPECT_EQ(frames(), told());
  play("nothing");
  EXPECT_EQ(frames(), std::set<Cell>{});
  EXPECT_EQ(lamps.ReadNew(), "x.........\n");
}

TEST_F(Feast_10028, AFrameBelowACopiedCoinTurnsWildAlsoAfterStop) {
  PlayTurn("frames 8 40");
  PlayTurn("nothing");
  Wish("red 4");
  game.Tap("ButtonSpin");
  game.Until([] { return SlotGame::instance->InSpin; });
  game.Until([] { return !SlotGame::instance->InSpin; });
  game.Tap("ButtonStop");
  game.Wait(1);
  const auto own = OwnMessage<Slot2::TThanksGivingThemeInfo>(Model<ISlotGameModel>()->MainGame);
  for (const auto& at : own->wildPos.back()->curWildPos)
    EXPECT_EQ(SlotGame::instance->gameResult.GetSymbolValue(at->x, at->y), 1001) << *at->x << ' ' << *at->y;
  FinishTurn(false);
}

TEST_F(Feast_10028, TheFreeGamesDialogNamesTheirBoards) {
  for (const auto& [wish, words] :
       {std::pair("free game 1", "ON ONE BOARD"), std::pair("free game 2", "ON BOTH BOARDS")}) {
    ScreenLog where{"UIFreeStartDialog_10028/Where"};
    PlayTurn(wish);
    EXPECT_THAT(where.ReadNew(), testing::StartsWith(std::string("-\n") + words + "\n-\n"));
  }
}

TEST_F(Feast_10028, AnAnnouncedWinLightsNoReelInFreeGames) {
  const auto slot = Model<ISlotGameModel>();
  for (const auto& [wish, lights] : {std::pair("respin 5", true), std::pair("preview respin 5", false)}) {
    SCOPED_TRACE(wish);
    Wish(std::string("free game 2\n") + wish);
    game.Tap("ButtonSpin");
    bool isLit = false;
    AdvanceUntil([&] {
      const SlotGame& board = *SlotGame::instance;
      if (!slot->HasFreeGame || *slot->FreeGame->freeSpins == *slot->FreeGame->totalFreeSpins) return false;
      isLit |= board.InSpin && board.node->FindDeep("tingPai");
      return slot->HasBonusGame && !board.InSpin;
    });
    EXPECT_EQ(isLit, lights);
    FinishTurn(false);
  }
}

TEST_F(Feast_10028, ARedCoinStandsOnBothBoards) {
  constexpr int kRed = 4000, kReels = 5;
  PlayTurn("frames 1 0");  // starts a new count of ten spins, because wilds may replace coins in the tenth
  PlayTurn("red 3");
  const auto told = Model<ISlotGameModel>()->MainGame;
  const std::string worth = Coins::TransSymbolValue(Model<ISlotGameModel>()->LastBet, 3);
  int coins = 0;
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < SlotGame::instance->RowCount; ++y) {
      if (told->wheel->reels[std::size_t(x)]->symbols[std::size_t(y)] < kRed) continue;
      ++coins;
      for (const int reel : {x, x + kReels})
        EXPECT_EQ(Shown::Words(*SlotGame::instance->GetCell(reel, y), "Amount"), worth) << reel << ' ' << y;
    }
  EXPECT_EQ(coins, 3);
}
