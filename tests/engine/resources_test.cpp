#include <gtest/gtest.h>

#include <filesystem>

#include "common.h"
#include "engine/bundle.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scenes.h"

namespace {

struct ResourcesTest : testing::Test {
  Engine engine;
  std::string content = Folders::Data() + "/content";
  ResourcesTest() {
    std::filesystem::create_directories(content + "/resources/Config");
    Folders::SetContent(content);
    SetStandInRule(AssetKind::Sprite, [](const AssetWanted& wanted) -> std::shared_ptr<Asset> {
      if (wanted.name == "nothing") return nullptr;
      return std::make_shared<Sprite>();
    });
  }
  template <class T>
  T Finish(Task<T> task) {
    std::optional<T> result;
    [](Task<T> task, std::optional<T>& result) -> Task<> { result = co_await task; }(std::move(task), result).Detach();
    for (int i = 0; i < 10 && !result; ++i) engine.RunFrame(0.01);
    return result.value();
  }
};

TEST_F(ResourcesTest, BuiltInAssetsAreFoundByPathAndNeverOutsideTheirFolder) {
  ASSERT_TRUE(ReplaceFile(content + "/resources/Config/Sdk.v2.json", "{}"));
  ASSERT_TRUE(ReplaceFile(content + "/secret.txt", "secret"));
  EXPECT_EQ(Resources::Load<TextAsset>("Config/Sdk.v2")->text, "{}");
  EXPECT_EQ(Resources::Load<TextAsset>("Config/Sdk.v2")->name, "Sdk.v2");
  for (const char* path : {"Config/Sdk", "Config/missing", "nowhere/at all", "../secret", "Config/../../secret", ""})
    EXPECT_FALSE(Resources::Load<TextAsset>(path)) << path;
  EXPECT_FALSE(Resources::Load<AudioClip>("Config/Sdk.v2"));
  EXPECT_EQ(Resources::Load<Sprite>("Pictures/coin")->name, "coin");  // there is no file, so code draws the picture
  EXPECT_FALSE(Resources::Load<Sprite>("nothing"));
}

TEST_F(ResourcesTest, ABundleGivesItsAssetsFromFileMemoryAndInstallPack) {
  std::filesystem::create_directory(content + "/in");
  ASSERT_TRUE(ReplaceFile(content + "/in/QHConfig.json", "{\"a\":1}"));
  ASSERT_TRUE(ReplaceFile(content + "/in/raw.bytes", std::string("\0\xff\n", 3)));
  const std::string packed = PackBundle("configs", BundleItemsOf(content + "/in"));
  ASSERT_TRUE(ReplaceFile(content + "/configs.ab", packed));
  const BundleItem inner{"configs", AssetKind::Bundle, packed};
  ASSERT_TRUE(ReplaceFile(content + "/install.pack", PackBundle("install", {&inner, 1})));

  auto pack = AssetPack::Request("install");
  EXPECT_FALSE(pack->Done());
  engine.RunFrame(0.01);
  ASSERT_TRUE(pack->Done());
  EXPECT_EQ(pack->Error(), "");
  EXPECT_FALSE(pack->Find("other"));
  const PackPlace place = pack->Find("configs").value();
  const std::string fromPack = ReadFile(place.file)->substr(std::size_t(place.offset), std::size_t(place.size));

  for (const BundleRef& bundle : {Bundle::FromFile(content + "/configs.ab"), Bundle::FromMemory("configs", fromPack),
                                  Finish(LoadBundleAsync(content + "/configs.ab"))}) {
    ASSERT_TRUE(bundle);
    auto text = bundle->Load<TextAsset>("qhconfig");
    EXPECT_EQ(text->text, "{\"a\":1}");
    EXPECT_EQ(text->name, "QHConfig");
    EXPECT_EQ(bundle->Load("RAW"), Finish(LoadAssetAsync(bundle, "raw", AssetKind::Text)));
    EXPECT_EQ(bundle->Load<TextAsset>("raw")->text.size(), 3u);
    EXPECT_EQ(bundle->LoadAll().size(), 2u);
    EXPECT_TRUE(bundle->Load<Sprite>("coin"));  // the bundle has no such file, so code draws the picture
    EXPECT_FALSE(bundle->Load<Sprite>("nothing"));
    bundle->Close();
    EXPECT_FALSE(bundle->Load("raw"));
    EXPECT_EQ(text->text, "{\"a\":1}");
  }
}

TEST_F(ResourcesTest, DamagedBundlesAreRefused) {
  const BundleItem item{"a", AssetKind::Text, "0123456789"};
  const std::string good = PackBundle("b", {&item, 1});
  ASSERT_TRUE(Bundle::FromMemory("b", good));
  for (std::size_t length = 0; length < good.size(); ++length)
    EXPECT_FALSE(Bundle::FromMemory("cut", good.substr(0, length))) << length;
  auto with = [](const std::string& index) {
    return "bundle 1 " + std::to_string(index.size()) + "\n" + index + "0123456789";
  };
  auto asset = [&](const std::string& place) {
    return with(R"({"name":"b","assets":[{"name":"a","kind":"text",)" + place + "}]}");
  };
  EXPECT_TRUE(Bundle::FromMemory("b", asset(R"("offset":2,"size":8)")));
  for (const std::string& bytes :
       {asset(R"("offset":-1,"size":5)"), asset(R"("offset":2,"size":9)"), asset(R"("offset":0,"size":-1)"),
        asset(R"("offset":9223372036854775807,"size":9223372036854775807)"), asset(R"("offset":"0","size":1)"),
        with("[]"), with("{}"), std::string("bundle 1 99999999999999999999\n"), std::string("bundle 2 2\n{}"),
        std::string("bundle 1 -5\n{}")})
    EXPECT_FALSE(Bundle::FromMemory("b", bytes)) << bytes;
}

TEST_F(ResourcesTest, AnAtlasGivesANewSpriteEachTime) {
  SpriteAtlas atlas;
  auto stored = std::make_shared<Sprite>();
  stored->size = {10, 20};
  atlas.sprites["badge"] = stored;
  auto first = TakeSprite(atlas, "badge"), second = TakeSprite(atlas, "badge");
  EXPECT_NE(first, second);
  EXPECT_EQ(first->size, stored->size);
  EXPECT_FALSE(TakeSprite(atlas, "nothing"));
}

struct Told : Component {
  std::string& story;
  std::string name;
  Told(std::string& story, std::string name) : story(story), name(std::move(name)) {}
  void OnWake() override { story += "+" + name; }
  void OnDestroy() override { story += "-" + name; }
};

struct ScenesTest : ResourcesTest {
  std::string story;
  ScenesTest() {
    for (const char* name : {"Login", "Lobby", "Extra"})
      Scenes::Add(name, [this, name] { Node::Create(name)->Add<Told>(story, name); });
  }
  ~ScenesTest() override { EXPECT_EQ(std::exchange(story, {}), ""); }
  std::string Take() { return std::exchange(story, {}); }
  void Run(int frames) {
    while (frames--) engine.RunFrame(0.01);
  }
};

TEST_F(ScenesTest, TheOldSceneIsGoneBeforeTheNewOneIsReported) {
  Scenes::Load("Login");
  Node::Create("kept")->KeepAcrossScenes();
  EXPECT_EQ(Take(), "+Login");
  auto load = Scenes::LoadAsync("Lobby");
  load->allowActivation = false;
  load->OnDone([&] { story += "!"; });
  Run(10);
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_EQ(Take(), "");
  load->allowActivation = true;
  Run(1);
  EXPECT_EQ(Take(), "-Login+Lobby!");
  EXPECT_EQ(load->Progress(), 1);
  EXPECT_EQ(Scene::Active(), load->Loaded());
  EXPECT_TRUE(Node::FindActive("kept"));
  SetStandInRule(AssetKind::Template, [](const AssetWanted&) -> std::shared_ptr<Asset> {
    ADD_FAILURE() << "a scene is never made by rule";
    return nullptr;
  });
  EXPECT_FALSE(Scenes::LoadAsync("Nowhere"));
  engine.RunFrame(0.01);
  Scene::Active()->Destroy();
  EXPECT_EQ(Take(), "-Lobby");
}

TEST_F(ScenesTest, AddedScenesComeAndGoBesideTheActiveOne) {
  Scene* lobby = Scenes::Load("Lobby");
  auto load = Scenes::LoadAsync("Extra", SceneMode::Additive);
  Run(5);
  EXPECT_EQ(Take(), "+Lobby+Extra");
  EXPECT_EQ(Scene::Active(), lobby);
  EXPECT_EQ(load->Loaded()->Roots().size(), 1u);
  auto unload = Scenes::UnloadAsync("Lobby");
  Run(2);
  EXPECT_TRUE(unload->Done());
  EXPECT_EQ(Take(), "-Lobby");
  EXPECT_EQ(Scene::Active(), load->Loaded());
  EXPECT_FALSE(Scenes::UnloadAsync("Extra"));  // refused, because at least one scene must stay
  EXPECT_FALSE(Scenes::UnloadAsync("Lobby"));
  Scene::Active()->Destroy();
  EXPECT_EQ(Take(), "-Extra");
}

}  // namespace
