#pragma once
// Loads scenes, and goes back to earlier ones. A loading scene can be shown meanwhile.

#include <functional>
#include <string>
#include <vector>

#include "base/engine_manager.h"
#include "engine/scenes.h"

enum class LoadSceneMode { Single, Additive };
// For a scene that is added to an earlier one. When another scene replaces them later:
// - brother: both are unloaded
// - farther (father): the earlier scene stays loaded
enum class LoadSceneAdditiveType { brother, farther };

struct SceneModel {
  std::string rABName;  // the bundle with the scene; empty: the scene is shipped in the app
  std::string Name;
  LoadSceneMode Mode = LoadSceneMode::Single;
  LoadSceneAdditiveType Type = LoadSceneAdditiveType::brother;
  bool isLoading = false;  // true: this scene is only shown while the next scene loads
};

class SceneManager : public BaseEngineManager<SceneManager> {
 public:
  using Load = std::shared_ptr<SceneLoad>;
  using LoadCall = std::function<void(const Load& load)>;  // called with null if there is no such scene

  void LoadSceneAsync(const SceneModel& scene, std::function<void()> completed = {});
  void LoadingSceneAsync(SceneModel between, const SceneModel& scene, LoadCall callback = {});
  void LoadScene(const SceneModel& scene);  // loads the scene at once, instead of in later frames
  void BackLastScene();
  void ClearScene();  // unloads all scenes except the active one
  void UnloadSceneAsync(const std::string& name);

  // Names of the scenes that are unloaded by ClearScene, and of the active scene.
  const std::vector<std::string>& Managed() const { return managed_; }
  // Names of the scenes to which the player can go back; the last one is the current scene.
  std::vector<std::string> History() const;

 private:
  friend TSingleton;
  SceneManager();
  struct Step {
    SceneModel scene;
    // Set only for a loading scene. Called when the next scene starts to load.
    LoadCall afterWait;
  };
  Load Start(const SceneModel& scene, std::function<void()> completed);
  void Begin(const SceneModel& scene, std::function<void()> completed, LoadCall begun);
  void Record(const SceneModel& scene, const std::string& before);
  void UnloadAllScene();
  void PrintScenes() const;

  std::vector<std::string> managed_;
  std::vector<Step> history_;
};
