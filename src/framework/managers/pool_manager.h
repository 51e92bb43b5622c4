#pragma once
// Pools of node copies. A copy that isn't needed any more goes back to its pool, and is used again.

#include <unordered_map>
#include <vector>

#include "base/engine_manager.h"

// A component that is notified when its node is taken from the pool again, and when its node is returned to the pool.
struct IPoolObj {
  virtual void On_Reuse(Node& /*prefab*/) {}
  virtual void On_Recycle() {}

 protected:
  ~IPoolObj() = default;
};
class BasePool : public Component, public IPoolObj {};

class PoolManager : public BaseEngineManager<PoolManager> {
 public:
  // Default limit for the idle copies in a pool. Further copies are destroyed.
  static constexpr int kVolume = 20;

  // Returns an active copy without a parent, from the pool or new. A new copy without an IPoolObj component gets a T.
  template <class T = BasePool>
  Node& GetObj(Node& prefab) {
    return Take(prefab, [](Node& made) { made.Add<T>(); });
  }
  // Puts a copy back into the pool of `prefab`; if `prefab` is null, finds the copy's pool. Returns false if the copy
  // isn't from a pool.
  bool RecycleGO(Node* prefab, Node* copy);
  void SetPoolVolume(Node& prefab, int volume) { PoolOf(prefab).volume = volume; }
  void GC();             // destroys all idle copies
  void GCByCoroutine();  // from now on, destroys one idle copy per pool every second

 private:
  friend TSingleton;
  PoolManager() = default;
  struct Pool {
    Ref<Node> prefab;
    int volume = kVolume;
    std::vector<Ref<Node>> idle;
    void DropOne();
  };
  Pool& PoolOf(Node& prefab);
  Node& Take(Node& prefab, void (*addPoolObj)(Node& made));
  Task<> Drain();

  std::unordered_map<const Node*, Pool> pools_;
  std::unordered_map<const Node*, Ref<Node>> handedOut_;  // the original of each copy that is in use
};
