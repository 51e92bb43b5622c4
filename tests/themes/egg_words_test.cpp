// The signs above the dinosaur's walk name what the eggs that broke have brought, and a higher board is there with one.

#include "spins_fixture.h"

struct EggRow {
  const char* wish;
  std::set<int> eggs;
  friend void PrintTo(const EggRow& row, std::ostream* out) { *out << row.wish; }
};
struct EggWords : Spins, testing::WithParamInterface<EggRow> {
  EggWords() : Spins("1065") {}
};
INSTANTIATE_TEST_SUITE_P(, EggWords,
                         testing::Values(EggRow{"bonus 3", {2}}, EggRow{"bonus 4", {0, 1}}, EggRow{"bonus 5", {0, 2}}));

TEST_P(EggWords, SignsNameWhatTheyBring) {
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("TextCollected"); }, 60);
  std::set<int> signs;
  for (int egg = 0; egg < 3; ++egg)
    if (game.Sees("Sign" + std::to_string(egg))) signs.insert(egg);
  EXPECT_EQ(signs, GetParam().eggs);
  EXPECT_EQ(game.Sees("Board3"), signs.contains(0));
  EXPECT_EQ(game.Sees("Board2"), !signs.contains(0));
}
