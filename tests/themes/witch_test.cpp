// The witch's columns turn by themselves, and a full one wins its jackpot. On her map he draws cards.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "protocol/Theme1005.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct WitchBonus : Spins {
  static constexpr std::size_t kReels = 5, kCards = 6;
  std::vector<std::string> columns{kReels};  // what stood over each, one after the other
  std::vector<std::string> jackpots;
  std::string card, prize;  // that he has drawn, and what it brought

  WitchBonus() : Spins("1005") {}
  void Spin(const std::string& wish) {
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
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
      if (panel->name == "UIJPDialog_10005") jackpot = TextOn(*panel, "Title") + " " + TextOn(*panel, "Reward");
      if (panel->name == "UIMapCollect_10005")
        prize = TextOn(*panel, panel->FindDeep("Collect")->ActiveSelf() ? "TextTotalWin" : "Game");
    }
    if (jackpot.empty() && !jackpot_.empty()) jackpots.push_back(jackpot_);
    jackpot_ = jackpot;
    for (std::size_t x = 0; x < kReels; ++x)
      if (const std::string over = "Spins" + std::to_string(x); game.Sees(over))
        if (const std::string now = game.Text(over); !columns[x].ends_with(now)) columns[x] += now;
    if (game.Sees("UIPickDialog_10005/book0") && Any(20) == 0) game.Tap("UIPickDialog_10005/book0");
    if (game.Sees("UIMapCardChose_10005") && card.empty()) Draw(game.Find("UIMapCardChose_10005"));
  }
  void Draw(const Node& page) {
    for (std::size_t i = 0; i < kCards; ++i) {
      const Node& one = *page.FindDeep("card" + std::to_string(i));
      if (!one.Find("Back")->ActiveSelf()) card = TextOn(one, "rate" + std::to_string(i));
    }
    if (card.empty() && Any(20) == 0) game.TapAt(Input::WorldToScreen(page.FindDeep("card3")->WorldRect().Center()));
  }
};

TEST_F(WitchBonus, EachFullColumnWinsItsOwnJackpot) {
  for (const char* const wish : {"link 1", "link 1", "book 2"}) {
    SCOPED_TRACE(wish);
    columns.assign(kReels, ""), jackpots.clear();
    Spin(wish);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const Grid last = GridsOf(Own<Slot2::TWitchBonusGame>(bonus)->themeRespin).back();
    for (std::size_t x = 0; x < kReels; ++x)
      EXPECT_TRUE(columns[x].ends_with(std::ranges::count(last[x], 0) == 0 ? "WON!" : "0")) << x << ": " << columns[x];
    std::vector<std::string> won;
    for (const auto& jackpot : bonus->jpWin) {
      EXPECT_EQ(std::ranges::count(last.at(std::size_t(*jackpot->jpId)), 0), 0);
      won.push_back(game.Text("Tier" + std::to_string(*jackpot->jpId)) + " JACKPOT " + Written(jackpot->jpWin));
    }
    EXPECT_EQ(jackpots, won);
  }
}

TEST_F(WitchBonus, ACardBringsWhatItShows) {
  const struct {
    const char *wish, *card;
    int times;  // of the bet; none: it is for the next castle
    std::string prize;
  } kCases[] = {{"card 0", "4X", 4, ""}, {"card 4", "+1", 0, "NEXT CASTLE X2"}, {"card 5", "10X", 10, ""}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.wish);
    card.clear();
    Spin(c.wish);
    EXPECT_EQ(card, c.card);
    EXPECT_EQ(prize, c.times == 0 ? c.prize : Written(Model<ISlotGameModel>()->BonusGame->bet * c.times));
  }
}
