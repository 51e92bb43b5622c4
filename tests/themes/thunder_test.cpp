// Special symbols act in the thunderer's respins: they open rows and raise what all lines are worth.

#include "rules/theme10011/thunder.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct ThunderSpins : Spins {
  std::string locked, lit;     // how many rows, and which of the pays, one after the other
  std::string respins, lines;  // as they were counted last

  ThunderSpins() : Spins("1011") {}
  void Watch() override {
    if (!game.Sees("TextRespins") || !game.Sees("TextPay0")) return;
    const auto add = [](std::string& all, int now) {
      if (!all.ends_with(std::to_string(now))) all += std::to_string(now);
    };
    add(locked, game.Sees("LockedRow0") + game.Sees("LockedRow1"));
    const auto red = [&](int level) {
      return game.Find("TextPay" + std::to_string(level % 3 * 2)).Get<Text>()->color.r;
    };
    for (int level = 0; level < 3; ++level)
      if (red(level) > red(level + 1) && red(level) > red(level + 2)) add(lit, level);
    (game.Text("SpinWord") == "LINES" ? lines : respins) = game.Text("TextRespins");
  }
};

TEST_F(ThunderSpins, WhatHasLandedOpensRowsAndRaisesPays) {
  using Thunder::kOpen, Thunder::kRaise;
  for (const char* const wish : {"respin 26", "respin 27 28", "respin 28 27 28 27"}) {
    SCOPED_TRACE(wish);
    locked.clear(), lit.clear(), lines.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
    const auto own = Own<Slot2::TZeusBonusGame>(Model<ISlotGameModel>()->BonusGame);
    std::size_t raised = 0, opened = 0;  // others may have come, too
    const std::vector<Grid> course = GridsOf(own->themeRespin);
    for (const std::vector<int>& column : course.back())
      raised += std::size_t(std::ranges::count(column, kRaise)),
          opened += std::size_t(std::ranges::count(column, kOpen));
    EXPECT_EQ(locked, std::string("210").substr(0, 1 + opened));
    EXPECT_EQ(lit, std::string("012").substr(0, 1 + raised));
    const auto spins = Thunder::SpinsAt(course, int(course.size()) - 1);
    EXPECT_EQ(respins, std::to_string(spins.played) + " OF " + std::to_string(spins.all));
    const std::string won = std::to_string(own->winLines.size());
    EXPECT_EQ(lines, own->winLines.empty() ? "" : won + " OF " + won);
  }
}
