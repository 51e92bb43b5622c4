#include "api/game_app.h"
#include "api/machine.h"
#include "api/pop_scene.h"
#include "api/user.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/missions/panel_ids.h"
#include "game_fixture.h"
#include "gateway/players.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

struct GrowthFund : GameFixture {
  // Checks all rows. `reached`: marks of the two levels that the player has reached; `later`: marks of all other levels
  void ExpectRows(const std::set<std::string>& reached, const std::set<std::string>& later) {
    constexpr const char* kRows[] = {"6B, 100M, 20",  "12B, 200M, 25", "18B, 300M, 30",  "24B, 40, 400M, 35",
                                     "30B, 500M, 40", "36B, 600M, 50", "42B, 700M, 60",  "48B, 80, 800M, 75",
                                     "54B, 900M, 90", "60B, 1B, 105",  "66B, 1.1B, 125", "72B, 120, 1.2B, 150"};
    for (int i = 0; i < int(std::size(kRows)); ++i) {
      const std::string row = "level" + std::to_string(i + 1);
      EXPECT_EQ(WordsIn(game, row), kRows[i]);
      std::set<std::string> marks;
      for (const std::string side : {"left", "right"})
        for (const std::string mark : {"Ready", "Lock", "Done"})
          if (game.Find(row).Find(side + "/" + mark)->ActiveSelf()) marks.insert(side + " " + mark);
      EXPECT_EQ(marks, i < 2 ? reached : later) << row;
    }
  }
};

// The fund's first step is at level 20, the second at level 25.
TEST_F(GrowthFund, PaysReachedLevelsAlsoAfterALatePurchase) {
  Player::newcomer.level = 25;
  LogIn();
  game.Until("Mission", 60);
  game.Wait(3);
  std::int64_t before = Coins();
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIGrowthFundMain);
  game.Until("UIGrowthFundPassCollect");
  ExpectRows({"left Lock", "right Ready"}, {"left Lock"});
  EXPECT_EQ(WordsIn(game, "BuyBtn"), "GET IT FOR $19.99, +1");
  EXPECT_EQ(WordsIn(game, "UIGrowthFundPassCollect"),
            "YOUR GIFTS, Collect these now, 100M, 200M, COLLECT, The growth fund adds all of these:, 12B, 6B, GET IT "
            "FOR $19.99");
  game.Wait(1);
  game.Tap("UIGrowthFundPassCollect/CloseBtn");
  game.Gone("UIGrowthFundPassCollect");
  for (const char* const closed : {"level1/left/cell0", "level3/right/cell0"}) {
    game.Tap(closed);
    game.Wait(1);
    EXPECT_FALSE(game.Sees("UIGrowthFundPassCollect")) << closed;
  }
  game.Tap("level1/right/cell0");
  game.Until("UIGrowthFundPassCollect");
  game.Wait(1);
  game.Tap("UIGrowthFundPassCollect/collectButton");
  game.Gone("UIGrowthFundPassCollect");
  CollectAward();
  EXPECT_EQ(Coins(), before + (1 + 2) * 100'000);

  game.Tap("level1/left/cell0");  // this gift can't be collected yet, as the fund isn't bought
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UIGrowthFundMain/BuyBtn"));

  Changes tiers(game, "UIGrowthFundMain/Body/Head");
  game.Tap("UIGrowthFundMain/BuyBtn");
  CollectAward();
  game.Until([] {  // the purchase also brings a treasure key; closes the page that shows the key
    if (const Ref<UIPanel> key = LayerManager::FindPanel("UITreasureFirstGet")) key->CloseSelf();
    return bool(LayerManager::FindPanel("UIGrowthFundPassBuyCollect"));
  });
  game.Wait(1);
  game.Tap("check");
  CloseVipNews();
  game.Until("UIGrowthFundPassCollectPlus");
  ExpectRows({"left Ready", "right Done"}, {});
  EXPECT_EQ(tiers.ReadNew(),
            "vipIcon1: 0 -> 2\n"
            "lVipAdd1: 1x -> 1.1x\n"
            "vipLvProgress: 0% -> 67%\n"
            "vipCtx: 0/100 -> 2000/3000\n"
            "vipIcon2: 1 -> 3\n"
            "lVipAdd2: 1.05x -> 1.15x\n")
      << "a dollar brings 100 points";
  game.Wait(1);
  before = Coins();
  game.Tap("UIGrowthFundPassCollectPlus/collect");
  game.Gone("UIGrowthFundPassCollectPlus");
  CollectAward();
  constexpr std::int64_t kTimes = 6;  // the fund's gifts are multiplied by 6 at the player's level
  EXPECT_EQ(Coins(), before + kTimes * (1 + 2) * 1'000'000);
  EXPECT_FALSE(game.Sees("UIGrowthFundMain/BuyBtn"));
}

// The player collects free gifts just when the payment for the fund arrives. The coins of both must be shown once.
TEST_F(GrowthFund, ShowsItsCoinsOnceBesideGiftsCollectedAtTheSameTime) {
  Player::newcomer.level = 25;
  LogIn("vip 4 8000\n");
  game.Until("Mission", 60);
  game.Wait(3);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIGrowthFundMain);
  game.Tap("UIGrowthFundPassCollect/CloseBtn");
  game.Gone("UIGrowthFundPassCollect");
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 3\n");
  const std::int64_t paid = ServerValue("paid");
  game.Tap("UIGrowthFundMain/BuyBtn");
  game.Tap("level1/right/cell0");
  game.Until("UIGrowthFundPassCollect");
  game.Until([&] { return ServerValue("paid") > paid; });
  game.Find("UIGrowthFundPassCollect/collectButton").Get<Button>()->FireClick();
  for (const char* const coins : {"300,000,000", "18,000,000,000"}) {
    game.Until([] {  // closes the page about the treasure week's key, and the page that confirms the purchase
      for (const char* const page : {"UITreasureFirstGet", "UIGrowthFundPassBuyCollect"})
        if (const Ref<UIPanel> open = LayerManager::FindPanel(page)) open->CloseSelf();
      return bool(LayerManager::FindPanel("UIAward"));
    });
    game.Wait(1);
    EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr(coins));
    CollectAward();
  }
}

TEST_F(GrowthFund, OpensByItselfWhenALevelIsReached) {
  Player::newcomer.level = 24, Player::newcomer.points = Players::NeedExp(24) - 1;
  AllowOffers({25});
  EnterAMachine("knows the game\n");  // without "knows the game", the guide to the first island would open
  game.Tap("ButtonSpin");
  game.Until("UIGrowthFundMain", 40);
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("level2/Line/progressMask")) << "the line hasn't reached the level yet";
  game.Until("UIGrowthFundPassCollect");
  EXPECT_EQ(game.Find("level2/Line/progressMask").scale.y, 1);
  game.Wait(0.5);
  EXPECT_THAT(WordsIn(game, "UIGrowthFundPassCollect"),
              testing::StartsWith("YOUR GIFTS, Collect these now, 100M, 200M, COLLECT, "));
}

}  // namespace
