// Three pumpkins that improve the free games.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1020.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10020/candies.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct PumpkinGoods_10020 : MachineFixture {
  PumpkinGoods_10020() : MachineFixture("1020") {}
  struct Goods {
    std::string spins, bets;
    int cuts = 0;
    std::array<bool, 3> isFull{};
    bool operator==(const Goods&) const = default;
    friend void PrintTo(const Goods& goods, std::ostream* out) {
      *out << goods.spins << " spins, " << goods.cuts << " cuts, " << goods.bets << ", full:";
      for (const bool isFull : goods.isFull) *out << ' ' << isFull;
    }
  };
  Goods Look() const {
    Goods goods{.spins = game.Text("MoreSpins"), .bets = game.Text("MoreBets")};
    for (int i = 0; i < 4; ++i) goods.cuts += game.Sees("Cut" + std::to_string(i));
    for (int i = 0; i < 3; ++i) goods.isFull[std::size_t(i)] = game.Sees("Full" + std::to_string(i));
    return goods;
  }
  int gone = 0;  // how many kinds of symbols the free games leave out, as the screen shows it
  // Which of the three pumpkins are bright, such as "x.x". A bright pumpkin improves the free games.
  //   playing: while the reels turn
  //   told: in the dialog before the free games
  std::set<std::string> playing, told;
  std::string Bright(const std::string& part) const {
    std::string row;
    for (int i = 0; i < 3; ++i) {
      const auto* const group = game.Find(part + std::to_string(i)).Get<CanvasGroup>();
      row += group && group->alpha < 1 ? '.' : 'x';
    }
    return row;
  }
  void Watch() override {
    if (game.Sees("UIFreeDialog_10020/Kind0")) told.insert(Bright("UIFreeDialog_10020/Kind"));
    if (game.Sees("TextFreeGame") && SlotGame::instance->InSpin) playing.insert(Bright("Patch/Board"));
    int now = 0;
    for (int i = 0; i < 4; ++i) now += game.Sees("Gone" + std::to_string(i));
    gone = std::max(gone, now);
  }
  // Returns how many kinds of symbols were removed from the reels in the last free games. The reply counts from 0.
  static int Out() {
    return OwnMessage<Slot2::TDarurEduzFreeGame>(Model<ISlotGameModel>()->FreeGame)->redFGRemoveLv + 1;
  }
  void Play(const std::string& wish) {
    gone = 0;
    PlayTurn(wish);
    game.Wait(3);
  }
};

TEST_F(PumpkinGoods_10020, OnlyThePlayedPumpkinsGoodsAreUsedUp) {
  Play("level 0 2"), Play("level 1 2"), Play("level 2 2");
  Goods goods = Look();
  EXPECT_EQ(goods.isFull, (std::array{true, true, true}));
  EXPECT_GE(std::stoi(goods.spins), 14);
  EXPECT_GE(goods.cuts, 3);

  Play("free game 3");
  goods.spins = "9", goods.isFull[0] = false;
  EXPECT_EQ(Look(), goods);
  Play("free game 2");
  EXPECT_EQ(gone, Out());
  goods.cuts = 1, goods.isFull[1] = false;
  EXPECT_EQ(Look(), goods);
  Play("free game 1");
  goods.bets = "+0 BETS", goods.isFull[2] = false;
  EXPECT_EQ(Look(), goods);
}

TEST_F(PumpkinGoods_10020, PlayingPumpkinsAreBrightAndTheBlueOneRemovesSymbols) {
  Play("level 1 2");
  const auto row = [](int count) {
    return std::string(std::size_t(count), 'x') + std::string(std::size_t(4 - count), '.');
  };
  const struct {
    const char *wish, *bright;
    bool isBlue;
  } kCases[] = {{"free game 5", "x.x", false}, {"free game 4", ".xx", true}, {"free game 3", "x..", false}};
  for (const auto& [wish, bright, isBlue] : kCases) {
    SCOPED_TRACE(wish);
    playing.clear(), told.clear();
    const int before = Look().cuts;
    ScreenLog inDialog{"UIFreeDialog_10020/Out{}"}, symbols{"Gone{}", "Patch/Cut{}"};
    Play(wish);
    EXPECT_EQ(told, std::set<std::string>{bright});
    EXPECT_EQ(playing, std::set<std::string>{bright});
    EXPECT_EQ(Bright("Patch/Board"), "xxx");
    if (!isBlue) continue;
    const int out = Out();
    ASSERT_GE(out, 3);
    EXPECT_THAT(inDialog.ReadNew(), testing::StartsWith("-\n" + row(out) + "\n"));
    std::string oneByOne = ".... | " + row(before) + "\n";
    for (int i = out == before ? 1 : 0; i <= out; ++i) oneByOne += row(i) + " | " + row(out) + "\n";
    EXPECT_EQ(symbols.ReadNew(), oneByOne + ".... | " + row(out) + "\n.... | x...\n");
  }
}

TEST_F(PumpkinGoods_10020, EnoughTreatsWinTheirJackpotAndTheCountStartsAgain) {
  ScreenLog treats{"Treat4_{}", "Treat0_{}"};
  std::string spins = "free game 1\njackpots 4 3\njackpots 0 1\njackpots 4 2\njackpots 4 1";
  for (int i = 0; i < 20; ++i) spins += "\nnothing";
  Play(spins);
  EXPECT_EQ(treats.ReadNew(),
            "..... | ..\n"
            "xxx.. | ..\n"
            "xxx.. | x.\n"
            "xxxxx | x.\n"
            "..... | x.\n"
            "x.... | x.\n"
            "..... | ..\n");
}
