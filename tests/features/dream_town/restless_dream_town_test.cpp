// Presses buttons of the dream town at random. The player must always get back to the lobby, with the right balance.

#include "api/panels/features.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessBuilder : MonkeyPlayer, testing::WithParamInterface<const char*> {
  RestlessBuilder() { Player::newcomer.level = 30; }
};

TEST_P(RestlessBuilder, AlwaysFindsBack) {
  AlwaysFindsBackFrom({.events = std::string("lounge 36\ndream box 1 60\ndream box 5 9\ndream past 3\n") + GetParam(),
                       .lobby = "Challenge_Merge",
                       .open = [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIBuildDreamMain); }});
}
INSTANTIATE_TEST_SUITE_P(Each, RestlessBuilder, testing::Values("dream near\n", "dream rank 40\n", "dream ends 90\n"));

}  // namespace
