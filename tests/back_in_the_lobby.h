#pragma once
// What comes when a player is back from a machine, for tests that don't go there.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"

inline void ComeBackToTheLobby() { GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby); }
