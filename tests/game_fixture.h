#pragma once
// The whole game as a player has it, from an empty folder on. The driver touches it and looks at it.

#include "engine/driver.h"
#include "engine/native_layer.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "engine/world.h"
#include "gateway/players.h"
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

  enum class Who { KnowsTheGame, Newcomer };
  explicit WholeGame(Who player = Who::KnowsTheGame) {
    if (player == Who::KnowsTheGame) Players::newcomer.totalSpin = 100, Players::newcomer.coins = 1'000'000;
    UseStandIns();
    StartGame();
  }
};
