// Presses buttons of bingo cards at random. The player must always get back to the lobby, with the right balance.

#include "api/panels/game.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessBingo : MonkeyPlayer {};

TEST_F(RestlessBingo, AlwaysFindsBack) {
  AlwaysFindsBackFrom({.events = "bingo card 3\nbingo card 12\n",
                       .lobby = "BtnMail",
                       .open =
                           [this] {
                             if (!game.Sees("UIEmail")) LayerManager::OpenPanel(Define::C_Layer::LayerID::UIEmail);
                           },
                       .after = [] { TriggerEvents("bingo card 6\n"); }});
}

}  // namespace
