#pragma once
// Loads scenes by name. A scene is built by a function (see Add), or else from the template "Scenes/NAME".

#include <functional>
#include <memory>
#include <string>

#include "engine/node.h"
#include "engine/operation.h"

enum class SceneMode {
  Single,    // unloads all other scenes first
  Additive,  // adds the scene to the others; the active scene stays active
};

class SceneLoad : public Operation {
 public:
  const std::string name;
  const SceneMode mode;
  // While this is false, loading stops at a progress of 0.9, and the old scenes stay.
  bool allowActivation = true;

  float Progress() const override { return progress_; }
  Scene* Loaded() const { return scene_.Get(); }  // null until the scene is loaded

  SceneLoad(std::string name, SceneMode mode) : name(std::move(name)), mode(mode) {}

 private:
  friend struct SceneSteps;
  float progress_ = 0;
  Ref<Scene> scene_;
};

class SceneUnload : public Operation {
  friend struct SceneSteps;
};

namespace Scenes {

// Sets a function that is called at each change of scenes, after the old scenes' end and before the new scene is built.
void WhenEntered(std::function<void(const std::string& name)> call);

void Add(const std::string& name, std::function<void()> build);  // `build` makes the scene's root nodes
bool Known(const std::string& name);

// the scene is ready when this returns; null for an unknown name
Scene* Load(const std::string& name, SceneMode mode = SceneMode::Single);
std::shared_ptr<SceneLoad> LoadAsync(const std::string& name, SceneMode mode = SceneMode::Single);

// Unloads a scene in the next frame. Returns null if no such scene is loaded, or if it is the only one.
std::shared_ptr<Operation> UnloadAsync(const std::string& name);

}  // namespace Scenes
