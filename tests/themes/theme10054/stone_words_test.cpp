// A bonus in which a stone walks over a board, collects gems, and grows.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/time.h"
#include "machine_fixture.h"
#include "protocol/Theme1054.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/walking_block.h"
#include "slot/board/cell_board.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"

struct StoneWords_10054 : MachineFixture {
  StoneWords_10054() : MachineFixture("1054") {}
  // Returns the stone's upper left cell and its width, as a text.
  static std::string Place(int x, int y, int width) {
    return std::to_string(x) + " " + std::to_string(y) + " " + std::to_string(width);
  }
  std::string Stands() const {
    const auto& cells = *game.Find("Board2").GetBelow<CellBoard>();
    const Rect block = game.Find("Block").WorldRect();
    std::set<int> columns, rows;
    for (int x = 0; x < 5; ++x)
      for (int y = 0; y < 5; ++y)
        if (const Vec3 at = cells.PlaceOf({x, y}); block.Contains({at.x, at.y})) columns.insert(x), rows.insert(y);
    return columns.empty() ? "nowhere" : Place(*columns.begin(), *rows.begin(), int(columns.size()));
  }
};

TEST_F(StoneWords_10054, ItGrowsWithTheFifthNinthAndTwelfthGem) {
  Wish("gems 12");
  game.Tap("ButtonSpin");
  TextSteps needs, spins, brings, stands;
  // Lamps that were lit at any time. "2 of 5": the second of five lamps
  std::set<std::string> lit;
  std::string counter;
  AdvanceUntil(
      [&] {
        if (!game.Sees("BlockLayer")) return !spins.empty();
        int places = 0;
        for (int i = 0; i < 5; ++i) places += game.Sees("Gem" + std::to_string(i));
        Add(needs, std::to_string(places));
        for (int i = 0; i < 5; ++i)
          if (const std::string gem = "Gem" + std::to_string(i); game.Sees(gem + "/Lit"))
            lit.insert(std::to_string(i + 1) + " of " + std::to_string(places));
        if (game.Sees("AddedSpins")) Add(brings, game.Text("TextAddedSpins"));
        EXPECT_EQ(game.Sees("AllPays"), places == 0);
        const std::string now = game.Text("TextFreeGame"), spin = now.substr(0, now.find(' '));
        Add(spins, now.substr(now.find("/ ") + 2));
        if (!counter.empty() && spin != counter) stands.push_back(Stands());
        counter = spin;
        return false;
      },
      1500);
  EXPECT_EQ(needs, (TextSteps{"5", "4", "3", "0"}));
  EXPECT_EQ(lit, (std::set<std::string>{"1 of 5", "2 of 5", "3 of 5", "4 of 5", "5 of 5", "1 of 4", "2 of 4", "3 of 4",
                                        "4 of 4", "1 of 3", "2 of 3", "3 of 3"}));
  EXPECT_EQ(brings, (TextSteps{"+3 SPINS", "+2 SPINS", "+1 SPIN"}));
  EXPECT_EQ(spins, (TextSteps{"5", "8", "10", "11"}));

  const auto own = OwnMessage<Slot2::TMummyBonusGame>(Model<ISlotGameModel>()->BonusGame);
  const std::vector<Grid> boards = GridsOf(own->themeReSpin);
  TextSteps told;
  std::size_t gems = 0;
  for (std::size_t board = 0; board + 1 < boards.size(); ++board) {
    for (const std::vector<int>& column : boards[board])
      gems +=
          std::size_t(std::ranges::count(column, BlockSymbol::Gem, [](int id) { return CashSymbol10054(id).kind; }));
    if (board > 0) told.push_back(Place(own->mummyPos[gems]->x, own->mummyPos[gems]->y, own->mummyLength[gems]));
  }
  EXPECT_EQ(stands, told);
}

// Symbols fly for three seconds before a feature's dialog opens.
TEST_F(StoneWords_10054, FeaturesBeginThreeSecondsAfterTheReels) {
  constexpr double kPause = 3, kTolerance = 0.2;
  constexpr std::pair<const char*, const char*> kCases[] = {{"free game", "UIFGDialog_10054"},
                                                            {"gems 5", "UICashDialog_10054"}};
  for (const auto& [wish, dialog] : kCases) {
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([] { return SlotGame::instance->InSpin; });
    game.Until([] { return !SlotGame::instance->InSpin; });
    const double stand = Time::RealNow();
    game.Until(dialog);
    EXPECT_NEAR(Time::RealNow() - stand, kPause, kTolerance) << wish;
    FinishTurn(false);
  }
}

// The player opens tiles until three of them show the same jackpot.
TEST_F(StoneWords_10054, TilesOpenUntilThreeAreAlike) {
  Wish("pick 2");
  game.Tap("ButtonSpin");
  game.Until("pickGame/Tiles", 60);
  std::map<const Node*, int> open;
  std::vector<int> opened;
  std::ptrdiff_t glowing = 0;
  game.Until(
      [&] {
        if (game.Sees("UIJPDialog_10054")) return true;
        glowing = 0;
        for (const Node* const tile : game.Find("pickGame/Tiles").Children()) {
          for (int face = 0; face < 5; ++face)
            if (const Node* const picture = tile->FindDeep("Face" + std::to_string(face));
                picture && picture->Active() && open.emplace(tile, face).second)
              opened.push_back(face);
          glowing += tile->FindDeep("Glow")->Active();
          if (Any(40) == 0) game.TapAt(Input::WorldToScreen(tile->WorldRect().Center()));
        }
        return false;
      },
      120);
  std::vector<int> told = OwnMessage<Slot2::TMummyBonusGame>(Model<ISlotGameModel>()->BonusGame)->pickList;
  for (int& kind : told) kind -= 21;  // the server's numbers for jackpots begin at 21, and those of the tiles at 0
  EXPECT_EQ(opened, told);
  EXPECT_EQ(std::ranges::count(opened, 2), 3);
  EXPECT_EQ(glowing, std::ranges::count_if(told, [&](int kind) { return std::ranges::count(told, kind) > 1; }));
  FinishTurn(false);
  EXPECT_FALSE(game.Sees("pickGame"));
}
