// Presses buttons of the challenge's games at random. The player must always get back to the lobby, with the right
// balance.

#include "api/challenge.h"
#include "monkey_player.h"

namespace {

struct RestlessChallenge : MonkeyPlayer, testing::WithParamInterface<const char*> {};

TEST_P(RestlessChallenge, AlwaysFindsBack) {
  AlwaysFindsBackFrom({.events = std::string("tokens 900\nboosts 60\n") + GetParam(),
                       .lobby = "Challenge_Merge",
                       .open = [] { GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame(); }});
}
INSTANTIATE_TEST_SUITE_P(Each, RestlessChallenge, testing::Values("merge level 3\n", "pipe level 2\n"));

}  // namespace
