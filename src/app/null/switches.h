#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/switches.h"
#include "framework/architecture.h"

class NullQHModel : public AbstractModel, public IQHModel {
  void OnInit() override {}
  std::optional<QHModelData::ScenePopSort> ScenePopSort() override { return {}; }
  std::optional<QHModelData::SceneGiftCfg> SceneGiftCfg() override { return {}; }
};
