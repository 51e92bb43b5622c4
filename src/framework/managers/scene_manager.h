#pragma once
// Scenes with a way back. A scene replaces the others, or stands beside them; between two of them a third one can
// bridge the wait.

#include <functional>
#include <string>
#include <vector>

#include "base/engine_manager.h"
#include "engine/scenes.h"

enum class LoadSceneMode { Single, Additive };
// An added scene stands beside the one that was there, or makes it its parent, which then stays for good.
enum class LoadSceneAdditiveType { brother, farther };

struct SceneModel {
  std::string rABName;  // the bundle that holds it; empty: it came with the app
  std::string Name;
  LoadSceneMode Mode = LoadSceneMode::Single;
  LoadSceneAdditiveType Type = LoadSceneAdditiveType::brother;
  bool isLoading = false;  // it bridges the wait for another one
};

class SceneManager : public BaseEngineManager<SceneManager> {
 public:
  using Load = std::shared_ptr<SceneLoad>;
  using LoadCall = std::function<void(const Load& load)>;  // none when there is no such scene

  void LoadSceneAsync(const SceneModel& scene, std::function<void()> completed = {});
  void LoadingSceneAsync(SceneModel between, const SceneModel& scene, LoadCall callback = {});
  void LoadScene(const SceneModel& scene);  // at once
  void BackLastScene();
  void ClearScene();  // back to the active scene
  void UnloadSceneAsync(const std::string& name);

  const std::vector<std::string>& Managed() const { return managed_; }  // those that it will unload
  std::vector<std::string> History() const;                             // the current one last

 private:
  friend TSingleton;
  SceneManager();
  struct Step {
    SceneModel scene;
    LoadCall afterWait;  // of one that bridges: who wants to know of the load behind it
  };
  Load Start(const SceneModel& scene, std::function<void()> completed);
  void Begin(const SceneModel& scene, std::function<void()> completed, LoadCall begun);
  void Record(const SceneModel& scene, const std::string& before);
  void UnloadAllScene();
  void PrintScenes() const;

  std::vector<std::string> managed_;
  std::vector<Step> history_;
};
