#pragma once
// The SDK's core: its configuration, the domain that it serves, and what it does in each frame.

#include <functional>
#include <memory>
#include <string>
#include <typeindex>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "engine/notice.h"
#include "startup/sdk_plat_cfg.h"

class BaseGamePlat;
class ModuleManager;
class NetWork;
class VexoSDKBehaviour;

// The product configuration of the current domain.
struct App {
  static SDKPlatCfg& cfg();                               // an empty one when there is none yet
  static void SetCfg(std::shared_ptr<SDKPlatCfg> value);  // only the first one of a domain counts
};

// An add-on for scripting, a component (sdk_parts.h). None ships with the game.
class IFramework {
 public:
  using Add = std::function<void(const std::type_info& type, std::shared_ptr<void> object)>;
  virtual ~IFramework() = default;
  virtual void Initialize() = 0;
  virtual void AddFramework(const Add& add) = 0;  // hands out what others may use of it
};

class VexoSDK : public TBaseSingleton<VexoSDK> {
 public:
  // Calls back also when it fails: the game goes on with the defaults.
  void Initialize(const std::string& cfg, bool isLua, const std::function<void()>& action);

  ModuleManager& ModuleMgr();
  BaseGamePlat& GamePlat();
  NetWork& Net();

  // Once a frame, with its game seconds, in the order in which they were added. After them comes what other threads
  // have for the main thread.
  Notice<float> onUpdate;

  void RegisterFrameWork(const std::string& module) { _modules.Add(module, false); }
  void StartUpFrameWork();  // all that are registered
  template <class T>
  std::shared_ptr<T> GetFrameWork() const {  // none when no framework handed one out
    return std::static_pointer_cast<T>(_framework.Get(std::type_index(typeid(T))));
  }

 private:
  friend TSingleton;
  VexoSDK();
  void Run(const std::string& pro_cfg, bool isLua);

  const std::string sdkName = "VexoSDK";
  bool _hasRun = false;
  Ref<VexoSDKBehaviour> vexosdkObject;
  SlotMap<std::string, bool> _modules;  // whether they were started
  SlotMap<std::type_index, std::shared_ptr<void>> _framework;
};
