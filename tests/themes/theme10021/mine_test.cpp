// Tunnels, which are symbols that swallow coins, and free games with different numbers of rows.

#include "api/slot.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1021.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10021/tunnels.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct Mine_10021 : MachineFixture {
  Mine_10021() : MachineFixture("1021") {}
  std::string wheel, dialog;
  int rows = 0;  // number of rows of the last free games; 0: none

  void Play(const std::string& wish) {
    wheel.clear(), dialog.clear(), rows = games = 0;
    PlayTurn(wish);
  }
  // Compares the tunnels on the screen with the previous reply, as soon as the next reply arrives. Tunnels are symbols
  // that swallow coins.
  msg::Sub<Slot2::TFreeGame> last;
  int games = 0, swallowed = 0;
  void CompareTunnels() {
    const bool isFree = game.Sees("TextFreeGame") && !game.Sees("Board0");
    const auto now = isFree ? Model<ISlotGameModel>()->FreeGame : msg::Sub<Slot2::TFreeGame>();
    if (now.get() == last.get()) return;
    const auto before = std::exchange(last, now);
    if (!before || !now) return;
    SCOPED_TRACE("free game " + std::to_string(games++));
    std::vector<Cell> told;
    const auto own = OwnMessage<Slot2::TMineCarFreeGame>(before);
    for (const auto& at : own->curEffGrid) told.push_back({at->x, at->y});
    EXPECT_THAT(Tunnels(), testing::UnorderedElementsAreArray(told));
    if (games == 1) return;  // no free game has been played yet
    Grid reels;
    for (const auto& reel : before->wheel->reels) reels.push_back(reel->symbols);
    for (const Cell at : told) {
      std::vector<int> above = before->upWheel->reels[std::size_t(at.x)]->symbols;
      swallowed += int(Swallow(above, reels[std::size_t(at.x)], at.y).size());
    }
    EXPECT_EQ(stood, reels);
  }
  Grid stood;

  void Watch() override {
    CompareTunnels();
    if (!SlotGame::instance->InSpin) stood = SlotGame::instance->gameResult.FinalValues;
    if (game.Sees("WheelTitle")) wheel = game.Text("WheelTitle");
    if (game.Sees("UIFreeDialog_10021/TextRows") && dialog.empty()) dialog = game.Text("UIFreeDialog_10021/TextRows");
    if (!game.Sees("Board0")) rows = SlotGame::instance->RowCount;
  }
  static std::vector<Cell> Tunnels() {
    std::vector<Cell> cells;
    const SlotGame& board = *SlotGame::instance;
    const Node* const rings = board.node->Find("Rings");
    for (const Node* const ring : rings ? rings->Children() : std::span<Node* const>())
      for (int x = 0; x < int(board.Reels.size()); ++x)
        for (int y = 0; y < board.RowCount; ++y) {
          const Vec3 place = board.Reels[std::size_t(x)]->GetCellPos(y);
          if (std::hypot(ring->Position().x - place.x, ring->Position().y - place.y) < 5) cells.push_back({x, y});
        }
    return cells;
  }
};

TEST_F(Mine_10021, ATunnelStaysForThreeSpins) {
  // closes all tunnels, because some may already be open
  for (int spin = 0; spin < 4; ++spin) Play("nothing");
  EXPECT_EQ(Tunnels(), std::vector<Cell>{});
  for (const char* const words :
       {"TUNNELS: 3 MORE SPINS", "TUNNELS: 2 MORE SPINS", "TUNNELS: 1 MORE SPIN", "TUNNELS CLOSE NOW"}) {
    Play(words == std::string("TUNNELS: 3 MORE SPINS") ? "tunnel 0 0" : "nothing");
    EXPECT_EQ(game.Text("TextTunnels"), words);
    EXPECT_EQ(Tunnels(), (std::vector<Cell>{{0, 0}})) << words;
  }
  Play("nothing");
  EXPECT_FALSE(game.Sees("TextTunnels"));
  EXPECT_EQ(Tunnels(), std::vector<Cell>{});
  Play("tunnel 4 2");
  EXPECT_EQ(Tunnels(), (std::vector<Cell>{{4, 2}}));
}

TEST_F(Mine_10021, FreeGamesHaveTheRowsOfTheWheel) {
  for (const auto& [wish, onWheel, inDialog, played] :
       {std::tuple("wheel 12 6", "12 FREE GAMES, 6 ROWS", "ON 6 ROWS", 6),
        std::tuple("wheel 8 8", "8 FREE GAMES, 8 ROWS", "ON 8 ROWS", 8)}) {
    Play(wish);
    EXPECT_EQ(wheel, onWheel);
    EXPECT_EQ(dialog, inDialog);
    EXPECT_EQ(rows, played);
  }
}

TEST_F(Mine_10021, FreeGamesKeepAllTheirTunnels) {
  Play("wheel 8 5\ntunnel 0 4\nswallow 3\ntunnel 2 1\nswallow 1\ntunnel 4 0\nnothing");
  EXPECT_GE(games, 8);
  EXPECT_GE(swallowed, 4);
}

TEST_F(Mine_10021, ALargeWinOfTheBaseGameIsCelebratedAtOnce) {
  constexpr double kMaxDelay = 1.5;
  Wish("win 12");
  game.Tap("ButtonSpin");
  game.Until([] { return SlotGame::instance->InSpin; }, 20);
  game.Until([] { return !SlotGame::instance->InSpin; }, 20);
  const double stands = Time::Now();
  game.Until("bigPrize", 20);
  EXPECT_LT(Time::Now() - stands, kMaxDelay);
  FinishTurn();
}
