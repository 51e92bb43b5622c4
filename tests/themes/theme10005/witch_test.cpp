// A bonus in which each column spins on its own, and a map on which the player draws cards.

#include "rules/theme10005/witch.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1005.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct WitchBonus_10005 : MachineFixture {
  static constexpr std::size_t kReels = 5, kCards = 6;
  std::vector<std::string> columns{kReels};  // all texts that have appeared over each column, joined
  TextSteps counts[kReels];                  // successive texts over each column, such as "2 closed"
  std::vector<std::string> jackpots;
  std::string books;        // the features in two books, of which the player picks one
  std::string card, prize;  // the card that was drawn, and what it brought
  // text at the first castle of the map
  std::string castle;

  WitchBonus_10005() : MachineFixture("1005") {}
  void Spin(const std::string& wish) {
    PlayTurn(wish);
    game.Wait(3);
  }
  static std::string TextOn(const Node& panel, const std::string& name) {
    return panel.FindDeep(name)->Get<Text>()->GetText();
  }

 private:
  std::string jackpot_;

  void Watch() override {
    std::string jackpot;
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children()) {
      if (panel->name == "UIJackpot_Collect_10005") jackpot = TextOn(*panel, "Title") + " " + TextOn(*panel, "Reward");
      if (panel->name == "UIMapCollect_10005") prize = TextOn(*panel, "TextTotalWin");
      if (panel->name == "UIMap_10005" && !card.empty()) castle = Shown::Words(*panel->FindDeep("map_item3"), "orbs");
    }
    if (jackpot.empty() && !jackpot_.empty()) jackpots.push_back(jackpot_);
    jackpot_ = jackpot;
    for (std::size_t x = 0; x < kReels; ++x)
      if (const std::string over = "Spins" + std::to_string(x); game.Sees(over))
        if (const std::string now = game.Text(over); !columns[x].ends_with(now)) columns[x] += now;
    ReadColumns(*UIKit::Root().node->FindDeep("UITheme_10005"));
    if (game.Sees("UIPickDialog_10005")) {
      const Node& page = game.Find("UIPickDialog_10005");
      for (const char* const held : {"free0", "link0", "free1", "link1"})
        if (Shown::Is(page, held) && books.find(held) == books.npos) books += held + std::string(" ");
    }
    if (game.Sees("UIPickDialog_10005/book0") && Any(20) == 0) game.Tap("UIPickDialog_10005/book0");
    if (game.Sees("UIMapCardChose_10005") && card.empty()) Draw(game.Find("UIMapCardChose_10005"));
  }
  void ReadColumns(const Node& screen) {
    for (std::size_t x = 0; x < kReels; ++x) {
      const std::string number = std::to_string(x), left = Shown::Words(screen, "Spins" + number);
      if (left.empty()) continue;
      Add(counts[x], left + (Shown::Is(screen, "Closed" + number) ? " closed" : "") +
                         (Shown::Is(screen, "Full" + number) ? " full" : ""));
    }
  }
  void Draw(const Node& page) {
    for (std::size_t i = 0; i < kCards; ++i) {
      const Node& one = *page.FindDeep("card" + std::to_string(i));
      if (!one.Find("Back")->ActiveSelf()) card = TextOn(one, "rate" + std::to_string(i));
    }
    if (card.empty() && Any(20) == 0) game.TapAt(Input::WorldToScreen(page.FindDeep("card3")->WorldRect().Center()));
  }
};

TEST_F(WitchBonus_10005, EachFullColumnWinsItsOwnJackpot) {
  for (const char* const wish : {"link 1", "link 1", "book 2"}) {
    SCOPED_TRACE(wish);
    columns.assign(kReels, ""), jackpots.clear(), books.clear();
    for (TextSteps& count : counts) count.clear();
    Spin(wish);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const std::vector<Grid> boards = GridsOf(OwnMessage<Slot2::TWitchBonusGame>(bonus)->themeRespin);
    const Grid last = boards.back();
    for (std::size_t x = 0; x < kReels; ++x) {
      TextSteps expected;
      for (std::size_t shown = 0; shown < boards.size(); ++shown) {
        const Witch::Column column = Witch::ColumnsAt(boards, shown)[x];
        Add(expected, column.isFull ? "WON! full" : std::to_string(column.left) + (column.Turns() ? "" : " closed"));
        if (column.Turns() && shown + 1 < boards.size()) Add(expected, std::to_string(column.left - 1));
      }
      EXPECT_EQ(counts[x], expected) << x;
    }
    EXPECT_EQ(books, wish == std::string("book 2") ? "link0 free1 " : "");
    for (std::size_t x = 0; x < kReels; ++x)
      EXPECT_TRUE(columns[x].ends_with(std::ranges::count(last[x], 0) == 0 ? "WON!" : "0")) << x << ": " << columns[x];
    std::vector<std::string> won;
    for (const auto& jackpot : bonus->jpWin) {
      EXPECT_EQ(std::ranges::count(last.at(std::size_t(*jackpot->jpId)), 0), 0);
      won.push_back(game.Text("Tier" + std::to_string(*jackpot->jpId)) + " JACKPOT " + CoinsOnScreen(jackpot->jpWin));
    }
    EXPECT_EQ(jackpots, won);
  }
}

TEST_F(WitchBonus_10005, ACardBringsWhatItShows) {
  const struct {
    const char *wish, *card;
    // the card's prize, as a multiple of the bet; 0: the card has no prize
    int times;
    const char* castle;  // text at the next castle after the card
  } kCases[] = {{"card 4", "2X", 0, "X3 "}, {"card 0", "4X", 4, "X3 "}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    card.clear(), prize.clear();
    Spin(c.wish);
    EXPECT_EQ(card, c.card);
    EXPECT_EQ(prize, c.times == 0 ? "" : CoinsOnScreen(Model<ISlotGameModel>()->BonusGame->bet * c.times));
    EXPECT_TRUE(castle.starts_with(c.castle)) << castle;
  }
}

TEST_F(WitchBonus_10005, MoreFreeGamesAreCountedOnceTheirSignIsThere) {
  Wish("book 1\nfree game\nnothing\n");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return PressThere("UIPickDialog_10005/book0"), game.Sees("FreeMore"); });
  const auto free = Model<ISlotGameModel>()->FreeGame;
  EXPECT_EQ(game.Text("TextFreeMore"), "+" + std::to_string(*free->triggerFreeSpins) + " FREE GAMES");
  const std::string before = game.Text("TextFreeGame");
  game.Gone("FreeMore");
  EXPECT_EQ(game.Text("TextFreeGame"), before);
  game.Until([&] { return game.Text("TextFreeGame").ends_with(std::to_string(*free->totalFreeSpins)); }, 1);
  FinishTurn(false);
}

// The wish "card 4" draws a card that raises what the map's next castle pays.
TEST_F(WitchBonus_10005, TheMapSaysWhatTheNextCastlePays) {
  for (const char* const wish : {"card 4", "card 4"}) {
    card.clear();
    Spin(wish);
    const auto map = OwnMessage<Slot2::TWitchMapInfo>(Model<ISlotGameModel>()->MapInfo);
    game.Tap("ButtonMap");
    game.Until("BackButton");
    const int castle = *std::ranges::upper_bound(Witch::kBuildings, int(map->stage));
    const Node& page = game.Find("UIMap_10005");
    EXPECT_EQ(
        Shown::Words(*page.FindDeep("map_item" + std::to_string(castle)), "orbs"),
        "X" + std::to_string(*map->respinMulti) + "  " + Coins::TransSymbolValue(map->avgBet * map->respinMulti, 3));
    EXPECT_EQ(Shown::Words(page, "Value"), Coins::TransSymbolValue(map->avgBet, 3));
    EXPECT_GT(*map->respinMulti, 1);
    game.Tap("BackButton");
    game.Gone("UIMap_10005");
  }
}
