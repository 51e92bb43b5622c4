#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/theme_features.h"
#include "framework/architecture.h"

class NullTreasureSystem : public AbstractSystem, public ITreasureSystem {
  void OnInit() override {}
};

class NullWorldHuntSystem : public AbstractSystem, public IWorldHuntSystem {
  void OnInit() override {}
  void OpenHuntTheme(int) override {}
};

class NullThreeDExtraBetSystem : public AbstractSystem, public IThreeDExtraBetSystem {
  void OnInit() override {}
};

class NullThemeToolSystem : public AbstractSystem, public IThemeToolSystem {
  void OnInit() override {}
};

class NullWishGemSystem : public AbstractSystem, public IWishGemSystem {
  void OnInit() override {}
};

class NullTreasureModel : public AbstractModel, public ITreasureModel {
  void OnInit() override {}
};

class NullWorldHuntModel : public AbstractModel, public IWorldHuntModel {
  void OnInit() override {}
  bool HasAward() const override { return false; }
  void InWorldHunt(bool) override {}
};

class NullThreeDExtraBetModel : public AbstractModel, public IThreeDExtraBetModel {
  void OnInit() override {}
};

class NullWishGemModel : public AbstractModel, public IWishGemModel {
  void OnInit() override {}
  int& GetAwardBoxLv() override { return getAwardBoxLv; }
  int getAwardBoxLv = 0;
};
