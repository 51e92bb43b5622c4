#include "engine/scenes.h"

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/resources.h"

namespace {

std::map<std::string, std::function<void()>>& Builders() {
  static std::map<std::string, std::function<void()>> builders;
  return builders;
}

std::function<void(const std::string&)> whenEntered;

std::string PathOf(const std::string& name) { return "Scenes/" + name; }

// Builds a scene. With SceneMode::Single, also destroys all other scenes.
Scene* Activate(const std::string& name, SceneMode mode) {
  Ref<Scene> before = Scene::Active();
  Scene* made = Scene::Create(name);
  Scene::SetActive(made);
  if (mode == SceneMode::Single) {
    const std::vector<Scene*> all(Scene::All().begin() + 1, Scene::All().end());
    for (Ref<Scene> old : std::vector<Ref<Scene>>(all.begin(), all.end()))
      if (old && old.Get() != made) old->Destroy();
    if (whenEntered) whenEntered(name);
  }
  Guarded(("scene " + name).c_str(), [&] {
    if (auto builder = Builders().find(name); builder != Builders().end())
      std::function(builder->second)();
    else
      Resources::Load<Template>(PathOf(name))->Instantiate(nullptr);
  });
  if (mode == SceneMode::Additive && before) Scene::SetActive(before.Get());
  return made;
}

}  // namespace

struct SceneSteps {
  static Task<> Run(std::shared_ptr<SceneLoad> load) {
    for (float progress : {0.3f, 0.6f, 0.9f}) {
      co_await NextFrame();
      load->progress_ = progress;
    }
    co_await Until([load = load.get()] { return load->allowActivation; });
    load->scene_ = Activate(load->name, load->mode);
    load->progress_ = 1;
    load->Finish();
  }
  static Task<> Unload(Ref<Scene> scene, std::shared_ptr<SceneUnload> unload) {
    co_await NextFrame();
    if (scene) scene->Destroy();
    unload->Finish();
  }
};

void Scenes::WhenEntered(std::function<void(const std::string&)> call) { whenEntered = std::move(call); }

void Scenes::Add(const std::string& name, std::function<void()> build) { Builders()[name] = std::move(build); }
bool Scenes::Known(const std::string& name) {
  return Builders().contains(name) || Resources::Has(PathOf(name), AssetKind::Template);
}

Scene* Scenes::Load(const std::string& name, SceneMode mode) {
  if (Known(name)) return Activate(name, mode);
  LogError("there is no scene " + name);
  return nullptr;
}

std::shared_ptr<SceneLoad> Scenes::LoadAsync(const std::string& name, SceneMode mode) {
  if (!Known(name)) {
    LogError("there is no scene " + name);
    return nullptr;
  }
  auto load = std::make_shared<SceneLoad>(name, mode);
  SceneSteps::Run(load).Detach();
  return load;
}

std::shared_ptr<Operation> Scenes::UnloadAsync(const std::string& name) {
  const auto loaded = Scene::All().subspan(1);  // all scenes except for the first one, which always stays
  const auto found = std::ranges::find(loaded, name, &Scene::name);
  if (found == loaded.end() || loaded.size() == 1) {
    LogWarning("the scene " + name + (found == loaded.end() ? " is not loaded" : " is the last one and stays"));
    return nullptr;
  }
  auto unload = std::make_shared<SceneUnload>();
  SceneSteps::Unload(*found, unload).Detach();
  return unload;
}
