// Presses buttons of bingo cards at random. The player must always be able to return to the lobby, and the balance must
// always be the server's.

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
