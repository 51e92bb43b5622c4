#include "startup/sdk/config_manager.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/json_text.h"
#include "base/numbers.h"
#include "base/resources_manager.h"
#include "base/util.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using SDK::Util;

namespace {

using Json = ConfigManager::Json;

// Loads a shipped text as JSON. Returns an empty object if there is no such text.
Json LoadConfig(const char* path) {
  const std::string text = ResourcesManager::Instance().LoadText(path);
  if (text.empty()) return Json::object();
  Json config = Json::parse(text, nullptr, false);
  if (!config.is_object()) throw JsonError(std::string(path) + " is no JSON object");
  return config;
}

// Reads the servers of a group. Returns none if there are no addresses, or if a port is missing.
std::optional<ConfigManager::Servers> ReadServers(const Json& group, const char* ipKey, const char* portKey) {
  const Json ips = group.value(ipKey, Json()), ports = group.value(portKey, Json());
  if (!ips.is_array() || !ports.is_array() || ips.size() != ports.size()) {
    Debuger::LogError("[SDK]:[Config Manager] -> 设置默认ip和端口错误,ip和端口需要一一对应");
    return {};
  }
  if (ips.empty()) return {};
  ConfigManager::Servers servers;
  for (std::size_t i = 0; i < ips.size(); ++i) {
    const auto port = ParseNumber<std::int32_t>(Util::JsonText(ports[i]));
    if (!port) throw JsonError("a port is no number");
    if (!servers.Add(Util::JsonText(ips[i]), *port)) throw JsonError("an address comes twice");
  }
  return servers;
}

}  // namespace

void ConfigManager::OnInit() {
  if (std::exchange(_hasLoad, true)) return;
  ReadMain(LoadConfig("Config/VexoSDK"));
  Debuger::LogDebug("[SDK]:[ConfigManager] -> sdk config load finish");

  const Json module = LoadConfig("Config/VexoSDK_Module");
  if (module.contains("url")) ParseURLConfig(module["url"]);
  if (module.contains("loginType")) ParseLoginTypeConfig(module["loginType"]);
  Debuger::LogDebug("[SDK]:[ConfigManager] -> module config load finish");
}

// Throws at the first damaged value. The values after it keep their defaults.
void ConfigManager::ReadMain(const Json& text) {
  if (text.empty()) return;
  SDKVersion = Util::JsonData(text, "version", "");
  logType = Util::JsonData(text, "logType", logType);
  if (text.contains("gameArea")) ParseGameArea(text["gameArea"]);
  if (text.contains("disableModule")) PareseModules(text["disableModule"]);
  IsDebug = Util::JsonData(text, "debug", IsDebug);
  IsHallModel = Util::JsonData(text, "isHallModel", IsHallModel);
  IsGameTrusteeResoure = Util::JsonData(text, "isGameTrusteeResoure", IsGameTrusteeResoure);
  SocketType = Util::JsonData(text, "socketType", SocketType);
  AsmdefName = Util::JsonData(text, "asmdefName", "");
  if (text.contains("pro_debug")) ReadProDebug(text["pro_debug"]);
}

void ConfigManager::ParseGameArea(const Json& groups) {
  std::int32_t area = 0;
  for (const Json& group : groups) {
    for (const Json& gameId : group.at("area"))
      if (!_gameArea.Add(Util::string2int(Util::JsonText(gameId)), area)) throw JsonError("a game is in two areas");
    if (auto servers = ReadServers(group, "ip", "port")) {
      _gameAreaIP.Add(area, std::move(*servers));
      if (auto debug = ReadServers(group, "d_ip", "d_port")) _d_gameAreaIP.Add(area, std::move(*debug));
    }
    ++area;
  }
}

void ConfigManager::PareseModules(const Json& names) {
  for (const Json& name : names) Modules.Set("FrameWork.Scripts.Module.GFW_" + Util::JsonText(name), false);
  ModuleManager::Config = this;
}

void ConfigManager::ReadProDebug(const Json& debug) {
  ProDebug = std::make_shared<Json>(debug);
  BaseGamePlat& plat = GameSDK::GamePlat();
  plat.PlatType = IsDebug ? Util::JsonData(debug, "plattype", 0) : 102;
  if (IsDebug) plat.DefaultUserId = Util::JsonData(debug, "userId", plat.DefaultUserId);
  IsHttpEncrypt = !IsDebug || Util::JsonData(debug, "isHttpEncrypt", 0) == 1;
}

std::int32_t ConfigManager::GetGameArea(std::int32_t gameId) const {
  if (const std::int32_t* area = _gameArea.Find(gameId)) return *area;
  Debuger::LogError("[SDK]:[Config Manager] -> find game area faild,gameid = " + TextOf(gameId));
  return -1;
}

const ConfigManager::Servers* ConfigManager::GetDefaultIP(std::int32_t gameId) const {
  return _gameAreaIP.Find(GetGameArea(gameId));
}
const ConfigManager::Servers* ConfigManager::GetDebugIP(std::int32_t gameId) const {
  return IsDebug ? _d_gameAreaIP.Find(GetGameArea(gameId)) : nullptr;
}
void ConfigManager::SetDebugIP(const std::string& ip, std::int32_t port) {
  _d_gameAreaIP[GetGameArea(GameSDK::GamePlat().GameId())].Set(ip, port);
}
void ConfigManager::ClearDebugIP(std::int32_t gameId) {
  if (!IsDebug) return;
  if (Servers* servers = _d_gameAreaIP.Find(GetGameArea(gameId))) servers->Clear();
}

void ConfigManager::ParseURLConfig(const Json& url) { urlCfg = std::make_shared<Json>(url); }
void ConfigManager::ParseLoginTypeConfig(const Json& loginType) { loginTypeCfg = std::make_shared<Json>(loginType); }

std::string ConfigManager::GetUrl(const std::string& key) const {
  return urlCfg ? Util::JsonData(*urlCfg, key, "") : "";
}
std::string ConfigManager::GetProDebug(const std::string& key) const {
  return ProDebug ? Util::JsonData(*ProDebug, key, "") : "";
}
