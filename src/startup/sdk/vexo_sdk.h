#pragma once
// The SDK's core: its configuration, and its work in each frame.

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

// Values that the app is built with, such as the game's ID.
struct App {
  static SDKPlatCfg& cfg();                               // the default configuration if none was set
  static void SetCfg(std::shared_ptr<SDKPlatCfg> value);  // no effect if the current game has a configuration already
};

// An optional framework for scripting (see sdk_parts.h). The game ships without any.
class IFramework {
 public:
  using Add = std::function<void(const std::type_info& type, std::shared_ptr<void> object)>;
  virtual ~IFramework() = default;
  virtual void Initialize() = 0;
  virtual void AddFramework(const Add& add) = 0;  // has to call `add` for each object that other code may use
};

class VexoSDK : public TBaseSingleton<VexoSDK> {
 public:
  // Starts the core, then calls `action`. `action` is called even after a failure, and the game then uses the default
  // settings.
  void Initialize(const std::string& cfg, bool isLua, const std::function<void()>& action);

  ModuleManager& ModuleMgr();
  BaseGamePlat& GamePlat();
  NetWork& Net();

  // Published once a frame, with the frame's duration in seconds.
  Notice<float> onUpdate;

  void RegisterFrameWork(const std::string& module) { _modules.Add(module, false); }
  void StartUpFrameWork();  // starts all registered frameworks
  template <class T>
  std::shared_ptr<T> GetFrameWork() const {  // null if no framework has added such an object
    return std::static_pointer_cast<T>(_framework.Get(std::type_index(typeid(T))));
  }

 private:
  friend TSingleton;
  VexoSDK();
  void Run(const std::string& pro_cfg, bool isLua);

  const std::string sdkName = "VexoSDK";
  bool _hasRun = false;
  Ref<VexoSDKBehaviour> vexosdkObject;
  //  - _modules: names of the registered frameworks, with true for each framework that has started
  //  - _framework: objects that the frameworks offer to other code, by type
  SlotMap<std::string, bool> _modules;
  SlotMap<std::type_index, std::shared_ptr<void>> _framework;
};
