#include "player/models/game_model.h"

#include "engine/log.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "sdk/modules/gfw_game_cfg.h"

void GameModel::OnInit() {
  using Tables = std::vector<msg::Sub<vexosdk::TableTypeCfg>>;
  BaseModule::Module<GFW_GameCfg>().SubscribeCfg(
      "ttList", [this](const msg::Property& section) { mTableCfg = section.as<Tables>(); });
}

msg::Sub<vexosdk::TableTypeCfg> GameModel::GetSceneCfg(int sceneID) const {
  for (const auto& cfg : mTableCfg)
    if (cfg->typeID == sceneID) return cfg;
  LogError("GetSceneCfg Not Find sceneID = " + std::to_string(sceneID));
  return {};
}

int GameModel::GetServerGameType(int sceneID) const {
  const auto cfg = GetSceneCfg(sceneID);
  return cfg ? int(*cfg->gameType) : -1;
}
