// Tests the respins, the jackpots and the free games of this machine.

#include "rules/theme10011/thunder.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/coins/coins.h"

struct ThunderSpins_10011 : MachineFixture {
  // `locked`: successive numbers of locked rows. `lit`: successive levels that the pay table highlights.
  std::string locked, lit;
  std::string respins;  // the last text of the spin counter
  struct Strips {
    // Two turning strips stop at the player's prizes: one at an amount, the other at a jackpot. `dialog` is the title
    // of the jackpot's dialog.
    std::string coins, jackpot, dialog;
    bool operator==(const Strips&) const = default;
    friend void PrintTo(const Strips& strips, std::ostream* out) {
      *out << strips.coins << ", " << strips.jackpot << ", " << strips.dialog;
    }
  };
  std::vector<Strips> won;
  TextSteps games;  // texts of the free games' counter, in order
  int framed = 0;   // number of framed cells that add free games

  ThunderSpins_10011() : MachineFixture("1011") {}
  static const Node& AtMark(const Node& page, const char* strip) {
    const Node* nearest = nullptr;
    const auto way = [&](const Node& field) {
      return std::abs(field.Position().y - page.FindDeep("Winner")->Position().y);
    };
    for (const Node* const field : page.FindDeep(strip)->Children())
      if (field->Active() && (!nearest || way(*field) < way(*nearest))) nearest = field;
    return *nearest;
  }
  void WatchStrips() {
    if (const bool stands = game.Sees("UIWheel_10011/Winner"); std::exchange(stands_, stands) != stands && stands) {
      const Node& page = game.Find("UIWheel_10011");
      won.push_back(
          {Shown::Words(AtMark(page, "CoinStrip"), "Amount"), Shown::Words(AtMark(page, "JackpotStrip"), "Word")});
    }
    if (const char* const title = "UIJPDialog_10011/Title"; !won.empty() && game.Sees(title))
      won.back().dialog = game.Text(title);
  }
  void Watch() override {
    WatchStrips();
    if (game.Sees("FreeBan/FreeTimes")) {
      Add(games, game.Text("FreeBan/FreeTimes"));
      int cells = 0;
      for (const Node* const node : game.Find("UITheme_10011").FindDeep("FrameLayer")->Children())
        cells += node->name == "Added";
      framed = std::max(framed, cells);
    }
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
    respins = game.Text("TextRespins");
  }

 private:
  bool stands_ = false;
};

TEST_F(ThunderSpins_10011, SpecialSymbolsOpenRowsAndRaisePays) {
  using Thunder::kOpen, Thunder::kRaise;
  for (const char* const wish : {"respin 26", "respin 27 28", "respin 28 27 28 27"}) {
    SCOPED_TRACE(wish);
    locked.clear(), lit.clear();
    PlayTurn(wish);
    game.Wait(3);
    const auto own = OwnMessage<Slot2::TZeusBonusGame>(Model<ISlotGameModel>()->BonusGame);
    std::size_t raised = 0, opened = 0;  // counted, as further symbols may land by chance
    const std::vector<Grid> course = GridsOf(own->themeRespin);
    for (const std::vector<int>& column : course.back())
      raised += std::size_t(std::ranges::count(column, kRaise)),
          opened += std::size_t(std::ranges::count(column, kOpen));
    EXPECT_EQ(locked, std::string("210").substr(0, 1 + opened));
    EXPECT_EQ(lit, std::string("012").substr(0, 1 + raised));
    const auto spins = Thunder::SpinsAt(course, int(course.size()) - 1);
    EXPECT_EQ(respins, std::to_string(spins.played) + " OF " + std::to_string(spins.all));
  }
}

TEST_F(ThunderSpins_10011, StripsStopAtTheCoinsAndTheJackpotThatAreWon) {
  for (const char* const wish : {"respin 21", "respin 22 23"}) {
    SCOPED_TRACE(wish);
    won.clear();
    PlayTurn(wish);
    game.Wait(3);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const auto own = OwnMessage<Slot2::TZeusBonusGame>(bonus);
    std::vector<Strips> expected;
    for (std::size_t i = 0; i < bonus->jpWin.size(); ++i) {
      const std::string name = game.Text("Tier" + std::to_string(*bonus->jpWin[i]->jpId));
      expected.push_back({Coins::TransGoldValue(bonus->bet * own->bgJpLeftMulti[i] / 10, 3), name, name + " JACKPOT"});
    }
    EXPECT_FALSE(expected.empty());
    EXPECT_EQ(won, expected);
  }
}

TEST_F(ThunderSpins_10011, ReentryAtTheStripsLeadsToTheJackpotsDialog) {
  Wish("respin 21");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIWheel_10011");
  Leave();
  GoIn();
  AdvanceUntil("UIJPDialog_10011");
  FinishTurn();
}

TEST_F(ThunderSpins_10011, ReentryAfterTheLastRespinOnlyPaysThem) {
  Wish("respin 26");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextRespins");
  AdvanceUntil([] { return Theme10011::HasSeenRespins(); });
  Leave();
  GoIn();
  AdvanceUntil([this] {
    EXPECT_FALSE(game.Sees("TextRespins"));
    const auto slot = Model<ISlotGameModel>();
    return HasFailure() || slot->GetTotalWin() == slot->FeatureBaseWin(E_FEATURE_GAME::FeatureBonusGame);
  });
}

TEST_F(ThunderSpins_10011, EachFramedCellBringsItsFreeGames) {
  for (const int clouds : {3, 4}) {
    SCOPED_TRACE(clouds);
    games.clear(), framed = 0;
    Wish("scatters " + std::to_string(clouds) + "\nnothing");
    game.Tap("ButtonSpin");
    AdvanceUntil([this] { return Watch(), game.Sees("UIFreeDialog_10011"); });
    game.Wait(1);
    const int won = *Model<ISlotGameModel>()->FreeGame->totalFreeSpins, each = Thunder::SpinsOfCell(clouds);
    TextSteps expected{"0"};
    for (int sum = each; sum <= won; sum += each) expected.push_back(std::to_string(sum));
    EXPECT_EQ(games, expected);
    EXPECT_EQ(framed, won / each);
    EXPECT_EQ(game.Text("UIFreeDialog_10011/TextFreeTimes"), std::to_string(won));
    FinishTurn(false);
  }
}
