#pragma once
// Shows the pop-ups that a player sees after leaving a machine. For tests that don't enter a machine.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"

inline void ComeBackToTheLobby() { GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby); }
