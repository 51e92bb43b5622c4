// Crackers are symbols of three colours, which start a bonus. Each colour improves the bonus.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/theme10055/crackers.h"
#include "screen_log.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct CrackerRow {
  const char* wish;
  std::set<int> colours;
  std::vector<std::string> boards;
  int spins;
  friend void PrintTo(const CrackerRow& row, std::ostream* out) { *out << row.wish; }
};
struct CrackerWords_10055 : MachineFixture, testing::WithParamInterface<CrackerRow> {
  CrackerWords_10055() : MachineFixture("1055") {}
  std::set<int> Seen(const std::string& name) const {
    std::set<int> seen;
    for (int colour = 0; colour < Crackers::kColours; ++colour)
      if (game.Sees(name + std::to_string(colour))) seen.insert(colour);
    return seen;
  }
  using Words = std::map<Cell, std::string>;
  Words OnCoins(const std::string& board) const {
    Words words;
    const StickyCells& held = game.Find(board).GetBelow<CellBoard>()->Held();
    for (const auto& [at, symbol] : held.All())
      if (Node* const amount = held.At(at)->FindDeep("Amount"); amount && amount->ActiveSelf())
        words[at] = amount->Get<Text>()->GetText();
    return words;
  }
  // Returns the successive texts of the spin counter. Each spin lowers the number; each new coin resets it to `all`.
  static TextSteps Counted(const std::vector<Grid>& boards, int all) {
    TextSteps told;
    int left = 0;
    const auto show = [&](int now) {
      left = now;
      Add(told, std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT"));
    };
    const auto coins = [](const Grid& board) { return 15 - EmptyCells(board); };
    while (left < all) show(left + 1);
    for (std::size_t next = 1; next < boards.size(); ++next) {
      show(left - 1);
      if (coins(boards[next]) == 15)
        Add(told, "FULL");
      else if (coins(boards[next]) > coins(boards[next - 1]))
        show(all);
    }
    return told;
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
INSTANTIATE_TEST_SUITE_P(, CrackerWords_10055,
                         testing::Values(CrackerRow{"bonus 1 3", {0, 2}, {"Board1"}, 4},
                                         CrackerRow{"bonus 2", {1}, {"Board2", "Board3"}, 3},
                                         CrackerRow{"full 2", {1}, {"Board2", "Board3"}, 3}));

TEST_P(CrackerWords_10055, EachColourAddsWhatItSays) {
  const auto& [wish, colours, boards, all] = GetParam();
  // "lights 0" prevents a super bonus, which would have all colours.
  Wish(std::string("lights 0\n") + wish);
  game.Tap("ButtonSpin");
  FinishTurn(false);
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10055", 60);
  EXPECT_EQ(Seen("UIBonusDialog_10055/Adds"), colours);
  std::map<std::string, TextSteps> spins;
  std::map<std::string, std::set<Words>> coins;
  std::set<std::set<int>> signs;
  AdvanceUntil([&] {
    bool isSeen = false;
    for (const std::string& board : boards) {
      const std::string counter = "TextSpins" + std::to_string(board.back() - '1');
      if (!game.Sees(counter)) continue;
      isSeen = true;
      Add(spins[board], game.Text(counter));
      coins[board].insert(OnCoins(board));
    }
    if (isSeen) signs.insert(Seen("Sign"));
    return !spins.empty() && !isSeen;
  });
  EXPECT_EQ(signs, std::set<std::set<int>>{colours});
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = OwnMessage<Slot2::TBaoZhuBonusGame>(bonus);
  for (const std::string& board : boards) {
    SCOPED_TRACE(board);
    const std::vector<Grid> told = GridsOf(board == "Board3" ? own->themeRespinDouble : own->themeRespin);
    EXPECT_EQ(spins[board], Counted(told, all));
    for (const Grid& shown : told) EXPECT_TRUE(coins[board].contains(Told(shown, bonus->bet)));
    EXPECT_EQ(OnCoins(board), Told(told.back(), bonus->bet));
  }
}

struct SuperCrackers_10055 : MachineFixture {
  SuperCrackers_10055() : MachineFixture("1055") {}
};

// Each wheel has about 30 lamps, of which at least three are lit. A super bonus lights all of them.
TEST_F(SuperCrackers_10055, WheelsLightAsManyLampsAsTheirLevelsSay) {
  const auto lit = [&] {
    std::string all;
    for (const char* const wheel : {"Wheel0", "Wheel1", "Wheel2"}) {
      int count = 0;
      for (const Node* const part : game.Find(wheel).Children())
        count += part->name.starts_with("Lamp") && part->Get<Image>()->sprite->name != "dial_grey";
      all += std::to_string(count) + (game.Sees(std::string(wheel) + "/Glow") ? "! " : " ");
    }
    return all;
  };
  for (const auto& [wish, lamps] : {std::pair("wheels 3 7 0", "14 30! 3 "), {"wheels 7 2 5", "29! 11 22 "}}) {
    PlayTurn(wish);
    // enters the machine again, so that all wheels show their levels
    Leave();
    Enter();
    EXPECT_EQ(lit(), lamps) << wish;
  }
  Wish("super");
  game.Tap("ButtonSpin");
  TextSteps all;
  game.Until([&] { return Add(all, lit()), game.Sees("UIBonusDialog_10055"); }, 60);
  EXPECT_EQ(all.back(), "30! 31! 30! ");
  FinishTurn(false);
  EXPECT_EQ(lit(), "3 3 3 ");
}

TEST_F(SuperCrackers_10055, UseTheFeaturesOfAllColours) {
  ScreenLog story{"UIBonusDialog_10055/StartTitle", "UIBonusDialog_10055/Adds{}", "Sign{}"};
  PlayTurn("super");
  game.Wait(1);
  const std::string told = story.ReadNew();
  EXPECT_THAT(told, testing::StartsWith("- | - | ...\nSUPER BONUS | xxx | ...\n"));
  EXPECT_THAT(told, testing::HasSubstr("| xxx\n"));
  EXPECT_THAT(told, testing::EndsWith("| ...\n"));
}
