#include <chrono>
#include <filesystem>
#include <thread>

#include "../engine/world.h"
#include "engine/folders.h"
#include "engine/picture.h"
#include "engine/scenes.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "framework/managers/scene_manager.h"
#include "framework/managers/texture_manager.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct ManagedScenes : World {
  ManagedScenes() {
    for (const char* const name : {"B", "C", "Bridge"}) Scenes::Add(name, [] { Node::Create("root"); });
  }
  static Scene* Named(const char* name) {
    Scene::Active()->name = name;
    return Scene::Active();
  }
  Scene* first = Named("A");
  SceneManager& scenes = SceneManager::Instance();
  std::vector<std::string> There() {
    engine.RunFor(0.5);
    std::vector<std::string> names;
    for (const Scene* const scene : Scene::All().subspan(1)) names.push_back(scene->name);
    return names;
  }
};

TEST_F(ManagedScenes, BackClosesAnAdditiveScene) {
  scenes.LoadSceneAsync({.Name = "C", .Mode = LoadSceneMode::Additive}, Teller("loaded"));
  EXPECT_THAT(There(), UnorderedElementsAre("A", "C"));
  EXPECT_THAT(scenes.History(), ElementsAre("A", "C"));
  scenes.BackLastScene();
  EXPECT_THAT(There(), ElementsAre("A"));
  EXPECT_THAT(scenes.History(), ElementsAre("A"));
  scenes.BackLastScene();
  scenes.LoadSceneAsync({.Name = "nowhere"}, Teller("tried"));
  EXPECT_THAT(There(), ElementsAre("A"));
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"loaded", "tried"}));
}

TEST_F(ManagedScenes, BackSkipsALoadingScene) {
  const auto behind = [](const SceneManager::Load& load) { Tell("to " + load->name); };
  scenes.LoadSceneAsync({.Name = "B"});
  EXPECT_THAT(There(), ElementsAre("B"));
  scenes.LoadingSceneAsync({.Name = "Bridge"}, {.Name = "C"}, behind);
  EXPECT_THAT(There(), ElementsAre("C"));
  EXPECT_THAT(scenes.History(), ElementsAre("A", "B", "Bridge", "C"));
  scenes.BackLastScene();
  EXPECT_THAT(There(), ElementsAre("B"));
  EXPECT_THAT(scenes.History(), ElementsAre("A", "B"));
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"to C", "to B"}));
}

struct ManagedTextures : World {
  ManagedTextures() {
    UseStandIns();
    const std::string folder = Folders::Persistent() + "/Textures";
    std::filesystem::create_directories(folder);
    for (const char* const name : {"/card.png", "/other.png"}) Picture(8, 8).Save(folder + name);
  }
  void Load() {
    engine.RunFrame(0.02);
    do engine.RunFrame(0.02), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    while (Web::Running() > 0);
    engine.RunFor(0.1);
  }
  TextureManager& textures = TextureManager::Instance();
};

TEST_F(ManagedTextures, ANodeIsHiddenUntilItsPictureIsLoaded) {
  Node* const first = Node::Create("first");
  Node* const second = Node::Create("second");
  const auto tell = [](const StTxtResponse& answer) {
    Tell((answer.gameObject ? answer.gameObject->name : "nobody") + (answer.data ? " has it" : " has none"));
  };
  textures.BeginLoad(first, "card.png", tell);
  textures.BeginLoad(second, "card.png", tell);
  textures.BeginLoad(Node::Create("third"), "missing.png", tell);
  EXPECT_FALSE(first->ActiveSelf());
  Load();
  EXPECT_TRUE(first->ActiveSelf() && second->ActiveSelf());
  EXPECT_THAT(TakeLog(), UnorderedElementsAre("first has it", "second has it", "third has none"));
  textures.BeginLoad(first, "card.png", tell);  // this picture is cached, so `tell` is called at once
  EXPECT_THAT(TakeLog(), ElementsAre("first has it"));
  textures.BeginLoad(first, "other.png", tell);
  textures.AbortflsLoading(*first);
  Load();
  EXPECT_THAT(TakeLog(), IsEmpty());
}

}  // namespace
