#pragma once
// Starts the app before the game: reads the settings, and checks versions and resources. Main thread only.

#include <functional>
#include <string>
#include <string_view>

#include "base/shared_notice.h"
#include "base/singleton.h"
#include "engine/native_layer.h"
#include "engine/node.h"
#include "startup/sdk_plat_cfg.h"
#include "startup/version_file.h"

// Receives the native layer's replies until the SDK has started.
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

  // Starts the base SDK, and then calls `action`. After a failure, calls `initFail`.
  void Initialize(const std::string& cfg, bool isLua, Action action, Action initFail = {});
  bool isInit = false;  // true once Initialize was called, even if the start isn't finished

  static SDKPlatCfg ParseConfig(std::string_view pro_cfg);
  bool GetIsLua() const { return _isLua; }
  void CheckExtractResource(Action action);  // copies shipped resources if necessary, then calls `action`
  void ReportBugly(const std::string& message, const std::string& trackmsg);

  // --- Logins ---
  void onLoginBack(std::int32_t code, const std::string& msg);
  // Publishes the reply to a login. The arguments are always "login", the reply's code, and its message.
  SharedNotice<const std::string&, std::int32_t, const std::string&> gamePlatEvent;
  // Published after a login. The arguments: whether the login succeeded, and the player's ID.
  SharedNotice<bool, const std::string&> loginBack;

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
  Action initFail_;  // `initFail` of the latest call of Initialize
};
