#pragma once
// The modules' data, with separate objects for each domain.

#include <concepts>
#include <memory>
#include <typeindex>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "startup/sdk/domain_manager.h"

class IModuleData {
 public:
  virtual ~IModuleData() = default;
  virtual void Dispose() {}  // called when the data of its domain is dropped

  bool Active = false;  // true: belongs to the current domain, and is in use
};

class ModuleDataManager : public TBaseSingleton<ModuleDataManager> {
 public:
  // The current domain's object of this class, created at the first call.
  template <std::derived_from<IModuleData> T>
  std::shared_ptr<T> GetData() {
    std::shared_ptr<IModuleData>& data = GetDataByDomain()[typeid(T)];
    if (!data) data = std::make_shared<T>();
    return std::static_pointer_cast<T>(data);
  }
  using DomainData = SlotMap<std::type_index, std::shared_ptr<IModuleData>>;
  DomainData& GetDataByDomain() { return _domainDataCache[DomainManager::Instance().Domain()]; }

  void ClearData(const std::string& skipDomain);  // disposes the data of all other domains

 private:
  friend TSingleton;
  ModuleDataManager();
  SlotMap<std::string, DomainData> _domainDataCache;
};
