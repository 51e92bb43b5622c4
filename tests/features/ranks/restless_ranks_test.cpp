// Presses buttons of the league at random. The player must always get back to the lobby, also at the end of a season.

#include "features/ranks/panel_ids.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessLeague : MonkeyPlayer {};

TEST_F(RestlessLeague, AlwaysFindsBack) {
  Player::newcomer.level = 20;
  AlwaysFindsBackFrom({.events = "league 12 5\nseason over 2\n", .lobby = "Rank", .open = [] {
                         LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
                       }});
}

}  // namespace
