#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/game_config.h"
#include "framework/architecture.h"

class NullGameModel : public AbstractModel, public IGameModel {
  void OnInit() override {}
};

class NullCountryModel : public AbstractModel, public ICountryModel {
  void OnInit() override {}
};
