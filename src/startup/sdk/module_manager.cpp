#include "startup/sdk/module_manager.h"

#include "base/debuger.h"
#include "startup/sdk/domain_manager.h"
#include "startup/sdk/sdk_parts.h"

ModuleManager::ModuleManager() {
  for (const ModuleClass& row : sdkParts.modules)
    if (Config && Config->GetDisableModule().Contains(row.fullName))
      Debuger::LogDebug("[SDK]:[Module Manager] -> 禁用模块：" + std::string(row.fullName));
    else
      _moduleList.push_back(row.make());

  DomainManager::Instance().domainChangeEvent.Add(
      [this](const std::string& lastDomain, const std::string& domain, bool isMain) {
        ForAll([&](IModule& module) { module.OnUpdateDataModel(lastDomain, domain, isMain); });
        ForAll([&](IModule& module) { module.OnUpdateDataModelFinish(lastDomain, domain, isMain); });
      });
}

void ModuleManager::__OnInit() { ForAll(&IModule::OnInit); }

// Calls `call` for all modules. Skips modules that are made during these calls, because they start with the new data.
void ModuleManager::ForAll(const std::function<void(IModule&)>& call) {
  for (std::size_t i = 0, count = _moduleList.size(); i < count; ++i) call(*_moduleList[i]);
}

IModule* ModuleManager::GetModule(std::string_view moduleName) {
  const auto row = std::ranges::find(sdkParts.modules, moduleName, &ModuleClass::Name);
  if (row == sdkParts.modules.end()) return nullptr;
  IModule* found = Find(*row->type);
  return found ? found : &Join(row->make());
}

IModule* ModuleManager::Find(const std::type_info& type) const {
  for (const auto& module : _moduleList)
    if (IModule& found = *module; typeid(found) == type) return &found;
  return nullptr;
}

IModule& ModuleManager::Join(std::unique_ptr<IModule> module) {
  IModule& joined = *_moduleList.emplace_back(std::move(module));
  joined.OnInit();
  return joined;
}
