// In free games, lions on the first reels are copied to additional boards.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1035.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10035/pride.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct LionBoards_10035 : MachineFixture {
  LionBoards_10035() : MachineFixture("1035") {}
  // For each spin: the text that announces additional boards, and the number of these boards.
  //   seen: on the screen
  //   told: in the server's reply
  std::vector<std::pair<std::string, int>> seen, told;
  std::string dialog, announced;
  bool isThere = false;

  void Watch() override {
    if (game.Sees("UIFreeDialog_10035/Boards")) dialog = game.Text("UIFreeDialog_10035/Boards");
    if (game.Sees("MoreBoards")) announced = game.Text("MoreBoards");
    const bool wasThere = std::exchange(isThere, game.Sees("Frame0"));
    if (!isThere) return;
    if (!wasThere) {
      const int boards = int(OwnMessage<Slot2::TheLionFreeGame>(Model<ISlotGameModel>()->FreeGame)->chessboards.size());
      told.emplace_back(boards == 1 ? "1 MORE BOARD" : std::to_string(boards) + " MORE BOARDS", boards);
      seen.emplace_back();
    }
    int frames = 0;
    while (game.Sees("Frame" + std::to_string(frames))) ++frames;
    seen.back() = {announced, frames};
  }
};

TEST_F(LionBoards_10035, AreAsManyAsTheBasketSays) {
  for (const auto& [wish, words] : {std::pair("free game 1\nboards 3", "LIONS ADD\n1 MORE BOARD"),
                                    std::pair("free game 2\nboards 2\nboards 4", "LIONS ADD\n2 MORE BOARDS")}) {
    SCOPED_TRACE(wish);
    seen.clear(), told.clear();
    PlayTurn(wish);
    EXPECT_EQ(dialog, words);
    EXPECT_FALSE(seen.empty());
    EXPECT_EQ(seen, told);
  }
}

TEST_F(LionBoards_10035, FlowersFillABasketUntilItsGamesAreSuperOnes) {
  const auto play = [this](const std::string& wish) {
    PlayTurn(wish);
    game.Wait(1);
  };
  play("free game 1");  // plays the free games that the first basket has collected, so that its count starts again
  // Which of the other baskets are lit: "x..". Some may be lit from the beginning.
  std::string others;
  for (int basket = 1; basket < Pride::kBaskets; ++basket)
    others += game.Sees("Baskets/Lit" + std::to_string(basket)) ? "x" : ".";
  ScreenLog baskets{"TextGames0", "Baskets/Lit{}"}, words{"UIFreeDialog_10035/Basket{}", "UIFreeDialog_10035/Super"};
  std::string told;
  for (int flowers = 0; flowers <= 10; ++flowers) {
    if (flowers > 0) play("flower 1");
    told += std::to_string(8 + flowers) + (flowers < 10 ? " | ." : " | x") + others + "\n";
  }
  EXPECT_EQ(baskets.ReadNew(), told);
  words.ReadNew();
  play("free game 1");
  EXPECT_THAT(words.ReadNew(), testing::StartsWith("x... | SUPER: EACH HAS A CROWNED LION\n"));
  EXPECT_THAT(baskets.ReadNew(), testing::EndsWith("\n8 | ." + others + "\n"));
  // Plays the free games that the third basket has collected, so that its count starts again.
  play("free game 3");
  words.ReadNew();
  play("free game 3");
  EXPECT_THAT(words.ReadNew(), testing::StartsWith("..x. | -\n"));
}

// While the reels turn, all symbols except lions are dark.
TEST_F(LionBoards_10035, OnlyLionsStayBrightUntilTheyHaveLanded) {
  constexpr float kBright = 0.9F;
  Wish("free game 2\nboards 2");
  game.Tap("ButtonSpin");
  AdvanceUntil("MoreBoards");
  int lions = 0;
  const auto look = [&](bool isDark) {
    const SlotGame& board = *SlotGame::instance;
    for (const auto& reel : board.Reels)
      for (int row = 0; row < board.RowCount; ++row) {
        const bool isLion = Pride::IsLion(reel->RowAt(row)->Get<AbstractSlotSymbol>()->SymbolId);
        const Color color = reel->RowAt(row)->Get<Image>()->color;
        EXPECT_EQ(color.r > kBright, isLion || !isDark) << reel->RowAt(row)->name;
        lions += isLion;
      }
  };
  look(true);
  EXPECT_GE(lions, 2);
  FinishTurn(false);
}

TEST_F(LionBoards_10035, AFlowerFliesIntoItsOwnBasket) {
  for (int basket = 0; basket < Pride::kBaskets; ++basket) {
    SCOPED_TRACE(basket);
    std::set<int> jumped;
    Wish("flower " + std::to_string(basket + 1));
    game.Tap("ButtonSpin");
    int frames = 0;  // frames since the turn's end
    game.Until(
        [&] {
          for (int i = 0; i < Pride::kBaskets; ++i)
            if (game.Find("Baskets/Basket" + std::to_string(i)).scale.x > 1.05F) jumped.insert(i);
          PressOn();
          return IsIdle() && ++frames > 60;
        },
        60);
    EXPECT_EQ(jumped, std::set{basket});
  }
}

TEST_F(LionBoards_10035, EachSuperGameCrownsTheLionsThatAreNamed) {
  Wish("super 1");
  game.Tap("ButtonSpin");
  msg::Sub<Slot2::TFreeGame> last;
  std::set<int> seen, told;
  int crowned = 0;
  AdvanceUntil([&] {
    const auto now = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
    if (now && now.get() != last.get()) {
      if (last) EXPECT_EQ(seen, told);
      last = now, seen.clear(), told.clear();
      const auto own = OwnMessage<Slot2::TheLionFreeGame>(now);
      told.insert(own->reel1Pos.begin(), own->reel1Pos.end());
      crowned += int(told.size());
      const std::vector<int> first =
          now->wheel && !now->wheel->reels.empty() ? now->wheel->reels.front()->symbols : std::vector<int>();
      for (int row = 0; row < int(first.size()); ++row)
        if (first[std::size_t(row)] == Pride::kCrowned) told.insert(row);
    }
    const SlotGame& board = *SlotGame::instance;
    if (now && board.AtRest()) {
      seen.clear();
      for (int row = 0; row < board.RowCount; ++row)
        if (board.Reels.front()->RowAt(row)->Get<AbstractSlotSymbol>()->SymbolId == Pride::kCrowned) seen.insert(row);
    }
    return IsIdle();
  });
  EXPECT_GE(crowned, 8);
}
