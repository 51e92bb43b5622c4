#pragma once
// The modules' data, apart for each domain.

#include <concepts>
#include <memory>
#include <typeindex>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "startup/sdk/domain_manager.h"

class IModuleData {
 public:
  virtual ~IModuleData() = default;
  virtual void Dispose() {}  // its domain is gone

  bool Active = false;  // it is the data of the current domain, and in use
};

class ModuleDataManager : public TBaseSingleton<ModuleDataManager> {
 public:
  // The current domain's object of this class, made when it is first asked for.
  template <std::derived_from<IModuleData> T>
  std::shared_ptr<T> GetData() {
    std::shared_ptr<IModuleData>& data = GetDataByDomain()[typeid(T)];
    if (!data) data = std::make_shared<T>();
    return std::static_pointer_cast<T>(data);
  }
  using DomainData = SlotMap<std::type_index, std::shared_ptr<IModuleData>>;
  DomainData& GetDataByDomain() { return _domainDataCache[DomainManager::Instance().Domain()]; }

  void ClearData(const std::string& skipDomain);  // disposes that of all other domains

 private:
  friend TSingleton;
  ModuleDataManager();
  SlotMap<std::string, DomainData> _domainDataCache;
};
