// Presses buttons of the holiday event at random. The player must always get back to the lobby, with the right balance.

#include "features/holiday/panel_ids.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessHoliday : MonkeyPlayer {};

TEST_F(RestlessHoliday, AlwaysFindsBack) {
  Player::newcomer.level = 10;
  AlwaysFindsBackFrom({.events = "holiday 4\nholiday points 300\nmarbles 50 100\n",
                       .lobby = "GameEntry_1000",
                       .open = [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMain); }});
}

}  // namespace
