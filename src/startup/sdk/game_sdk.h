#pragma once
// The SDK's main interface. The game starts the SDK here, and gets its modules:
//
//   GameSDK::Instance().Initialize(productText, false, [this] { OpenLogin(); });
//   GameSDK::ModuleMgr().Module<GFW_User>();

#include <chrono>
#include <functional>
#include <string>

#include "base/shared_notice.h"
#include "base/singleton.h"
#include "startup/sdk/vexo_sdk.h"

class BaseGamePlat;
class NetWork;

class GameSDK : public TSingleton<GameSDK> {
 public:
  // Starts the base SDK, then the SDK, and then calls `action`. Once the SDK has started, further calls only call their
  // `action`.
  void Initialize(const std::string& cfg, bool isLua, std::function<void()> action);

  // Calls to the native layer. Their replies are published by GamePlat().gamePlatEvent.
  void Login();
  void QhAccount();
  void Pay(const std::string& zfInfo);
  std::string DoAction(std::int32_t id, const std::string& str = {});

  static ModuleManager& ModuleMgr() { return VexoSDK::Instance().ModuleMgr(); }
  static BaseGamePlat& GamePlat() { return VexoSDK::Instance().GamePlat(); }
  static NetWork& Net() { return VexoSDK::Instance().Net(); }
  template <class T>
  static std::shared_ptr<T> GetFrameWork() {
    return VexoSDK::Instance().GetFrameWork<T>();
  }

  static inline SharedNotice<> OnApplicationQuitEvent;  // published once, when the application ends

 private:
  friend TSingleton;
  GameSDK();
  void initGameSDK(const std::string& cfg, bool isLua, std::function<void()> action);
  Task<> PreLoad(bool isLua, std::function<void()> action);
  Task<> OnWaitPreLoadFinish(bool isLua, std::function<void()> action);
  // Logs a step of the start; {0} in the text stands for the milliseconds since the start.
  void LogStep(std::string_view step) const;

  bool _waitPreLoad = true, _isAlreadyInit = false;
  std::chrono::steady_clock::time_point started_;
};
