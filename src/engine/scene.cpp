#include "engine/engine_state.h"

Scene* Scene::Create(std::string name) {
  auto& state = Engine::Current().state();
  auto* scene = new Scene();
  scene->name = std::move(name);
  state.scenes.push_back(scene);
  return scene;
}

std::span<Scene* const> Scene::All() { return Engine::Current().state().scenes; }

Scene* Scene::Active() { return Engine::Current().state().activeScene; }

void Scene::SetActive(Scene* scene) {
  if (!scene || scene->Destroyed()) throw std::logic_error("a scene that is gone cannot be the active one");
  Engine::Current().state().activeScene = scene;
}

Scene* Scene::Find(std::string_view name) {
  for (Scene* scene : All())
    if (scene->name == name) return scene;
  return nullptr;
}

void Scene::BeforeDestroy() {
  auto& state = Engine::Current().state();
  std::erase(state.scenes, this);
  if (state.activeScene == this) state.activeScene = state.scenes.empty() ? nullptr : state.scenes.back();
  while (!roots_.empty())
    for (Node* root : std::exchange(roots_, {})) root->Destroy();
}
