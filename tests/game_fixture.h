#pragma once
// The whole game as a player has it, from an empty folder on. The driver touches it and looks at it.

#include "engine/driver.h"
#include "engine/native_layer.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "engine/world.h"
#include "start_game.h"

struct WholeGame : World {
  struct Player : Driver {
    void Frame() override {
      Web::Settle();  // no frame runs ahead of an answer
      Driver::Frame();
      ++frames;
    }
    int frames = 0;
  };
  Player game;

  WholeGame() {
    UseStandIns();
    StartGame();
  }
};
