#pragma once
// The base of services: objects that are called in each frame, but belong to no component. They continue when the scene
// changes.
//
//   class SoundManager : public BaseEngineManager<SoundManager> {
//     friend TSingleton;
//     SoundManager() = default;
//     void OnUpdate() override;
//   };

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/res_path.h"
#include "base/singleton.h"
#include "base/type_name.h"
#include "engine/node.h"

namespace NontDestroyGameObject {

// Return the node whose children stay when the scene changes. The first call makes this node, and names it `objectName`
// or "Default".
Node& GetRootDontDestroyOnLoad();
Node& InitializedRootDontDestroyOnLoad(const std::string& objectName);
// Returns the active root nodes that stay when the scene changes.
std::vector<Node*> GetDontDestroyOnLoadGameObjects();

}  // namespace NontDestroyGameObject

struct IEngineManager {
  virtual ~IEngineManager() = default;
  virtual void OnStart() {}
  virtual void OnUpdate() {}  // once a frame
};

class EngineManager : public Component {
 public:
  IEngineManager* IEngine = nullptr;

  // Calls `func` at once and then every frame, until `func` returns false.
  Task<> StartCoroutine_(std::function<bool()> func);
  Node* Instantiate_(const Node& obj) { return obj.Copy(); }

  void OnStart() override;
  void OnFrame() override;
};

EngineManager& AddEngineObject(const std::string& name, IEngineManager& service);

template <class T>
class BaseEngineManager : public TBaseSingleton<T>, public IEngineManager {
 protected:
  BaseEngineManager() : Engine(&AddEngineObject(ShortTypeName(typeid(T)), *this)), _go(Engine->node) {}

  Node& Go() const { return *_go; }
  RoutineId StartCoroutine(std::function<bool()> func) {
    return Engine->StartRoutine(Engine->StartCoroutine_(std::move(func)));
  }
  RoutineId StartCoroutine(Task<> routine) { return Engine->StartRoutine(std::move(routine)); }
  void StopAllCoroutines() { Engine->StopAllRoutines(); }
  Node* Instantiate(const Node& obj) { return Engine->Instantiate_(obj); }

  std::unique_ptr<IResPath> DataRef;

 private:
  Ref<EngineManager> Engine;
  Ref<Node> _go;
};
