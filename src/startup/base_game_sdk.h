#pragma once
// The first layer of the SDK: gives the phone's native layer somebody to answer, reads the settings, checks versions
// and resources, and calls the game back. Main thread only.

#include <functional>
#include <string>
#include <string_view>

#include "base/shared_notice.h"
#include "base/singleton.h"
#include "engine/native_layer.h"
#include "engine/node.h"
#include "startup/sdk_plat_cfg.h"
#include "startup/version_file.h"

// On the node to which the native layer answers until the SDK proper takes over.
class BaseVexoSDKBehaviour : public Component, public NativeListener {
 public:
  void OnWake() override;
  void OnCallBack(const std::string& msg) override;

 private:
  static inline Ref<BaseVexoSDKBehaviour> _instance;
};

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

  // Calls `action` once the game may go on, or `initFail` when it cannot. Then a later call tries again, and it is the
  // first call's action that follows. Once all is well, a call only calls back.
  void Initialize(const std::string& cfg, bool isLua, Action action, Action initFail = {});
  bool isInit = false;  // Initialize was called

  static SDKPlatCfg ParseConfig(std::string_view pro_cfg);
  bool GetIsLua() const { return _isLua; }
  void CheckExtractResource(Action action);  // calls back once the shipped resources are in place
  void ReportBugly(const std::string& message, const std::string& trackmsg);

  // --- Logins ---
  void onLoginBack(std::int32_t code, const std::string& msg);
  SharedNotice<const std::string&, std::int32_t, const std::string&> gamePlatEvent;  // "login", its code, its message
  SharedNotice<bool, const std::string&> loginBack;                                  // whether it worked, the user's id

  Ref<BaseVexoSDKBehaviour> baseVexosdkObject;

 private:
  friend TSingleton;
  BaseGameSDK();
  void UpdateLocalGameVersionToInit();
  void IsCheckNetWorkToInit();
  void Fail(const char* why);
  Task<> PreLoad(Action action);
  Task<> CheckResources();

  bool _waitPreLoad = true, _isLua = true, isInitSuccess = false;
  bool isLogin = false;
  std::string loginUserId;
  Action initFail_;  // the last call's
};
