#include "game/start_game.h"

#include "app/scene/lobby_scene.h"
#include "app/start/game_start.h"
#include "engine/scenes.h"
#include "framework/stand_in_bundles.h"
#include "game/game_nets.h"
#include "game/phone_pages.h"
#include "gateway/stand_in.h"
#include "looks/pictures.h"
#include "resources/resources.h"
#include "startup/first_scene.h"
#include "themes/themes.h"
#include "ui/widgets/button_feedback.h"

void StartGame(const std::string& gateway) {
  if (gateway.empty())
    UseEmbeddedGateway();
  else
    UseGatewayAt(gateway);
  UseLooks();
  EnableButtonFeedback();
  UsePhonePages();
  UseStandInBundles();
  UseResources();
  AddFirstScene();
  AddGameStart();
  AddLobbyScene();
  AddThemes();
  UseGameNets();
  Scenes::Load("FirstScene");
}
