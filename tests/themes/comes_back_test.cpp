// Who left where he was told of a jackpot or of more free games, or where a wheel or a door waited for his press, comes
// back to it.

#include "spins_fixture.h"

struct LeftAt {
  const char *machine, *wish, *place;
  friend void PrintTo(const LeftAt& row, std::ostream* out) { *out << row.machine; }
};
struct WhoComesBack : Spins, testing::WithParamInterface<LeftAt> {
  WhoComesBack() : Spins(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, WhoComesBack,
                         testing::Values(LeftAt{"1000", "free game\nfree game", "UIFreeDialog_10000/MoreTitle"},
                                         LeftAt{"1038", "house brush", "ButtonEnter"},
                                         LeftAt{"1039", "free game\njackpot 1", "UIJPDialog_10039"},
                                         LeftAt{"1052", "wheel 2 0", "WheelButton"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(WhoComesBack, FindsWhatHeLeft) {
  const auto& [machine, wish, place] = GetParam();
  Wish(wish);
  game.Tap("ButtonSpin");
  PressOnUntil(place);
  Leave();
  GoIn();
  PressOnUntil(place);
}
