#include "framework/managers/pool_manager.h"

#include "base/debuger.h"
#include "engine/time.h"

void PoolManager::Pool::DropOne() {
  if (idle.empty()) return;
  if (idle.back()) idle.back()->DestroyLater();
  idle.pop_back();
}

// Returns the pool for copies of `prefab`. Makes a new pool if a destroyed node had the same address.
PoolManager::Pool& PoolManager::PoolOf(Node& prefab) {
  Pool& pool = pools_[&prefab];
  if (!pool.prefab) pool = {.prefab = &prefab};
  return pool;
}

Node& PoolManager::Take(Node& prefab, void (*addPoolObj)(Node& made)) {
  Pool& pool = PoolOf(prefab);
  Node* copy = nullptr;
  if (!pool.idle.empty()) {
    copy = pool.idle.back().Get();
    pool.idle.pop_back();
  }
  if (copy) {
    copy->SetActive(true);
    if (auto* const pooled = copy->Get<IPoolObj>()) pooled->On_Reuse(prefab);
  } else {
    copy = prefab.Copy();
    copy->SetActive(true);
    if (!copy->Get<IPoolObj>()) addPoolObj(*copy);
  }
  copy->SetParent(nullptr);
  handedOut_[copy] = &prefab;
  return *copy;
}

bool PoolManager::RecycleGO(Node* prefab, Node* copy) {
  if (!copy) return false;
  const auto record = handedOut_.find(copy);
  if (!prefab && record != handedOut_.end()) prefab = record->second.Get();
  if (!prefab) return false;
  if (record == handedOut_.end())
    Debuger::Log("pool del 不应该执行到这");
  else
    handedOut_.erase(record);
  copy->SetParent(&Go());
  copy->SetActive(false);
  if (auto* const pooled = copy->Get<IPoolObj>()) pooled->On_Recycle();
  Pool& pool = PoolOf(*prefab);
  if (int(pool.idle.size()) > pool.volume)
    copy->DestroyLater();
  else
    pool.idle.push_back(copy);
  return true;
}

void PoolManager::GC() {
  for (auto& [prefab, pool] : std::exchange(pools_, {}))
    while (!pool.idle.empty()) pool.DropOne();
}

void PoolManager::GCByCoroutine() { StartCoroutine(Drain()); }

Task<> PoolManager::Drain() {
  constexpr double kInterval_PoolGC = 1;
  co_await NextFrame();
  for (;;) {
    for (auto& [prefab, pool] : pools_) pool.DropOne();
    co_await Seconds(kInterval_PoolGC);
  }
}
