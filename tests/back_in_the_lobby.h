#pragma once
// Opens the pop-ups that appear when a player returns from a machine to the lobby, for tests that don't enter a
// machine.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"

inline void ComeBackToTheLobby() { GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby); }
