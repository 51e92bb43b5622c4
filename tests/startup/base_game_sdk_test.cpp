#include "../engine/world.h"

#include <filesystem>

#include "base/files/file_io.h"
#include "base/resource_services.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "engine/scenes.h"
#include "killed.h"
#include "startup/base_game_sdk.h"
#include "startup/base_game_sdk_launcher.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_launcher.h"
#include "startup/start_progress.h"

namespace {

struct BaseSdk : World {
  const std::string persistent = Folders::Persistent() + "/";

  // Sets the settings that are shipped with the game for the base SDK.
  void Configure(const std::string& settings) {
    const std::string content = Folders::Data() + "/content";
    Put(content + "/resources/Config/BaseVexoSDK.json", settings);
    Folders::SetContent(content);
  }
  static void Put(const std::string& path, const std::string& text) {
    Files::MakeFolderOf(path);
    Files::Write(path, text);
  }
  static void Start(const std::string& name, const std::string& version = "8") {
    BaseGameSDK::Instance().Initialize(R"({"gameId": "7", "gameVersion": ")" + version + R"("})", false, Teller(name),
                                       Teller(name + " failed"));
  }
};

TEST_F(BaseSdk, CallsBackOnceItHasStarted) {
  Start("first");
  EXPECT_TRUE(TakeLog().empty());
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"first"});
  Start("second");
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"second"});
  engine.RunFor(0.2);
  EXPECT_TRUE(TakeLog().empty());
}

TEST_F(BaseSdk, WaitsForTheNetworkAndCanBeStartedAgain) {
  Configure(R"({"isCheckNetWork": true})");
  NativeLayer::SetAnswers("action 13 = \naction 13 = none\naction 13 = connected");
  Start("first");
  Start("second");
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"first failed", "second failed"}));
  EXPECT_TRUE(StartProgress::Now().failed);
  Start("third");
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"first"});
}

struct Downloads : ResourceServices {
  int failures = 1;
  void AddDefaultHotMgr() override {}
  Task<> ChechUpdate(std::int32_t gameId) override {
    co_await NextFrame();
    Tell("check " + std::to_string(gameId));
    if (failures-- > 0) throw std::runtime_error("no list");
  }
  void CheckExtractResource(std::function<void()>) override {}
  void LoadAsset(const std::string&, const std::string&, Completed) override {}
  void LoadAllAssets(const std::string&, Completed) override {}
  void LoadScene(const std::string&, const std::string&, Completed) override {}
  void UnloadAllLoadedAssetbundles() override {}
};

TEST_F(BaseSdk, AFailedResourceCheckCanBeRepeated) {
  UseResourceServices(std::make_unique<Downloads>());
  Start("first");
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"check 7", "first failed"}));
  Start("second");
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"check 7", "first"}));
}

struct Update {
  const char* name;
  std::string cached, shipped;
  bool gameClears;
  std::string folder;  // the bundles' folder, below the folder for saved files
  std::string left;    // files that must still be in this folder after the update
  std::string version;
};
void PrintTo(const Update& update, std::ostream* out) { *out << update.name; }

struct BaseSdkUpdate : BaseSdk, testing::WithParamInterface<Update> {};

TEST_P(BaseSdkUpdate, ClearsTheRightFiles) {
  const Update& update = GetParam();
  Configure(update.gameClears ? "{}" : R"({"isGameTrusteeResoure": false})");
  GameLauncher::bundleName = update.folder;
  const std::string folder = GameLauncher::GetAssetBundlePathDir(), file = persistent + "builtGame/7/gameVersion.json";
  for (const char* name : {"listed", "unlisted"}) Put(folder + name, "x");
  Put(folder + "files.txt", "listed|m|1|5\n../preferences|m|1|0");
  Put(persistent + "saved", "mine");
  Put(Folders::Data() + "/preferences", "");
  Put(file, update.cached);
  Start("start", update.shipped);
  std::string left;
  for (const char* name : {"listed", "unlisted"})
    if (std::filesystem::exists(folder + name)) left += std::string(name) + " ";
  EXPECT_EQ(left, update.left);
  EXPECT_EQ(Files::Read(persistent + "saved"), "mine");
  EXPECT_TRUE(std::filesystem::exists(Folders::Data() + "/preferences"));
  EXPECT_EQ(Files::Read(file), update.version);
  EXPECT_EQ(BaseVexoGamePlat::GetInstance().GameVersion, update.version);
}

INSTANTIATE_TEST_SUITE_P(, BaseSdkUpdate,
                         testing::Values(Update{"Older", "7", "8", false, "ab", "", "8"},
                                         Update{"TheGameClears", "7", "8", true, "ab", "listed unlisted ", "8"},
                                         Update{"Newer", "9", "8", false, "ab", "listed unlisted ", "9"},
                                         Update{"Damaged", "x", "1.2.3", false, "ab", "", "1.2.3"},
                                         Update{"AmongOtherFiles", "7", "8", false, "", "unlisted ", "8"}),
                         [](const auto& info) { return info.param.name; });

TEST_F(BaseSdk, WheneverItIsKilledTheNextStartClearsTheRest) {
  Configure(R"({"isGameTrusteeResoure": false})");
  GameLauncher::bundleName = "ab";
  const auto prepare = [&] {
    for (const char* name : {"ab/a", "ab/b/c", "saved"}) Put(persistent + name, "x");
    Put(persistent + "builtGame/7/gameVersion.json", "7");
  };
  const auto look = [&] {
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(persistent)) files.insert(entry.path());
    files.insert(Files::Read(persistent + "builtGame/7/gameVersion.json"));
    return files;
  };
  const auto saved = [&] { EXPECT_EQ(Files::Read(persistent + "saved"), "x"); };
  const int kills = KillEverywhere(prepare, [] { Start("start"); }, look, saved);
  if (kills == 0) GTEST_SKIP() << "this system lets no process be traced";
  EXPECT_GT(kills, 5);
  EXPECT_FALSE(std::filesystem::exists(persistent + "ab"));
}

TEST_F(BaseSdk, ItsOwnLauncherLoadsScenesOutOfBundles) {
  for (const char* name : {"one", "two"}) {
    Put(persistent + name, PackBundle(name, {}));
    Scenes::Add(name, [] {});
  }
  const auto text = [](const char* json) {
    auto asset = std::make_shared<TextAsset>();
    asset->text = json;
    return asset;
  };
  auto* launcher = Node::Create("launcher")->Add<BaseGameSDKLauncher>();
  launcher->proCfg = text(R"({"gameId": 7})");
  launcher->launchCfg = text(R"({"GameLaunchScene": [{"abName": "one", "sceneName": "one"},
                                                     {"abName": "two", "sceneName": "two"}]})");
  engine.RunFor(0.2);
  EXPECT_EQ(Scene::Active()->name, "two");
  EXPECT_EQ(BaseGameSDKLauncher::GetFirstSceneBundle()->name, "two");
}

TEST_F(BaseSdk, LoginAnswersReachTheListeners) {
  BaseGameSDK& sdk = BaseGameSDK::Instance();
  sdk.loginBack.Add([](bool isLogin, const std::string& user) { Tell((isLogin ? "in " : "out ") + user); });
  const struct {
    const char* answer;
    const char* told;
  } cases[] = {
      {R"({"ret": "1", "userId": 42})", "in 42"},
      {"", "in "},
      {"no JSON", "in "},
      {R"({"ret": 0})", "out "},
  };
  for (const auto& c : cases) {
    sdk.onLoginBack(1, c.answer);
    EXPECT_EQ(TakeLog(), std::vector<std::string>{c.told}) << c.answer;
  }
}

}  // namespace
