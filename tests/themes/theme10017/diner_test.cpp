// What the diner's respins pay, and in which order.

#include "rules/theme10017/diner.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1017.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"

struct DinerRespins_10017 : MachineFixture {
  // The text of a dialog, and the total win after this dialog.
  struct Told {
    std::string says, total;
    bool operator==(const Told&) const = default;
    friend void PrintTo(const Told& told, std::ostream* out) { *out << told.says << ", " << told.total; }
  };
  std::vector<Told> told;
  TextSteps played;   // successive texts above the reels
  std::string lamps;  // successive numbers of lit lamps
  bool wasOneOpen = false;

  DinerRespins_10017() : MachineFixture("1017") {}
  void Spin(const std::string& wish) {
    told.clear(), played.clear(), lamps.clear(), wasOneOpen = false;
    PlayTurn(wish);
  }

 private:
  std::string dialog_;

  static std::string TextOn(const Node& panel, const char* name) {
    return panel.FindDeep(name)->Get<Text>()->GetText();
  }
  static std::string Read(const Node& panel) {
    if (panel.name == "UIJPDialog_10017") return TextOn(panel, "Title") + " " + TextOn(panel, "Reward");
    if (panel.name != "UIPersonDialog_10017" || !panel.FindDeep("Start")->ActiveSelf()) return "";
    return panel.FindDeep("Picture")->Get<Image>()->sprite->name + " " + TextOn(panel, "Game") +
           TimesIn(TextOn(panel, "Rule"));
  }
  static std::string TimesIn(const std::string& rule) {
    const auto times = rule.find(" X");
    return times == std::string::npos ? "" : rule.substr(times);
  }
  void Watch() override {
    std::string now;
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children()) now += Read(*panel);
    if (now.empty() && !dialog_.empty()) told.push_back({dialog_, game.Text("TextTotalWin")});
    dialog_ = now;
    if (const Node& screen = *UIKit::Root().node->FindDeep("UITheme_10017"); Shown::Is(screen, "TextPerson"))
      Add(played, Shown::Picture(screen, "PersonPicture") + " " + Shown::Words(screen, "TextPerson") +
                      TimesIn(Shown::Words(screen, "TextRule")));
    if (!game.Sees("Respins")) return;
    wasOneOpen = wasOneOpen || game.Sees("LastCell");
    const auto lit = std::ranges::count_if(std::array{"Lamp0", "Lamp1", "Lamp2"},
                                           [this](const char* lamp) { return game.Sees(lamp); });
    if (!lamps.ends_with(std::to_string(lit))) lamps += std::to_string(lit);
  }
};

TEST_F(DinerRespins_10017, OnlyAFullBoardWinsTheGrandJackpot) {
  const struct {
    const char *wish, *lamps;
    bool wasOneOpen;
    std::string first;  // what the first dialog says
  } kCases[] = {{"respin 2010 2010 2010 2010 2010 2010 2010 2010", "3210", true, ""},
                {"full respin", "3232323", true, "GRAND JACKPOT"},
                {"respin 3001 3001 2010 2010 2010 2010 2010 2010 2010", "3", false, "GRAND JACKPOT"}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    Spin(c.wish);
    EXPECT_EQ(lamps, c.lamps);
    EXPECT_EQ(wasOneOpen, c.wasOneOpen);
    EXPECT_EQ(told.empty() ? "" : told.front().says.substr(0, c.first.size()), c.first);
    EXPECT_EQ(told.empty(), c.first.empty());
  }
  // The first MINI pays the amount to which the jackpot has grown, the second one the start value.
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  ASSERT_EQ(told.size(), 3U);
  EXPECT_EQ(told[1].says, "MINI JACKPOT " + CoinsOnScreen(bonus->jpWin.at(1)->jpWin));
  EXPECT_EQ(told[2].says, "MINI JACKPOT " + CoinsOnScreen(bonus->bet * 10));
}

TEST_F(DinerRespins_10017, GuestsPlayInTheOrderOfTheirSeatsAndEachPaysOneGame) {
  Spin("respin 3004 3005 3006 3007 3005 2020");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = OwnMessage<Slot2::TDaruvireVevazBonusGame>(bonus);
  std::vector<Told> expected;
  std::int64_t total = 0;
  std::size_t parked = 0;
  const auto plays = [&](const char* says, std::int64_t win) {
    expected.push_back({says, total > 0 ? CoinsOnScreen(total) : ""});
    total += win;
  };
  const Grid board = GridsOf(own->themeRespin).back();
  for (const std::vector<int>& column : board)
    for (const int symbol : column) {
      if (symbol == 2020) total += bonus->bet * 2;
      if (symbol == 3004) plays("symbol_3004 SURF TIME", own->surfsUps.at(0)->baseInfo->win);
      if (symbol == 3005) plays("symbol_3005 CAR PARK", own->freeParkings.at(parked++)->baseInfo->win);
      if (symbol == 3006) plays("symbol_3006 DUET", own->missDivas.at(0)->baseInfo->win);
      if (symbol != 3007) continue;
      plays("symbol_3007 CHEF'S SPECIAL", own->topChefs.at(0)->baseInfo->win);
      expected.back().says += " X" + std::to_string(own->topChefs.at(0)->multi);
    }
  EXPECT_EQ(told, expected);
  TextSteps games;
  for (const Told& dialog : expected) {
    // the multiplier appears a little later than the rest of the text
    Add(games, dialog.says.substr(0, dialog.says.find(" X")));
    Add(games, dialog.says);
  }
  EXPECT_EQ(played, games);
  EXPECT_EQ(game.Text("TextTotalWin"), CoinsOnScreen(total));
}

TEST_F(DinerRespins_10017, RingAgainAfterReentry) {
  Wish("respin 2010 3001 2005");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIReSpinDialog_10017");
  Leave();
  const ExpectSounds all{"common_bell"};
  GoIn();
  AdvanceUntil("UIReSpinDialog_10017");
}
