#pragma once
// Stores the data of the SDK's modules. Each domain (domain_manager.h) has its own data objects.

#include <concepts>
#include <memory>
#include <typeindex>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "startup/sdk/domain_manager.h"

class IModuleData {
 public:
  virtual ~IModuleData() = default;
  virtual void Dispose() {}  // called when the data of this object's domain is dropped

  // true while the game (domain) of this object is the current one
  bool Active = false;
};

class ModuleDataManager : public TBaseSingleton<ModuleDataManager> {
 public:
  // Returns the current game's data of the class T. The first call makes the object.
  template <std::derived_from<IModuleData> T>
  std::shared_ptr<T> GetData() {
    std::shared_ptr<IModuleData>& data = GetDataByDomain()[typeid(T)];
    if (!data) data = std::make_shared<T>();
    return std::static_pointer_cast<T>(data);
  }
  using DomainData = SlotMap<std::type_index, std::shared_ptr<IModuleData>>;
  DomainData& GetDataByDomain() { return _domainDataCache[DomainManager::Instance().Domain()]; }

  void ClearData(const std::string& skipDomain);  // deletes the data of all games (domains) except this one

 private:
  friend TSingleton;
  ModuleDataManager();
  SlotMap<std::string, DomainData> _domainDataCache;
};
