// Bonuses in which a block walks over the board and collects coins and gems.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1054.msg.h"
#include "protocol/Theme1065.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/walking_block.h"
#include "shown.h"
#include "slot/board/cell_board.h"
#include "slot/machine/machine_view.h"

struct BlockWalk {
  std::string machine, wish;
  friend void PrintTo(const BlockWalk& walk, std::ostream* out) { *out << walk.machine; }
};
struct BlockWalks : MachineFixture, testing::WithParamInterface<BlockWalk> {
  BlockWalks() : MachineFixture(GetParam().machine) {}

  // What Describe returns at the start of each spin, and at the end of the bonus.
  std::vector<std::string> stands;
  std::string last;
  int frames = 0;
  bool turned = false;
  void Watch() override {
    if (!game.Sees("TextCollected")) return;
    const CellBoard& cells = *UIKit::Root().node->GetBelow<CellBoard>();
    const bool turns = std::ranges::any_of(cells.Board().Reels, [](const auto& reel) {
      return reel->Status() == ReelStatus::start || reel->Status() == ReelStatus::running;
    });
    constexpr int kInterval = 20;
    const bool begins = !std::exchange(turned, turns) && turns;
    if (begins || ++frames % kInterval == 0) last = Stand(cells);
    if (begins) stands.push_back(last);
    for (const Node* const flying : game.Find("BlockFlights").Children())
      if (const auto* const group = flying->Get<CanvasGroup>())
        EXPECT_EQ(group->alpha, 1) << "what flies from the board has faded";
  }
  // Returns a text such as "2x2 at 0,3; gems 1 of 5; 2 / 8".
  static std::string Describe(const Block& block, GemMeter gems, const std::string& spins) {
    std::ostringstream all;
    all << block.size.x << "x" << block.size.y << " at " << block.at.x << "," << block.at.y << "; gems " << gems.has
        << " of " << gems.needs << "; " << spins;
    return all.str();
  }
  std::string Stand(const CellBoard& cells) {
    const Rect ground = game.Find("Block").WorldRect();
    const int rows = cells.Board().cellRows;
    std::vector<Cell> covered;
    for (int i = 0; i < int(cells.Board().Reels.size()); ++i)
      if (ground.Contains(cells.PlaceOf({i / rows, i % rows}))) covered.push_back({i / rows, i % rows});
    GemMeter gems;
    const Node& layer = game.Find("BlockLayer");
    while (const Node* const gem = layer.FindDeep("Gem" + std::to_string(gems.needs))) {
      if (!gem->Active()) break;
      ++gems.needs, gems.has += Shown::Is(*gem, "Lit");
    }
    if (covered.empty()) return "nowhere";
    const Cell first = covered.front(), last = covered.back();
    return Describe({.at = first, .size = {last.x - first.x + 1, last.y - first.y + 1}}, gems,
                    game.Text("TextFreeGame"));
  }
  // Returns a text like that of Describe for each board that the server has sent.
  template <class Bonus>
  static std::vector<std::string> Told(BlockSymbol (*read)(int)) {
    const auto own = OwnMessage<Bonus>(Model<ISlotGameModel>()->BonusGame);
    std::vector<std::string> all;
    Block block;
    int spins = 5;
    for (const auto& told : own->themeReSpin) {
      Grid board;
      for (const auto& reel : told->wheel->reels) board.push_back(reel->symbols);
      const int rows = int(board.front().size()), number = int(all.size()) + 1;
      if (all.empty()) block = Block::Begin(rows);
      for (const BlockStep& step : Collect(block, board, read)) spins += step.spins;
      const bool isLast = all.size() + 1 == own->themeReSpin.size();
      all.push_back(Describe(block, GemsOf(block.gems, rows),
                             std::to_string(isLast ? number - 1 : number) + " / " + std::to_string(spins)));
    }
    return all;
  }
};
INSTANTIATE_TEST_SUITE_P(, BlockWalks,
                         testing::Values(BlockWalk{"1054", "gems 6"}, BlockWalk{"1065", "bonus 3"},
                                         BlockWalk{"1065", "bonus 7"}),
                         [](const auto& row) {
                           return FolderNumber(row.param.machine) + "_" + std::to_string(row.index);
                         });

TEST_P(BlockWalks, TheCountedCoinsAreTheWin) {
  constexpr double kTimeout = 1500;
  const auto written = [&](const char* text) { return game.Find(text).Get<Text>()->GetText(); };
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  std::string spins, collected;
  std::int64_t won = 0;
  std::vector<std::string> told;
  AdvanceUntil(
      [&] {
        Watch();
        if (game.Sees("TextCollected")) {
          spins = written("TextFreeGame"), collected = written("TextCollected");
          if (told.empty())
            told = machine == "1054" ? Told<Slot2::TMummyBonusGame>(CashSymbol10054)
                                     : Told<Slot2::TVoRorozBonusGame>(CashSymbol10065);
          won = Model<ISlotGameModel>()->BonusGame->bonusWin;
        }
        return IsIdle();
      },
      kTimeout);
  EXPECT_GT(won, 0);
  stands.push_back(last);
  EXPECT_EQ(stands, told);
  EXPECT_EQ(collected, CoinsOnScreen(won));
  const auto slash = spins.find(" / ");
  ASSERT_NE(slash, std::string::npos) << spins;
  EXPECT_EQ(spins.substr(0, slash), spins.substr(slash + 3));  // a counter such as "8 / 8": all spins were played
}
