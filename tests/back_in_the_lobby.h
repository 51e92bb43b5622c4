#pragma once
// What a player is told and offered comes when he is back from his first machine. For tests that don't go there.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "ui/popup/offers.h"

inline void ComeBackToTheLobby() {
  Offers::HePlays();
  GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby);
}
