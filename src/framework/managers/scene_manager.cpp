#include "framework/managers/scene_manager.h"

#include <algorithm>

#include "base/debuger.h"
#include "base/resources_manager.h"
#include "engine/time.h"

static std::string ActiveName() { return Scene::Active() ? Scene::Active()->name : std::string(); }

SceneManager::SceneManager() {
  const std::string name = ActiveName();
  Debuger::LogDebug("[SDK]:[SceneManager] -> 托管场景 " + name);
  managed_.push_back(name);
  history_.push_back({.scene = {.Name = name}});
}

std::vector<std::string> SceneManager::History() const {
  std::vector<std::string> names;
  for (const Step& step : history_) names.push_back(step.scene.Name);
  return names;
}

// --- Loading ---

SceneManager::Load SceneManager::Start(const SceneModel& scene, std::function<void()> completed) {
  const std::string before = ActiveName();
  const Load load = Scenes::LoadAsync(scene.Name, SceneMode::Additive);
  if (!load) {
    Debuger::LogError("[SDK]:[SceneManager] -> load scene error " + scene.Name);
    if (completed) completed();
    return nullptr;
  }
  load->OnDone([this, scene, before, completed = std::move(completed)] {
    Record(scene, before);
    if (completed) completed();
  });
  return load;
}

void SceneManager::Begin(const SceneModel& scene, std::function<void()> completed, LoadCall begun) {
  const auto start = [this, scene, completed = std::move(completed), begun = std::move(begun)] {
    const Load load = Start(scene, completed);
    if (begun) begun(load);
  };
  if (scene.rABName.empty()) return start();
  ResourcesManager::Instance().LoadScene(scene.rABName, scene.Name, [start](const auto&) { start(); });
}

void SceneManager::LoadSceneAsync(const SceneModel& scene, std::function<void()> completed) {
  Begin(scene, std::move(completed), {});
}

void SceneManager::LoadingSceneAsync(SceneModel between, const SceneModel& scene, LoadCall callback) {
  between.isLoading = true;
  Begin(between,
        [this, scene, callback] {
          // Saves `callback` in the history, because it is called again if the player goes back to `scene`.
          history_.back().afterWait = callback;
          Begin(scene, {}, callback);
        },
        {});
}

void SceneManager::LoadScene(const SceneModel& scene) {
  const std::string before = ActiveName();
  if (!Scenes::Load(scene.Name, SceneMode::Additive))
    return Debuger::LogError("[SDK]:[SceneManager] -> load scene error " + scene.Name);
  StartCoroutine([](SceneManager& self, SceneModel loaded, std::string last) -> Task<> {
    co_await NextFrame();
    co_await NextFrame();
    self.Record(loaded, last);
  }(*this, scene, before));
}

void SceneManager::Record(const SceneModel& scene, const std::string& before) {
  if (scene.Mode == LoadSceneMode::Single) {
    UnloadAllScene();
  } else if (scene.Type == LoadSceneAdditiveType::farther) {
    Debuger::LogDebug("当前场景被设置为父场景,移除托管 " + before);
    std::erase(managed_, before);
  }
  Debuger::LogDebug("托管场景:" + scene.Name);
  managed_.push_back(scene.Name);
  history_.push_back({.scene = scene});
  // Without a bundle's name, no bundle is loaded when the player goes back to this scene. The bundle is still in
  // memory.
  history_.back().scene.rABName.clear();
}

// --- Going back ---

void SceneManager::BackLastScene() {
  if (history_.size() < 2) {
    Debuger::Log("返回上个场景失败,已经是最后一个场景 ");
    return PrintScenes();
  }
  const LoadSceneMode mode = history_.back().scene.Mode;
  history_.pop_back();
  if (mode == LoadSceneMode::Additive) return ClearScene();
  Step last = std::move(history_.back());
  history_.pop_back();
  if (last.scene.isLoading && last.scene.Mode == LoadSceneMode::Additive) return ClearScene();
  const auto alone = [](SceneModel scene) {
    scene.Mode = LoadSceneMode::Single;
    scene.Type = LoadSceneAdditiveType::brother;
    return scene;
  };
  if (!last.scene.isLoading || history_.empty()) {
    if (last.scene.isLoading) Debuger::LogError("[SDK]:[SceneManager] -> 最后一个场景为过渡场景");
    last.scene.isLoading = false;
    Start(alone(last.scene), {});
    return;
  }
  const SceneModel target = alone(history_.back().scene);
  history_.pop_back();
  Start(alone(last.scene), [this, target, callback = last.afterWait] {
    history_.pop_back();  // removes the loading scene from the history
    const Load load = Start(target, {});
    if (callback) callback(load);
  });
}

// Unloads all managed scenes except the active one. The history then ends with the active scene.
void SceneManager::ClearScene() {
  const std::string active = ActiveName();
  for (const std::string& name : std::exchange(managed_, {}))
    if (name != active) Scenes::UnloadAsync(name);
  managed_.push_back(active);
  while (!history_.empty() && history_.back().scene.Name != active) history_.pop_back();
  PrintScenes();
}

void SceneManager::UnloadSceneAsync(const std::string& name) {
  Debuger::LogDebug("卸载场景: " + name);
  std::erase(managed_, name);
  Scenes::UnloadAsync(name);
}
void SceneManager::UnloadAllScene() {
  while (!managed_.empty()) UnloadSceneAsync(std::string(managed_.back()));
}
void SceneManager::PrintScenes() const {
  for (const std::string& name : managed_) Debuger::LogDebug("----------------------活动状态的场景:" + name);
  for (auto step = history_.rbegin(); step != history_.rend(); ++step)
    Debuger::LogDebug("----------------------场景栈:" + step->scene.Name);
}
