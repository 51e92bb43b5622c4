// The doors before the ram's free reels, and his respins.

#include "api/slot.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct Ram : Spins {
  Ram() : Spins("1034") {}
  std::vector<std::vector<int>> broken, wild;  // the reels whose doors broke first in each spin, and what was told
  bool isBroken = false;
  std::vector<std::string> spins;  // what the respins say of themselves, in turn

  void Watch() override {
    if (game.Sees("TextRespins") && (spins.empty() || spins.back() != game.Text("TextRespins"))) {
      spins.push_back(game.Text("TextRespins"));
    }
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
      wild.push_back(Own<Slot2::TVudoRoziFreeGame>(Model<ISlotGameModel>()->FreeGame)->wildReelIndex);
    }
    isBroken = isBroken && isAny;
  }
};

TEST_F(Ram, BreaksTheDoorsOfWildReelsFirst) {
  Wish("free game\nwild reels 1 4\nwild reels 2\nwild reels 1 2 3\nnothing\nnothing\nnothing\nnothing\nnothing");
  game.Tap("ButtonSpin");
  FinishTurn(false);
  ASSERT_GE(broken.size(), 3U);
  EXPECT_EQ(wild[0], (std::vector{1, 4}));
  EXPECT_EQ(broken, wild);
}

TEST_F(Ram, HasAllRespinsAgainWithEachCoinUntilTheBoardIsFull) {
  const std::vector<std::string> someCoins = {"3 SPINS LEFT", "2 SPINS LEFT", "3 SPINS LEFT",
                                              "2 SPINS LEFT", "1 SPIN LEFT",  "LAST SPIN"},
                                 allCoins = {"3 SPINS LEFT", "2 SPINS LEFT", "3 SPINS LEFT", "2 SPINS LEFT",
                                             "ALL COINS ARE THERE"};
  for (const auto& [wish, words] :
       {std::pair("respin 2", someCoins), std::pair("respin 13", someCoins), std::pair("full respin", allCoins)}) {
    spins.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    EXPECT_EQ(spins, words) << wish;
  }
}
