#pragma once

#include "framework/architecture.h"

// The container of the whole game: GameApp::Interface(). The table of its parts stands in game_app.cpp, which is linked
// into the program, not into the library `app`.
class GameApp : public Architecture<GameApp> {
  void Init() override;
};
