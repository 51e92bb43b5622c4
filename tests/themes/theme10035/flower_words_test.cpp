// Four baskets count free games. Each flower adds one to the basket of its colour.

#include "machine_fixture.h"

struct FlowerWords_10035 : MachineFixture {
  FlowerWords_10035() : MachineFixture("1035") {}
  std::vector<int> Games() const {
    std::vector<int> games;
    for (int basket = 0; basket < 4; ++basket)
      games.push_back(std::stoi(game.Text("TextGames" + std::to_string(basket))));
    return games;
  }
};

TEST_F(FlowerWords_10035, EachFlowerFallsIntoItsOwnBasket) {
  for (int flower = 1; flower <= 4; ++flower) {
    std::vector<int> expected = Games();
    ++expected[std::size_t(flower - 1)];
    PlayTurn("flower " + std::to_string(flower));
    game.Wait(3);  // until the flower has reached its basket
    EXPECT_EQ(Games(), expected) << "flower " << flower;
  }
}
