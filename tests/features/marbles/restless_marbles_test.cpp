// Presses buttons at the marble table at random. The player must always get back to the lobby, with the right balance.

#include "api/panels/features.h"
#include "api/seasonal.h"
#include "monkey_player.h"
#include "ui/panels/layer_manager.h"

namespace {

struct RestlessMarbles : MonkeyPlayer {};

TEST_F(RestlessMarbles, AlwaysFindsBack) {
  const auto open = [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMarble); };
  AlwaysFindsBackFrom({.events = "holiday 1\nmarbles 500 300\n", .lobby = "Mission", .open = open, .after = [&] {
                         // If the event has ended meanwhile, there is no marble table to check.
                         if (!GameApp::Interface().GetSystem<IHalloweenSystem>()->CheckIsShow()) return;
                         open();
                         game.Until([this] { return game.Find("btn_spin").Get<Button>()->Usable(); }, 20);
                         game.Tap("UIHalloweenMarble/btn_close");
                       }});
}

}  // namespace
