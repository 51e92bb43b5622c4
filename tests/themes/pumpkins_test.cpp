// What the three pumpkins have gathered for their free games.

#include "spins_fixture.h"
#include "story.h"

struct PumpkinGoods : Spins {
  PumpkinGoods() : Spins("1020") {}
  struct Goods {
    std::string spins, bets;
    int cuts = 0;
    std::array<bool, 3> isFull{};
    bool operator==(const Goods&) const = default;
    friend void PrintTo(const Goods& goods, std::ostream* out) {
      *out << goods.spins << " spins, " << goods.cuts << " cuts, " << goods.bets << ", full:";
      for (const bool isFull : goods.isFull) *out << ' ' << isFull;
    }
  };
  Goods Look() const {
    Goods goods{.spins = game.Text("MoreSpins"), .bets = game.Text("MoreBets")};
    for (int i = 0; i < 4; ++i) goods.cuts += game.Sees("Cut" + std::to_string(i));
    for (int i = 0; i < 3; ++i) goods.isFull[std::size_t(i)] = game.Sees("Full" + std::to_string(i));
    return goods;
  }
  int gone = 0;  // symbols, as he has seen before the free games
  void Watch() override {
    int now = 0;
    for (int i = 0; i < 4; ++i) now += game.Sees("Gone" + std::to_string(i));
    gone = std::max(gone, now);
  }
  void Play(const std::string& wish) {
    gone = 0;
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
  }
};

TEST_F(PumpkinGoods, OnlyThoseOfThePlayedOneAreUsedUp) {
  Play("level 0 2"), Play("level 1 2"), Play("level 2 2");
  Goods goods = Look();
  EXPECT_EQ(goods.isFull, (std::array{true, true, true}));
  EXPECT_GE(std::stoi(goods.spins), 14);
  EXPECT_GE(goods.cuts, 3);

  Play("free game 3");
  goods.spins = "9", goods.isFull[0] = false;
  EXPECT_EQ(Look(), goods);
  Play("free game 2");
  EXPECT_EQ(gone, goods.cuts);
  goods.cuts = 1, goods.isFull[1] = false;
  EXPECT_EQ(Look(), goods);
  Play("free game 1");
  goods.bets = "+0 BETS", goods.isFull[2] = false;
  EXPECT_EQ(Look(), goods);
}

TEST_F(PumpkinGoods, EnoughTreatsWinTheirJackpotAndItIsCountedAnew) {
  Story treats{"Treat4_{}", "Treat0_{}"};
  std::string spins = "free game 1\njackpots 4 3\njackpots 0 1\njackpots 4 2\njackpots 4 1";
  for (int i = 0; i < 20; ++i) spins += "\nnothing";
  Play(spins);
  EXPECT_EQ(treats.Told(),
            "..... | ..\n"
            "xxx.. | ..\n"
            "xxx.. | x.\n"
            "xxxxx | x.\n"
            "..... | x.\n"
            "x.... | x.\n"
            "..... | ..\n");
}
