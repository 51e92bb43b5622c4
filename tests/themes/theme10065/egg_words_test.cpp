// Eggs of three colours start a bonus. Signs above the board say how each colour improves the bonus.

#include "api/slot.h"
#include "engine/ui.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1065.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/walking_block.h"
#include "shown.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

struct EggRow {
  const char* wish;
  std::set<int> eggs;
  friend void PrintTo(const EggRow& row, std::ostream* out) { *out << row.wish; }
};
struct EggWords_10065 : MachineFixture {
  EggWords_10065() : MachineFixture("1065") {}
  static std::string Telling(const Node& thing) {  // returns the text, or else the picture's name
    const std::string words = Shown::Words(thing, "Amount");
    return words.empty() ? const_cast<Node&>(thing).Get<Image>()->sprite->name : words;
  }
};
struct EachEgg_10065 : EggWords_10065, testing::WithParamInterface<EggRow> {};
INSTANTIATE_TEST_SUITE_P(, EachEgg_10065,
                         testing::Values(EggRow{"bonus 3", {2}}, EggRow{"bonus 4", {0, 1}}, EggRow{"bonus 5", {0, 2}}));

TEST_P(EachEgg_10065, SignsNameWhatTheyBring) {
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  AdvanceUntil("TextCollected");
  std::set<int> signs;
  for (int egg = 0; egg < 3; ++egg)
    if (game.Sees("Sign" + std::to_string(egg))) signs.insert(egg);
  EXPECT_EQ(signs, GetParam().eggs);
  EXPECT_EQ(game.Sees("Board3"), signs.contains(0));
  EXPECT_EQ(game.Sees("Board2"), !signs.contains(0));
}

// In this bonus, a symbol can bring coins, a jackpot or a spin, or two of these at once.
TEST_F(EggWords_10065, SymbolsThatLandNameWhatTheyBring) {
  using Things = std::map<Cell, std::string>;
  Wish("bonus 6");
  game.Tap("ButtonSpin");
  std::vector<Things> landed, told;  // prizes on the board after each spin, as shown and as sent by the server
  bool isNext = true;
  AdvanceUntil(
      [&] {
        if (!game.Sees("TextCollected")) return !landed.empty();
        const StickyCells& held = game.Find("Board2").GetBelow<CellBoard>()->Held();
        isNext |= held.All().empty();
        for (const auto& [at, symbol] : held.All()) {
          const Node* const thing = held.At(at);
          if (!thing) continue;
          if (std::exchange(isNext, false)) landed.emplace_back();
          std::string words;
          for (const char* const half : {"Half0", "Half1"})
            if (Shown::Is(*thing, half)) words += Telling(*thing->FindDeep(half)) + " ";
          landed.back().try_emplace(at, words.empty() ? Telling(*thing) + " " : words);
        }
        return false;
      },
      1500);
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  for (const Grid& board : GridsOf(OwnMessage<Slot2::TVoRorozBonusGame>(bonus)->themeReSpin)) {
    Things things;
    for (int x = 0; x < int(board.size()); ++x)
      for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
        const BlockSymbol symbol = CashSymbol10065(board[std::size_t(x)][std::size_t(y)]);
        const int first = symbol.kind == BlockSymbol::Gem ? 121 : 21;
        std::string words;
        for (const BlockPrize& prize : symbol.prizes)
          words += (prize.isSpin         ? "SPIN"
                    : prize.jackpot >= 0 ? "symbol_" + std::to_string(first + prize.jackpot)
                                         : Coins::TransSymbolValue(bonus->bet * prize.tenths / 10, 3)) +
                   " ";
        if (!words.empty()) things[{x, y}] = words;
      }
    if (!things.empty()) told.push_back(things);
  }
  EXPECT_EQ(landed, told);
}

// In the bonus, a dinosaur walks over the board. Each cell must show a symbol, or else the reel behind it.
TEST_F(EggWords_10065, NoCellOfTheWalkIsEmpty) {
  Wish("bonus 3");
  game.Tap("ButtonSpin");
  std::set<Cell> looked, empty;
  AdvanceUntil(
      [&] {
        if (!game.Sees("TextCollected")) return !looked.empty();
        CellBoard& board = *game.Find("Board2").GetBelow<CellBoard>();
        if (board.Board().InSpin) return false;
        for (int i = 0; i < int(board.Board().Reels.size()); ++i) {
          const Cell at{i / board.Board().cellRows, i % board.Board().cellRows};
          const Node* const held = board.Held().At(at);
          const auto* const group = held ? held->Get<CanvasGroup>() : nullptr;
          const bool isSeen = held && (!group || group->alpha > 0);
          looked.insert(at);
          if (!isSeen && !board.Board().Reels[std::size_t(i)]->node->Active()) empty.insert(at);
        }
        return false;
      },
      1500);
  EXPECT_EQ(looked.size(), 25U);
  EXPECT_EQ(empty, std::set<Cell>());
}

// In free games, only a bell announces the bonus. In the base game, nests with eggs open first.
TEST_F(EggWords_10065, TheBellAnnouncesAWalkInFreeGames) {
  Wish("free game\nbonus 2\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextFreeGame");
  const ExpectSounds sounds;
  AdvanceUntil("TextCollected");
  sounds.Expect({"common_bell"});
}
