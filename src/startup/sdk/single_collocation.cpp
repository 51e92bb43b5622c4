#include "startup/sdk/single_collocation.h"

#include "base/debuger.h"
#include "startup/sdk/domain_manager.h"

namespace {

std::string_view NameOf(CollocationType type) { return type == CollocationType::area ? "area" : "domian"; }

}  // namespace

SingleCollocation::SingleCollocation() {
  AreaManager::Instance().onAreaUpdate_event_handle.Add(
      [this](const std::string& last, const std::string& area, bool isMain) {
        OnUpdateArea(CollocationType::area, last, area, isMain);
      });
  DomainManager::Instance().domainChangeEvent.Add(
      [this](const std::string& last, const std::string& domain, bool isMain) {
        OnUpdateArea(CollocationType::domian, last, domain, isMain);
      });
}

void SingleCollocation::CollocationObject(ICollocation& instance) {
  const std::string name = instance.ClassName();
  Debuger::LogDebugFormat("[SDK]:[Base Collocation] -> 单例类 托管对象 {0},类型 {1}",
                          {name, NameOf(instance.GetCollocationType())});
  if (!_collocationInstance.Add(name, &instance))
    Debuger::LogWarning("[SDK]:[Collocation] -> already collocation " + name);
}

void SingleCollocation::OnUpdateArea(CollocationType type, const std::string& last, const std::string& now,
                                     bool isMain) {
  Debuger::LogDebugFormat("[SDK]:[SingleCollocation] -> 触发单例类托管,类型为 : {0}", {NameOf(type)});
  Cache& cache = type == CollocationType::area ? _cacheAreaInstance : _cacheDomainInstance;
  for (auto& [name, instance] : _collocationInstance) {
    if (instance->GetCollocationType() != type) continue;
    Debuger::LogDebugFormat("[SDK]:[Single Collocation] -> 缓存单例类 {0},{1}", {last, name});
    instance->SetActive(false);
    cache[last].Set(name, instance);
    instance = &ChangeCollocation(cache, now, name, *instance);
    instance->SetActive(true);
    instance->CollocationInstance();
  }
  if (isMain) ClearCollocation(cache, now);
}

ICollocation& SingleCollocation::ChangeCollocation(Cache& cache, const std::string& now, const std::string& name,
                                                   const ICollocation& old) {
  Instances& parked = cache[now];
  if (ICollocation* instance = parked.Get(name)) {
    Debuger::LogDebugFormat("[SDK]:[Static Collocation] -> 还原单例类指向 {0},{1}", {now, name});
    parked.Remove(name);
    return *instance;
  }
  Debuger::LogDebugFormat("[SDK]:[Static Collocation] -> 切换单例类指向 {0},{1}", {now, name});
  return *clones_.emplace_back(old.DeepClone());
}

void SingleCollocation::ClearCollocation(Cache& cache, const std::string& keep) {
  for (const auto& [key, instances] : Cache(std::move(cache))) {
    if (key == keep) continue;
    Debuger::LogDebug("[SDK]:[Static Collocation] -> 清除托管的单例类 : " + key);
    for (const auto& [name, instance] : instances) instance->Dispose();
  }
}
