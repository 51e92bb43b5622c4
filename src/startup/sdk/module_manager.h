#pragma once
// The SDK's modules and the game's nets, with one object of each class.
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
  // Called right after the constructor, when virtual functions work. Must not call Module().
  virtual void OnCreated() {}
  virtual void OnInit() = 0;  // called when all modules exist
  // Called after a change of the current domain: drops or switches the domain's data. OnUpdateDataModelFinish follows
  // after all modules have done that.
  virtual void OnUpdateDataModel(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
  virtual void OnUpdateDataModelFinish(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
};

// Creates a module. All modules are created by this function, even outside of the manager.
template <std::derived_from<IModule> T>
std::unique_ptr<T> MakeModule() {
  auto made = std::make_unique<T>();
  static_cast<IModule&>(*made).OnCreated();
  return made;
}

// One row of the table of all modules: ModuleOf<GFW_Login>("FrameWork.Scripts.Module.GFW_Login").
struct ModuleClass {
  std::string_view fullName;  // the name by which the configuration can disable the module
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
  virtual const SlotMap<std::string, bool>& GetDisableModule() const = 0;  // by full name; the values are ignored
};

// Creates all modules of the table (sdk_parts.h) at its first use. Main thread only.
class ModuleManager : public TBaseSingleton<ModuleManager> {
 public:
  // The module of exactly this class. Creates it if it was disabled.
  template <std::derived_from<IModule> T>
  T& Module() {
    IModule* found = Find(typeid(T));
    return static_cast<T&>(found ? *found : Join(MakeModule<T>()));
  }
  // The module by its class name, such as "GFW_Login"; none: no such class.
  IModule* GetModule(std::string_view moduleName);

  static inline const IConfig* Config = nullptr;

 private:
  friend TSingleton;
  ModuleManager();
  void __OnInit() override;
  IModule* Find(const std::type_info& type) const;
  IModule& Join(std::unique_ptr<IModule> module);
  void ForAll(const std::function<void(IModule&)>& call);

  std::vector<std::unique_ptr<IModule>> _moduleList;  // in order of creation
};
