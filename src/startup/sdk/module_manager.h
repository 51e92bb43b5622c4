#pragma once
// Stores the SDK's modules and the game's network classes, one object of each class.
//
//   GameSDK::ModuleMgr().Module<GFW_Login>().GetServerTime();

#include <concepts>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "base/singleton.h"
#include "base/slot_map.h"

class IModule {
 public:
  virtual ~IModule() = default;
  // Called right after the constructor, in which virtual functions don't work yet. Must not call Module(), because
  // other modules may not exist yet.
  virtual void OnCreated() {}
  virtual void OnInit() = 0;  // called when all modules have been made
  // Called when another game becomes the current one, so that the module can replace its data. `domain`: the game's ID.
  virtual void OnUpdateDataModel(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
  virtual void OnUpdateDataModelFinish(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
};

// Makes a module. Every module has to be made by this function, because it also calls OnCreated.
template <std::derived_from<IModule> T>
std::unique_ptr<T> MakeModule() {
  auto made = std::make_unique<T>();
  static_cast<IModule&>(*made).OnCreated();
  return made;
}

// A module's class, for the table of all modules: ModuleOf<GFW_Login>("FrameWork.Scripts.Module.GFW_Login").
struct ModuleClass {
  std::string_view fullName;  // the configuration can disable a module by this name
  const std::type_info* type;
  std::unique_ptr<IModule> (*make)();

  std::string_view Name() const { return fullName.substr(fullName.rfind('.') + 1); }
};
template <std::derived_from<IModule> T>
constexpr ModuleClass ModuleOf(std::string_view fullName) {
  return {fullName, &typeid(T), [] { return std::unique_ptr<IModule>(MakeModule<T>()); }};
}

class IConfig {
 public:
  virtual ~IConfig() = default;
  // Full names of the modules to disable; the bool values don't matter.
  virtual const SlotMap<std::string, bool>& GetDisableModule() const = 0;
};

// Stores all modules. The first use makes the modules that sdk_parts.h lists. Main thread only.
class ModuleManager : public TBaseSingleton<ModuleManager> {
 public:
  // Returns the module of the class T. Also makes a module that the configuration has disabled.
  template <std::derived_from<IModule> T>
  T& Module() {
    IModule* found = Find(typeid(T));
    return static_cast<T&>(found ? *found : Join(MakeModule<T>()));
  }
  // The module with this class name, such as "GFW_Login". Null if there is no such class.
  IModule* GetModule(std::string_view moduleName);

  static inline const IConfig* Config = nullptr;

 private:
  friend TSingleton;
  ModuleManager();
  void __OnInit() override;
  IModule* Find(const std::type_info& type) const;
  IModule& Join(std::unique_ptr<IModule> module);
  void ForAll(const std::function<void(IModule&)>& call);

  std::vector<std::unique_ptr<IModule>> _moduleList;  // in the order in which they were made
};
