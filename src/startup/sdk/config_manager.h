#pragma once
// The SDK's settings. They are read from the shipped texts "Config/VexoSDK" and "Config/VexoSDK_Module". Missing values
// keep their defaults.

#include <cstdint>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "startup/sdk/module_manager.h"

class ConfigManager : public TBaseSingleton<ConfigManager>, public IConfig {
 public:
  using Json = nlohmann::ordered_json;
  using Servers = SlotMap<std::string, std::int32_t>;  // a port for each server address

  void OnInit();  // reads the settings at the first call; throws if a settings file is damaged

  // Returns the number of the game's group of servers. If there is none, logs an error and returns -1.
  std::int32_t GetGameArea(std::int32_t gameId) const;
  const Servers* GetDefaultIP(std::int32_t gameId) const;  // servers of the game's area; null if there are none
  // Servers for developers; null if there are none, or debug mode is off.
  const Servers* GetDebugIP(std::int32_t gameId) const;
  void SetDebugIP(const std::string& ip, std::int32_t port);  // sets a server for developers, for the current game
  void ClearDebugIP(std::int32_t gameId);

  // Pattern of a web address, in which {0} stands for the domain; empty if the key is unknown.
  std::string GetUrl(const std::string& key) const;
  void ParseURLConfig(const Json& url);  // replaces all patterns of web addresses
  void ParseLoginTypeConfig(const Json& loginType);
  const Json* GetLoginType() const { return loginTypeCfg.get(); }  // null if the settings have no login types
  const SlotMap<std::string, bool>& GetDisableModule() const override { return Modules; }

  std::string SDKVersion = "0.00.000";
  std::int32_t logType = -1;  // Debuger::LogType; -1: the log's type isn't changed
  bool IsHallModel = false;
  bool IsGameTrusteeResoure = true;
  std::int32_t SocketType = 0;  // 1: TCP; 2: websocket; others: websocket over TLS
  bool IsHttpEncrypt = true;
  std::shared_ptr<Json> ProDebug;  // values for developers, from the key "pro_debug"
  // A value for developers, as text; empty if the key is unknown.
  std::string GetProDebug(const std::string& key) const;
  std::string AsmdefName;
  bool IsDebug = false;
  static constexpr bool IsDevelope = false;

 private:
  friend TSingleton;
  ConfigManager() = default;
  void ReadMain(const Json& text);
  void ParseGameArea(const Json& groups);
  void PareseModules(const Json& names);
  void ReadProDebug(const Json& debug);

  bool _hasLoad = false;
  SlotMap<std::int32_t, std::int32_t> _gameArea;
  SlotMap<std::int32_t, Servers> _gameAreaIP, _d_gameAreaIP;
  std::shared_ptr<Json> urlCfg, loginTypeCfg;
  SlotMap<std::string, bool> Modules;
};
