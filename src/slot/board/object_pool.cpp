#include "slot/board/object_pool.h"

#include <deque>
#include <unordered_map>

#include "engine/draw/ahead.h"
#include "engine/frame.h"

namespace {

// All pools of reusable nodes.
struct Pools {
  std::uint64_t engine = 0;
  Ref<Node> root;
  std::vector<std::pair<AssetRef<Template>, int>> declared;
  std::unordered_map<AssetRef<Template>, std::deque<Ref<Node>>> idle;
  struct Spawned {
    Ref<Node> copy;
    AssetRef<Template> prefab;
  };
  std::unordered_map<const Node*, Spawned> spawned;
  std::size_t mostSpawned = 256;  // above this number, destroyed copies are removed from `spawned`
};

Pools& The() {
  static Pools pools;
  if (pools.engine != Engine::Current().Number()) pools = {.engine = Engine::Current().Number()};
  return pools;
}

Node& Root() {
  Pools& pools = The();
  if (!pools.root) {
    pools.root = Node::Create("ObjectPool");
    pools.root->KeepAcrossScenes();
  }
  return *pools.root;
}

void PutAside(Node& copy) {
  copy.SetActive(false);
  copy.SetParent(&Root(), Keep::Local);
}

}  // namespace

void BEObjectPool::AddPoolItem(const AssetRef<Template>& prefab, int size) {
  auto& declared = The().declared;
  if (prefab && std::ranges::find(declared, prefab, &std::pair<AssetRef<Template>, int>::first) == declared.end())
    declared.emplace_back(prefab, size);
}

void BEObjectPool::CreateStartupPools() {
  for (const auto& [prefab, size] : std::vector(The().declared)) CreatePool(prefab, size);
}

void BEObjectPool::CreatePool(const AssetRef<Template>& prefab, int initialPoolSize) {
  if (!prefab || The().idle.contains(prefab)) return;
  auto& idle = The().idle[prefab];
  for (int i = 0; i < initialPoolSize; ++i) {
    Node* const copy = prefab->Instantiate(&Root());
    copy->SetActive(false);
    idle.push_back(copy);
  }
  if (!idle.empty()) DrawAhead(*idle.front());
}

Node* BEObjectPool::Spawn(const AssetRef<Template>& prefab, Node* parent, Vec3 position, Vec3 rotation) {
  if (!prefab) return nullptr;
  Node* copy = nullptr;
  const auto pool = The().idle.find(prefab);
  if (pool != The().idle.end()) {
    auto& idle = pool->second;
    while (!copy && !idle.empty()) {
      copy = idle.front().Get();
      idle.pop_front();
    }
  }
  if (copy) {
    copy->SetParent(parent, Keep::Local);
  } else {
    copy = prefab->Instantiate(parent);
  }
  copy->SetLocalPosition(position);
  copy->rotation = rotation;
  if (pool != The().idle.end()) {
    auto& spawned = The().spawned;
    if (spawned.size() >= The().mostSpawned) {
      std::erase_if(spawned, [](const auto& entry) { return !entry.second.copy; });
      The().mostSpawned = std::max<std::size_t>(256, 2 * spawned.size());
    }
    spawned[copy] = {copy, prefab};
    copy->SetActive(true);
  }
  return copy;
}

void BEObjectPool::Unspawn(Node* copy) {
  Pools& pools = The();
  // nothing to return, or the copy is in a pool already
  if (!copy || (pools.root && copy->Parent() == pools.root.Get())) return;
  const auto found = pools.spawned.find(copy);
  if (found != pools.spawned.end()) {
    const AssetRef<Template> prefab = found->second.prefab;
    const bool isIt = found->second.copy.Get() == copy;  // false: a new object at the address of a destroyed copy
    pools.spawned.erase(found);
    const auto pool = pools.idle.find(prefab);
    if (isIt && pool != pools.idle.end()) {
      PutAside(*copy);
      pool->second.push_back(copy);
      return;
    }
  }
  copy->DestroyLater();
}

void BEObjectPool::ClearPoolItem(const AssetRef<Template>& prefab) {
  Pools& pools = The();
  const auto pool = pools.idle.find(prefab);
  if (pool != pools.idle.end()) {
    for (const Ref<Node>& copy : pool->second)
      if (copy) copy->DestroyLater();
    pools.idle.erase(pool);
  }
  std::erase_if(pools.declared, [&](const auto& item) { return item.first == prefab; });
}
