#include "base/engine_manager.h"

#include "engine/time.h"

namespace NontDestroyGameObject {
namespace {

Ref<Node> _rootDontDestroyGameObject;

}  // namespace

Node& GetRootDontDestroyOnLoad() { return InitializedRootDontDestroyOnLoad("Default"); }

Node& InitializedRootDontDestroyOnLoad(const std::string& objectName) {
  if (!_rootDontDestroyGameObject) {
    _rootDontDestroyGameObject = Node::Create(objectName);
    _rootDontDestroyGameObject->KeepAcrossScenes();
  }
  return *_rootDontDestroyGameObject;
}

std::vector<Node*> GetDontDestroyOnLoadGameObjects() {
  const std::span<Node* const> roots = Scene::All().front()->Roots();
  std::vector<Node*> active;
  std::ranges::copy_if(roots, std::back_inserter(active), &Node::Active);
  return active;
}

}  // namespace NontDestroyGameObject

Task<> EngineManager::StartCoroutine_(std::function<bool()> func) {
  while (func && func()) co_await NextFrame();
}

void EngineManager::OnStart() {
  if (IEngine) IEngine->OnStart();
}

void EngineManager::OnFrame() {
  if (IEngine) IEngine->OnUpdate();
}

EngineManager& AddEngineObject(const std::string& name, IEngineManager& service) {
  auto* engine = Node::Create(name, &NontDestroyGameObject::GetRootDontDestroyOnLoad())->Add<EngineManager>();
  engine->IEngine = &service;
  return *engine;
}
