// What each colour of the crackers adds: coins that grow, a second board, a fourth spin.

#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/theme10055/crackers.h"
#include "slot/board/cell_board.h"
#include "slot/board/held_cells.h"
#include "slot/board/spin_result.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "story.h"
#include "ui/coins/coins.h"

struct CrackerRow {
  const char* wish;
  std::set<int> colours;
  std::vector<std::string> boards, counted;
  friend void PrintTo(const CrackerRow& row, std::ostream* out) { *out << row.wish; }
};
struct CrackerWords : Spins, testing::WithParamInterface<CrackerRow> {
  CrackerWords() : Spins("1055") {}
  std::set<int> Seen(const std::string& name) const {
    std::set<int> seen;
    for (int colour = 0; colour < Crackers::kColours; ++colour)
      if (game.Sees(name + std::to_string(colour))) seen.insert(colour);
    return seen;
  }
  using Words = std::map<Cell, std::string>;
  Words OnCoins(const std::string& board) const {
    Words words;
    const HeldCells& held = game.Find(board).GetBelow<CellBoard>()->Held();
    for (const auto& [at, symbol] : held.All())
      if (Node* const amount = held.At(at)->FindDeep("Amount"); amount && amount->ActiveSelf())
        words[at] = amount->Get<Text>()->GetText();
    return words;
  }
  static Words Told(const Grid& board, std::int64_t bet) {
    Words words;
    for (int x = 0; x < int(board.size()); ++x)
      for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
        if (const int tenths = Crackers::CoinOf(board[std::size_t(x)][std::size_t(y)]).tenths; tenths > 0)
          words[{x, y}] = Coins::TransSymbolValue(bet * tenths / 10, 3);
    return words;
  }
};
INSTANTIATE_TEST_SUITE_P(
    , CrackerWords,
    testing::Values(
        CrackerRow{"bonus 1 3", {0, 2}, {"Board1"}, {"1 SPIN LEFT", "2 SPINS LEFT", "3 SPINS LEFT", "4 SPINS LEFT"}},
        CrackerRow{"bonus 2", {1}, {"Board2", "Board3"}, {"1 SPIN LEFT", "2 SPINS LEFT", "3 SPINS LEFT"}}));

TEST_P(CrackerWords, EachColourAddsWhatItSays) {
  const auto& [wish, colours, boards, counted] = GetParam();
  const std::string number = std::to_string(boards.size() - 1);  // of the counter
  Wish(std::string("lights 0\n") + wish);                        // a super bonus has all colours
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10055", 60);
  EXPECT_EQ(Seen("UIBonusDialog_10055/Adds"), colours);
  std::vector<std::string> spins;
  std::set<std::set<int>> signs;
  game.Until(
      [&] {
        PressOn();
        const bool isSeen = game.Sees("TextSpins" + number);
        if (isSeen && (spins.empty() || spins.back() != game.Text("TextSpins" + number)))
          spins.push_back(game.Text("TextSpins" + number));
        if (isSeen) signs.insert(Seen("Sign"));
        return !spins.empty() && !isSeen;
      },
      300);
  EXPECT_EQ(signs, std::set<std::set<int>>{colours});
  ASSERT_GT(spins.size(), counted.size());
  EXPECT_EQ(std::vector(spins.begin(), spins.begin() + std::ptrdiff_t(counted.size())), counted);
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = Own<Slot2::TBaoZhuBonusGame>(bonus);
  EXPECT_EQ(OnCoins(boards.front()), Told(GridsOf(own->themeRespin).back(), bonus->bet));
  if (boards.size() > 1) EXPECT_EQ(OnCoins(boards.back()), Told(GridsOf(own->themeRespinDouble).back(), bonus->bet));
}

struct SuperCrackers : Spins {
  SuperCrackers() : Spins("1055") {}
};
TEST_F(SuperCrackers, AllColoursAddToThem) {
  Story story{"UIBonusDialog_10055/StartTitle", "UIBonusDialog_10055/Adds{}", "Sign{}"};
  Wish("super");
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Wait(1);
  const std::string told = story.Told();
  EXPECT_THAT(told, testing::StartsWith("- | - | ...\nSUPER BONUS | xxx | ...\n"));
  EXPECT_THAT(told, testing::HasSubstr("| xxx\n"));
  EXPECT_THAT(told, testing::EndsWith("| ...\n"));
}
