// Whatever the player presses on bingo cards, the way back to the lobby stays open, and the game has the server's
// balance.

#include "api/mail.h"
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
