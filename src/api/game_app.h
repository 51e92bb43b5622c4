#pragma once

#include "framework/architecture.h"

// The container of all systems and models: GameApp::Interface(). game/game_app.cpp lists them.
class GameApp : public Architecture<GameApp> {
  void Init() override;
};
