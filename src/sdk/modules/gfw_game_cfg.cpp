#include "sdk/modules/gfw_game_cfg.h"

#include "protocol/SDK_LoadAllGameCfg.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/proto_helper.h"
#include "startup/base_game_sdk.h"

using namespace vexosdk;

void GFW_GameCfg::RegisterNetProcess() {
  if (BaseGameSDK::Instance().GetIsLua()) return;
  SystemDicProcess = {
      {CMD_ID_GAME_CFG, Handler(&GFW_GameCfg::OnGameCfg)},
      {CMD_ID_GAME_V2_CFG, [this](std::string_view bytes) { OnGameCfgV2(std::string(bytes)).Detach(); }}};
}

void GFW_GameCfg::OnGameCfg(std::string_view bytes) {
  const auto cfg = DataModel().gameCfg = NetMsgDeserialize<Ans_GetGameCfg>(bytes);
  if (cfg) UpdateGameCfg(*cfg);
}

// Parses the configuration on another thread, because it is large.
Task<> GFW_GameCfg::OnGameCfgV2(std::string bytes) {
  const auto cfg = co_await ProtoHelper::DeserializeAsync<Ans_GetGameV2Cfg>(std::move(bytes));
  DataModel().gameV2Cfg = cfg;
  if (cfg) UpdateGameCfg(*cfg);
}

void GFW_GameCfg::UpdateGameCfg(const msg::Message& cfg) {
  const auto& listeners = DataModel().cacheProps;
  for (const msg::Property& section : msg::Properties(cfg))
    if (const auto found = listeners.find(std::string(section.name())); found != listeners.end())
      found->second(section);
}

void GFW_GameCfg::SubscribeCfg(const std::string& moduleName, Callback action, FirstCall first) {
  DataModel().cacheProps[moduleName].Add(action);
  if (first != FirstCall::NowIfKnown) return;
  if (const auto section = GetGameCfgByModuleName(moduleName)) action(*section);
}

std::optional<msg::Property> GFW_GameCfg::GetGameCfgByModuleName(std::string_view moduleName) {
  const GFW_GameCfgData& data = DataModel();
  if (!data.gameCfg) return {};
  if (const auto section = msg::FindProperty(*data.gameCfg, moduleName)) return section;
  if (!data.gameV2Cfg) return {};
  return msg::FindProperty(*data.gameV2Cfg, moduleName);
}
