#pragma once

#include "../../../game_fixture.h"
#include "api/panel_id.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

// The whole game, with the player in the lobby.
struct InLobby : GameFixture {
  InLobby() {
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("BtnSet");
    game.Wait(3);
  }
};
