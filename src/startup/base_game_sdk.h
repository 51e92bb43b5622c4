#pragma once
// The first layer of the SDK: gives the phone's native layer somebody to answer, reads the settings, checks versions
// and resources, and calls the game back.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "base/singleton.h"
#include "engine/node.h"
#include "engine/notice.h"
#include "startup/version_file.h"

struct SDKPlatCfg;

// Named as the native layer's answers name their receiver's method.
class BaseVexoSDKBehaviour;

class GameManager : public TSingleton<GameManager> {
 public:
  static constexpr std::string_view GAME_VERSION = VersionFile::GAME_VERSION;
  void Initialize(const std::function<void()>& cb) {
    if (cb) cb();
  }
  void InitializeLocalGameVersion(std::int32_t gameId, const std::string& gameVersion) {
    VersionFile::InitializeLocalGameVersion(gameId, gameVersion);
  }
  std::string LoadLocalGameVersion(std::int32_t gameId) { return VersionFile::LoadLocalGameVersion(gameId); }
  std::string UpdateLocalGameVersion(std::int32_t gameId, const std::string& gameVersion) {
    return VersionFile::UpdateLocalGameVersion(gameId, gameVersion);
  }

 private:
  friend TSingleton;
  GameManager() = default;
};

class BaseGameSDK : public TSingleton<BaseGameSDK> {
 public:
  using Action = std::function<void()>;

  // Calls `action` once the game may go on, and `initFail` when it cannot: then a later call tries again, and the first
  // call's action still counts.
  void Initialize(const std::string& cfg, bool isLua, Action action, Action initFail = {});
  bool isInit = false;  // Initialize was called

  static SDKPlatCfg ParseConfig(std::string_view pro_cfg);
  bool GetIsLua() const { return _isLua; }
  void CheckExtractResource(Action action);  // calls back once the shipped resources are in place
  void ReportBugly(const std::string& message, const std::string& trackmsg);

  // --- Logins ---
  void onLoginBack(std::int32_t code, const std::string& msg);
  Notice<std::string, std::int32_t, std::string> gamePlatEvent;             // "login", its code, its message
  Notice<bool, std::string> loginBack;                                      // whether it worked, the user's id
  const nlohmann::json* PlayerInfo() const { return playerInfoObj.get(); }  // the last login's answer

  Ref<BaseVexoSDKBehaviour> baseVexosdkObject;

 private:
  friend TSingleton;
  BaseGameSDK();
  void IsCheckNetWorkToInit(const Action& initFail);
  void UpdateLocalGameVersionToInit();
  Task<> PreLoad(bool isLua, Action action);
  Task<> OnWaitPreLoadFinish(bool isLua, Action action);

  std::string cfg;
  bool _waitPreLoad = true, _isLua = true, isInitSuccess = false;
  bool isLogin = false;
  std::string loginUserId;
  std::shared_ptr<nlohmann::json> playerInfoObj;
};
