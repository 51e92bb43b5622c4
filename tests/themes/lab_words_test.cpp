// The prizes above the laboratory's reels, and what its flasks say that they have taken.

#include "api/bets.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "spins_fixture.h"
#include "ui/coins/coins.h"

struct LabWords : Spins {
  LabWords() : Spins("1062") {}
  static std::vector<std::string> Taken() {
    std::vector<std::string> words;
    for (const Text* const text : UIKit::Root().node->GetAllBelow<Text>())
      if (text->node->name == "TakenCoins")
        words.push_back(text->node->Parent()->FindDeep("TakenHead")->Get<Text>()->GetText() + text->GetText());
    return words;
  }
  std::vector<std::string> Times() const {  // "" for a prize that isn't raised
    std::vector<std::string> times;
    for (int prize = 0; prize < 15; ++prize) {
      const std::string number = std::to_string(prize);
      times.push_back(game.Sees("Badge" + number) ? game.Text("Times" + number) : "");
    }
    return times;
  }
};

TEST_F(LabWords, AFlaskTakesAPrizeAsHighAsPowerHasRaisedIt) {
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  const auto coins = [](std::int64_t worth) { return "$" + Coins::TransSymbolValue(worth, 3); };
  std::vector<std::string> times = Times();
  Wish("power 1 3\nclaim 2 10\n");
  game.Tap("ButtonSpin");
  FinishTurn(false);
  EXPECT_EQ("$" + game.Text("Amount1"), coins(bet * 3 / 2));
  times[1] = "x3";
  EXPECT_EQ(Times(), times);
  game.Tap("ButtonSpin");
  std::vector<std::string> all;
  std::size_t before = 0;
  game.Until(
      [&] {
        PressOn();
        const std::vector<std::string> now = Taken();
        if (now.size() > before) all.push_back(now.back());
        if (!now.empty() && all.size() == 1) times = Times();  // the reels may have brought more power
        before = now.size();
        return IsIdle();
      },
      120);
  ASSERT_GE(all.size(), 2U);
  ASSERT_EQ(times[1].size(), 2U);
  EXPECT_EQ(all[0], times[1] + coins(bet * 3 / 2 * (times[1].back() - '0')));
  EXPECT_THAT(all[1], testing::StartsWith("MINI$"));
  for (std::size_t i = 2; i < all.size(); ++i) EXPECT_THAT(all[i], testing::StartsWith(times[0] + "$"));
  times[1] = times[9] = "";
  if (all.size() > 2) times[0] = "";
  EXPECT_EQ(Times(), times);
}
