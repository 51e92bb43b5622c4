// The ape's respins, with helper symbols that improve coins, and the meters beside the reels.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10008/helper_respins.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct ApeRespins_10008 : MachineFixture {
  // Successive sums while the player cuts fruits, a part of the bonus.
  std::vector<std::string> sums;
  std::string paid;  // last amount in the frame that shows the payment
  TextSteps spins;   // successive texts of the spin counter
  TextSteps lamps;   // successive numbers of lit lamps during free games

  ApeRespins_10008() : MachineFixture("1008") {}
  void Watch() override {
    if (game.Sees("rewardFrame")) paid = game.Text("rewardFrame/reward");
    if (const auto slot = Model<ISlotGameModel>(); slot->HasFreeGame && !slot->HasBonusGame) {
      int lit = 0;
      for (int i = 0; i < 5; ++i) lit += game.Sees("BananaRow/Lamp" + std::to_string(i));
      Add(lamps, std::to_string(lit));
    }
    if (game.Sees("respinTime")) Add(spins, game.Text("respinTime"));
    if (game.Sees("TextFruitSum")) Add(sums, game.Text("TextFruitSum"));
    for (int i = 0; i < 12; ++i)
      if (const std::string fruit = "Fruit" + std::to_string(i); game.Sees(fruit) && Any(40) == 0)
        return game.TapAt(Input::WorldToScreen(game.Find(fruit).Position()));
  }
};

TEST_F(ApeRespins_10008, EachCutAddsTheNextFruitAndAllOfItIsPaid) {
  for (const char* const wish : {"pick respin", "power respin", "times respin"}) {
    SCOPED_TRACE(wish);
    sums.clear();
    PlayTurn(wish);
    game.Wait(3);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const auto own = OwnMessage<Slot2::TZuduRuzaBonusGame>(bonus);
    std::vector<std::string> expected;
    std::int64_t sum = 0;
    for (const std::int64_t fruit : own->pickList) expected.push_back(Coins::TransSymbolValue(sum += fruit, 3));
    if (!sums.empty() || wish == std::string("pick respin")) EXPECT_EQ(sums, expected);
    EXPECT_EQ(paid, CoinsOnScreen(bonus->bonusWin));
  }
}

// At first, there are five respins. Each symbol that lands adds one.
TEST_F(ApeRespins_10008, SpinsAreCountedAsTheyAreAdded) {
  using namespace HelperRespins;
  for (const char* const wish : {"respin", "full respin", "times respin"}) {
    SCOPED_TRACE(wish);
    spins.clear();
    PlayTurn(wish);
    game.Wait(3);
    const std::vector<Grid> told =
        GridsOf(OwnMessage<Slot2::TZuduRuzaBonusGame>(Model<ISlotGameModel>()->BonusGame)->themeReSpin);
    Grid reels;
    for (const auto& reel : Model<ISlotGameModel>()->MainGame->wheel->reels)
      for (int& symbol : reels.emplace_back(reel->symbols)) symbol = IsBonus(symbol) ? symbol : 0;
    std::vector<Grid> boards{reels};
    boards.insert(boards.end(), told.begin(), told.end());
    TextSteps expected;
    for (int shown = 0; shown < int(boards.size()); ++shown) {
      const HelperRespins::Spins now = SpinsAt(boards, shown);
      const std::string of = " OF " + std::to_string(now.total);
      Add(expected, "SPIN " + std::to_string(now.total - now.left) + of);
      const bool isOpen = std::ranges::any_of(boards[std::size_t(shown)], [](const std::vector<int>& column) {
        return std::ranges::any_of(column, [](int symbol) { return symbol == 0 || Leaves(symbol); });
      });
      // A full board doesn't spin.
      if (!isOpen) break;
      if (shown + 1 < int(boards.size())) Add(expected, "SPIN " + std::to_string(now.total - now.left + 1) + of);
    }
    EXPECT_EQ(spins, expected);
  }
}

TEST_F(ApeRespins_10008, LampsAndTheChestAreAsTheServerSays) {
  const Node& screen = *UIKit::Root().node->FindDeep("UITheme_10008");
  const auto shown = [&](const std::string& part, int count) {
    std::string lit;
    for (int i = 0; i < count; ++i)
      if (Shown::Is(screen, part + std::to_string(i))) lit += std::to_string(i);
    return lit;
  };
  for (const char* const wish : {"coins 4", "coins 3", "free game\nnothing", "nothing"}) {
    SCOPED_TRACE(wish);
    PlayTurn(wish);
    game.Wait(3);
    const auto slot = Model<ISlotGameModel>();
    const auto free = OwnMessage<Slot2::TZuduRuzaFreeGame>(slot->FreeGame);
    // Each time the player wins free games, another lamp lights up.
    if (!lamps.empty()) EXPECT_EQ(std::ranges::count(lamps, std::to_string(*free->trFgTimes)), 1);
    lamps.clear();
    // Super free games turn off all lamps.
    const int lit = free->isSFG ? 0 : *free->trFgTimes;
    EXPECT_EQ(shown("Lamp", 5), std::string("01234").substr(0, std::size_t(lit)));
    EXPECT_EQ(shown("ChestLevel", 3), std::to_string(*OwnMessage<Slot2::TZuduRuzaThemeInfo>(slot->MainGame)->coinLv));
  }
}

TEST_F(ApeRespins_10008, AMatchShowsItsJackpotsOnceTheyHaveTheirAmounts) {
  Wish("match 1");
  game.Tap("ButtonSpin");
  AdvanceUntil("MatchAmount0");
  EXPECT_NE(game.Text("MatchAmount0"), "0");
}

TEST_F(ApeRespins_10008, NothingCoversTheReelsOnceTheDialogForMoreGamesHasClosed) {
  Wish("free game\nfree game");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIFreeAddDialog_10008");
  const std::string counted = game.Text("TextFreeGame");
  game.Tap("UIFreeAddDialog_10008/ButtonCollect");
  game.Wait(0.8F);
  EXPECT_EQ(UIKit::Root().node->FindDeep("UIFreeAddDialog_10008"), nullptr);
  EXPECT_EQ(game.Text("TextFreeGame"), counted) << "the next one comes a second later";
  FinishTurn();
}
