#pragma once
// Loads scenes, and goes back to earlier ones. A scene replaces the others or is added to them. A loading scene can be
// shown in between.

#include <functional>
#include <string>
#include <vector>

#include "base/engine_manager.h"
#include "engine/scenes.h"

enum class LoadSceneMode { Single, Additive };
// What happens to the current scene when another one is added. brother: it is unloaded later, together with the others;
// farther: it becomes the parent scene, which stays loaded.
enum class LoadSceneAdditiveType { brother, farther };

struct SceneModel {
  std::string rABName;  // the scene's bundle; empty: shipped in the app
  std::string Name;
  LoadSceneMode Mode = LoadSceneMode::Single;
  LoadSceneAdditiveType Type = LoadSceneAdditiveType::brother;
  bool isLoading = false;  // true for a loading scene
};

class SceneManager : public BaseEngineManager<SceneManager> {
 public:
  using Load = std::shared_ptr<SceneLoad>;
  using LoadCall = std::function<void(const Load& load)>;  // null if there is no such scene

  void LoadSceneAsync(const SceneModel& scene, std::function<void()> completed = {});
  void LoadingSceneAsync(SceneModel between, const SceneModel& scene, LoadCall callback = {});
  void LoadScene(const SceneModel& scene);  // synchronous
  void BackLastScene();
  void ClearScene();  // unloads all but the active scene
  void UnloadSceneAsync(const std::string& name);

  // The scenes that ClearScene unloads, and the active one.
  const std::vector<std::string>& Managed() const { return managed_; }
  std::vector<std::string> History() const;  // the current one last

 private:
  friend TSingleton;
  SceneManager();
  struct Step {
    SceneModel scene;
    LoadCall afterWait;  // for a loading scene: called when the next scene starts to load
  };
  Load Start(const SceneModel& scene, std::function<void()> completed);
  void Begin(const SceneModel& scene, std::function<void()> completed, LoadCall begun);
  void Record(const SceneModel& scene, const std::string& before);
  void UnloadAllScene();
  void PrintScenes() const;

  std::vector<std::string> managed_;
  std::vector<Step> history_;
};
