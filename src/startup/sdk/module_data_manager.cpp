#include "startup/sdk/module_data_manager.h"

#include "base/type_name.h"

ModuleDataManager::ModuleDataManager() {
  DomainManager::Instance().domainChangeEvent.Add([this](const std::string&, const std::string& domain, bool isMain) {
    if (isMain) ClearData(domain);
  });
}

void ModuleDataManager::ClearData(const std::string& skipDomain) {
  std::vector<std::string> domains;
  for (const auto& [domain, datas] : _domainDataCache)
    if (domain != skipDomain) domains.push_back(domain);
  for (const std::string& domain : domains) {
    const DomainData datas = _domainDataCache.Get(domain);
    _domainDataCache.Remove(domain);
    for (const auto& [type, data] : datas) {
      data->Dispose();
      IModuleData& disposed = *data;
      Debuger::Log("[SDK]:[Module Data] -> clear data " + ShortTypeName(typeid(disposed)));
    }
    Debuger::Log("[SDK]:[Module Data] -> clear data domain : " + domain);
  }
}
