#pragma once
// The SDK's settings, from the shipped texts "Config/VexoSDK" and "Config/VexoSDK_Module". Missing values keep their
// defaults.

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
  using Servers = SlotMap<std::string, std::int32_t>;  // addresses and their ports

  void OnInit();  // reads the settings, only once; throws if a text is damaged

  // The area of a game, which is a group of games with common servers. -1, with an error line: no area.
  std::int32_t GetGameArea(std::int32_t gameId) const;
  const Servers* GetDefaultIP(std::int32_t gameId) const;     // none: the area has no servers
  const Servers* GetDebugIP(std::int32_t gameId) const;       // none: no such servers, or not in debug mode
  void SetDebugIP(const std::string& ip, std::int32_t port);  // for the current game
  void ClearDebugIP(std::int32_t gameId);

  std::string GetUrl(const std::string& key) const;  // a pattern with {0} for the domain; empty: no such key
  void ParseURLConfig(const Json& url);              // replaces all patterns
  void ParseLoginTypeConfig(const Json& loginType);
  const Json* GetLoginType() const { return loginTypeCfg.get(); }  // none: not in the text
  const SlotMap<std::string, bool>& GetDisableModule() const override { return Modules; }

  std::string SDKVersion = "0.00.000";
  std::int32_t logType = -1;  // Debuger::LogType; -1: unchanged
  bool IsHallModel = false;
  bool IsGameTrusteeResoure = true;
  std::int32_t SocketType = 0;  // 1: TCP; others: a websocket, "ws://" for 2 and else "wss://"
  bool IsHttpEncrypt = true;
  std::shared_ptr<Json> ProDebug;                         // "pro_debug", for developers
  std::string GetProDebug(const std::string& key) const;  // as text; empty: no such key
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
