// Who presses anything at all in the challenge's games finds back, and has the coins that the server knows of.

#include "api/challenge.h"
#include "restless_player.h"

namespace {

struct RestlessChallenge : RestlessPlayer, testing::WithParamInterface<const char*> {};

TEST_P(RestlessChallenge, AlwaysFindsBack) {
  AlwaysFindsBackFrom({.events = std::string("tokens 900\nboosts 60\n") + GetParam(),
                       .lobby = "Challenge_Merge",
                       .open = [] { GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame(); }});
}
INSTANTIATE_TEST_SUITE_P(Each, RestlessChallenge, testing::Values("merge level 3\n", "pipe level 2\n"));

}  // namespace
