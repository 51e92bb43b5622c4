// Fish are caught one after the other: first those with coins, then jackpots, at last free games.

#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/theme10007/fishing.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "ui/coins/coins.h"

struct FishCaught_10007 : MachineFixture {
  std::vector<std::string> caught;  // the text of each fish
  std::string left;                 // successive numbers of symbols left to catch: "321"
  std::int64_t bet = 0;

  FishCaught_10007() : MachineFixture("1007") { coins_ = TextOn("CaughtCoinWords"); }
  static bool IsPale(const Node& fish) {
    const auto* const group = fish.Get<CanvasGroup>();
    return group && group->alpha < 1;
  }
  static std::string TextOn(const char* name) { return UIKit::Root().node->FindDeep(name)->Get<Text>()->GetText(); }

 private:
  std::string coins_, jackpot_;

  void Add(std::string& last, const std::string& now) {
    if (std::exchange(last, now) != now && !now.empty()) caught.push_back(now);
  }
  void CountFish() {
    if (!game.Sees("Board0")) return;  // ignores fish in free games
    const Node* const shade = SlotGame::instance->node->FindDeep("Shade");
    if (!shade || !shade->Active()) return;
    std::string now = "0";
    for (const UILineAnimType layer : {UILineAnimType::Symbol, UILineAnimType::SymbolAfter2})
      for (const auto& [at, symbol] : SlotGame::instance->LineAnim()->Layer(layer).allSymbol)
        now[0] = char(now[0] + (symbol && symbol->Active() && !IsPale(*symbol)));
    if (!left.ends_with(now)) left += now;
  }
  void Watch() override {
    CountFish();
    if (const auto& told = Model<ISlotGameModel>()->BonusGame; told && bet == 0) bet = told->bet;
    Add(coins_, TextOn("CaughtCoinWords"));
    const std::string dialog = "UIJPDialog_10007/Title";
    Add(jackpot_, game.Sees(dialog) ? game.Text(dialog) : "");
  }
};

TEST_F(FishCaught_10007, EachSaysWhatItBrings) {
  PlayTurn("fish 2009 2015 2001 2008 2013");
  ASSERT_GE(caught.size(), 4U);  // free games may add more fish
  const auto written = [](std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); };
  // The two coins may come in any order, and so may the two jackpots.
  EXPECT_THAT(std::vector(caught.begin(), caught.begin() + 2),
              testing::UnorderedElementsAre(written(bet), written(bet * 50)));
  EXPECT_THAT(std::vector(caught.begin() + 2, caught.begin() + 4),
              testing::UnorderedElementsAre("MINOR JACKPOT", "MAXI JACKPOT"));
  EXPECT_EQ(left, "654321") << "five fish, and the line";
}

TEST_F(FishCaught_10007, StayPaleUntilTheReelsTurn) {
  PlayTurn("fish 2001 2008");
  int fish = 0;
  SlotGame::instance->IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (!Fishing::IsFish(at.SymbolId)) return;
    ++fish;
    EXPECT_TRUE(IsPale(*SlotGame::instance->GetCell(at.x, at.y))) << "it came back";
  });
  EXPECT_EQ(fish, 2);
}
