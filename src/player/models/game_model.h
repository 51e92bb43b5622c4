#pragma once

#include "api/game_config.h"
#include "framework/architecture.h"

class GameModel : public AbstractModel, public IGameModel {
 public:
  void CanEnterTable(bool can) override { mCanEnterTable = can; }
  msg::Sub<vexosdk::TableTypeCfg> GetSceneCfg(int sceneID) const override;
  int GetServerGameType(int sceneID) const override;

 private:
  void OnInit() override;
  std::vector<msg::Sub<vexosdk::TableTypeCfg>> mTableCfg;
  bool mCanEnterTable = true;
};
