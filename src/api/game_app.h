#pragma once

#include "framework/architecture.h"

// The container of the whole game: GameApp::Interface(). The table of its parts stands in game/game_app.cpp, above all
// that it names.
class GameApp : public Architecture<GameApp> {
  void Init() override;
};
