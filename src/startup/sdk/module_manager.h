#pragma once
// The SDK's services and the game's nets: one object of each class, reached by its class.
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
  // Right after the constructor, when the functions that a class overrides can be called. May not ask for modules.
  virtual void OnCreated() {}
  virtual void OnInit() = 0;  // all modules exist by now
  // The current domain has changed: data that belongs to one is dropped or switched. The second one comes when all
  // modules have had the first.
  virtual void OnUpdateDataModel(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
  virtual void OnUpdateDataModelFinish(const std::string& lastDomain, const std::string& domain, bool isMain) = 0;
};

// All modules are made by this, also those that are not the manager's.
template <std::derived_from<IModule> T>
std::unique_ptr<T> MakeModule() {
  auto made = std::make_unique<T>();
  static_cast<IModule&>(*made).OnCreated();
  return made;
}

// One row of the table of all modules: ModuleOf<GFW_Login>("FrameWork.Scripts.Module.GFW_Login").
struct ModuleClass {
  std::string_view fullName;  // by which the configuration can disable it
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
  virtual const SlotMap<std::string, bool>& GetDisableModule() const = 0;  // by full name; the values don't count
};

// Makes all modules of the table (sdk_parts.h) when it is first asked for. Main thread only.
class ModuleManager : public TBaseSingleton<ModuleManager> {
 public:
  // The module of exactly this class. One that was disabled is made now.
  template <std::derived_from<IModule> T>
  T& Module() {
    IModule* found = Find(typeid(T));
    return static_cast<T&>(found ? *found : Join(MakeModule<T>()));
  }
  // The same by the name of its class, "GFW_Login"; none when there is no such class.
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
