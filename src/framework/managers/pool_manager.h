#pragma once
// Idle copies of nodes, for those who take a ready one and hand it back.

#include <unordered_map>
#include <vector>

#include "base/engine_manager.h"

// A component that wants to know when its copy is taken again, and when it is handed back.
struct IPoolObj {
  virtual void On_Reuse(Node& /*prefab*/) {}
  virtual void On_Recycle() {}

 protected:
  ~IPoolObj() = default;
};
class BasePool : public Component, public IPoolObj {};

class PoolManager : public BaseEngineManager<PoolManager> {
 public:
  static constexpr int kVolume = 20;  // idle copies that a pool keeps, and one more

  // An active copy without a parent. A copy that has no IPoolObj gets a T.
  template <class T = BasePool>
  Node& GetObj(Node& prefab) {
    return Take(prefab, [](Node& made) { made.Add<T>(); });
  }
  // Without the original, that of which the copy was made. False for what came from no pool.
  bool RecycleGO(Node* prefab, Node* copy);
  void SetPoolVolume(Node& prefab, int volume) { PoolOf(prefab).volume = volume; }
  void GC();             // forgets all pools
  void GCByCoroutine();  // from now on each pool loses an idle copy every second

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
  std::unordered_map<const Node*, Ref<Node>> handedOut_;  // copies, and what they were made of
};
