#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/rank.h"
#include "framework/architecture.h"

class NullRankSystem : public AbstractSystem, public IRankSystem {
  void OnInit() override {}
  void UpdateLastRank(int) override {}
};

class NullRankModel : public AbstractModel, public IRankModel {
  void OnInit() override {}
  void ClearRankEnd() override {}
};
