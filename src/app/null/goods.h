#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/goods.h"
#include "framework/architecture.h"

class NullGoodsSystem : public AbstractSystem, public IGoodsSystem {
  void OnInit() override {}
};

class NullGoodsModel : public AbstractModel, public IGoodsModel {
  void OnInit() override {}
};
