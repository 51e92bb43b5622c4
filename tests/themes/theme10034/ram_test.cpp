// The respins, and the doors in front of the reels in free games.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/hitting_coins.h"
#include "slot/board/slot_game.h"
#include "slot/board/spin_result.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "total_steps.h"

struct Ram_10034 : MachineFixture {
  Ram_10034() : MachineFixture("1034") {}
  // In each free game, the doors in front of wild reels must break first.
  //   broken: for each free game, the reels whose doors broke first
  //   wild: for each free game, the wild reels in the server's reply
  std::vector<std::vector<int>> broken, wild;
  bool isBroken = false;
  TextSteps spins;  // successive texts of the respins' counter

  void Watch() override {
    if (game.Sees("TextRespins")) Add(spins, game.Text("TextRespins"));
    std::vector<int> reels;
    bool isAny = false;
    for (const char* const name : {"Door1", "Door2", "Door3", "Door4"}) {
      if (!game.Sees(name)) continue;
      isAny = true;
      const Node& door = game.Find(name);
      for (int reel = 0; reel < int(SlotGame::instance->Reels.size()); ++reel)
        if (door.scale.x > 1 &&
            std::abs(door.Position().x - SlotGame::instance->Reels[std::size_t(reel)]->GetCellPos(0).x) < 10)
          reels.push_back(reel);
    }
    if (!reels.empty() && !std::exchange(isBroken, true)) {
      broken.push_back(reels);
      wild.push_back(OwnMessage<Slot2::TVudoRoziFreeGame>(Model<ISlotGameModel>()->FreeGame)->wildReelIndex);
    }
    isBroken = isBroken && isAny;
  }
};

TEST_F(Ram_10034, BreaksTheDoorsOfWildReelsFirst) {
  PlayTurn("free game\nwild reels 1 4\nwild reels 2\nwild reels 1 2 3\nnothing\nnothing\nnothing\nnothing\nnothing");
  ASSERT_GE(broken.size(), 3U);
  EXPECT_EQ(wild[0], (std::vector{1, 4}));
  EXPECT_EQ(broken, wild);
}

TEST_F(Ram_10034, HasAllRespinsAgainWithEachCoinUntilTheBoardIsFull) {
  const std::vector<std::string> someCoins = {"3 SPINS LEFT", "2 SPINS LEFT", "3 SPINS LEFT",
                                              "2 SPINS LEFT", "1 SPIN LEFT",  "LAST SPIN"},
                                 allCoins = {"3 SPINS LEFT", "2 SPINS LEFT", "3 SPINS LEFT", "2 SPINS LEFT",
                                             "ALL COINS ARE THERE"};
  for (const auto& [wish, words] :
       {std::pair("respin 2", someCoins), std::pair("respin 13", someCoins), std::pair("full respin", allCoins)}) {
    spins.clear();
    PlayTurn(wish);
    EXPECT_EQ(spins, words) << wish;
  }
}

// Reads the total after each coin that has landed, and during a jackpot's dialog.
TEST_F(Ram_10034, EachCoinThatLandsMakesAllOthersPay) {
  constexpr int kGrand = 4;
  for (const char* const wish : {"respin 3", "full respin"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    TotalSteps total;
    game.Tap("ButtonSpin");
    FinishTurn(false);
    const auto slot = Model<ISlotGameModel>();
    const auto bonus = slot->BonusGame;
    const auto boards = GridsOf(OwnMessage<Slot2::TVudoRoziBonusGame>(bonus)->themeReSpin);
    Sums told;
    told.Join(slot->MainGame->baseWin);
    std::int64_t coins = 0;
    std::vector<msg::Sub<Slot2::TJpWin>> jackpots = bonus->jpWin;
    const auto rest = [&] { told.Join(std::exchange(coins, 0)); };
    const auto win = [&](int id) {
      rest();
      const auto next = std::ranges::find(jackpots, id, [](const auto& one) { return int(one->jpId); });
      ASSERT_NE(next, jackpots.end());
      coins = (*next)->jpWin;
      jackpots.erase(next);
    };
    for (int shown = 1; shown < int(boards.size()); ++shown) {
      const Hits hits = HitsOf(boards, shown);
      const Grid& board = boards[std::size_t(shown)];
      const bool isFull = std::ranges::none_of(board, [](const auto& reel) { return std::ranges::count(reel, 0) > 0; });
      for (const Cell by : hits.landed) {
        if (isFull && by == hits.landed.back()) win(kGrand), rest();
        for (const Cell at : hits.paying) {
          const HitCoin coin = HitCoinOf(board[std::size_t(at.x)][std::size_t(at.y)]);
          if (coin.jackpot >= 0)
            win(coin.jackpot);
          else
            coins += bonus->bet * coin.tenths / 10;
        }
        rest();
      }
    }
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
    EXPECT_TRUE(jackpots.empty());
  }
}

// The player leaves the machine after each jackpot, and comes back. No jackpot may be shown twice.
TEST_F(Ram_10034, EachJackpotIsShownOnceDespiteReentry) {
  constexpr double kButtonEntryTime = 1;
  const std::string dialog = "UIJPDialog_10034";
  Wish("full respin");
  game.Tap("ButtonSpin");
  int told = 0;
  const auto isTold = [&] { return game.Sees(dialog); };
  const auto next = [&] {
    return AdvanceUntil([&] { return isTold() || game.Sees("UICollectDialog_10034"); }), isTold();
  };
  for (; told < 10 && next(); ++told) {
    game.Wait(kButtonEntryTime);
    game.Tap(dialog + "/ButtonCollect");
    game.Gone(dialog);
    Leave();
    GoIn();
  }
  EXPECT_EQ(told, std::ssize(Model<ISlotGameModel>()->BonusGame->jpWin));
}
