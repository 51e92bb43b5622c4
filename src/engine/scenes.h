#pragma once
// Scenes by name. A scene is built by the function that was added for it, or else from the built-in template
// "Scenes/NAME"; without either the name is unknown.

#include <functional>
#include <memory>
#include <string>

#include "engine/node.h"
#include "engine/operation.h"

enum class SceneMode {
  Single,    // all others go first, but for what survives scene changes
  Additive,  // beside the others; the active scene stays
};

class SceneLoad : public Operation {
 public:
  const std::string name;
  const SceneMode mode;
  // While this is held back, the load stops at a progress of 0.9 and the old scenes stay.
  bool allowActivation = true;

  float Progress() const override { return progress_; }
  Scene* Loaded() const { return scene_.Get(); }  // once it is done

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

// Called when a scene has taken the place of all others, before it is built.
void WhenEntered(std::function<void(const std::string& name)> call);

void Add(const std::string& name, std::function<void()> build);  // `build` makes roots; they land in the new scene
bool Known(const std::string& name);

Scene* Load(const std::string& name, SceneMode mode = SceneMode::Single);  // at once; none for an unknown name
std::shared_ptr<SceneLoad> LoadAsync(const std::string& name, SceneMode mode = SceneMode::Single);

// With all its objects, in a later frame. None when no such scene is loaded, or when it is the last one.
std::shared_ptr<Operation> UnloadAsync(const std::string& name);

}  // namespace Scenes
