#include <gmock/gmock.h>

#include <filesystem>

#include "base/files/file_io.h"
#include "common.h"
#include "engine/bundle.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/templates.h"
#include "engine/web.h"
#include "killed.h"
#include "startup/game_launcher.h"
#include "startup/start_progress.h"
#include "startup/version_gate.h"

namespace fs = std::filesystem;

namespace {

using Files_ = std::map<std::string, std::string>;  // content of files, by their path

AssetRef<TextAsset> Text(std::string text) {
  auto asset = std::make_shared<TextAsset>();
  asset->text = std::move(text);
  return asset;
}

// A device with the game, its saved data, its downloads, and other files that must not change.
struct Launcher : testing::Test {
  const std::string data = Folders::Data();  // a temporary folder, which is deleted after the test
  const std::string bundles = "files/AssetBundles/Android/", version = "files/builtGame/7/gameVersion.json";
  std::vector<std::string> errors;

  Launcher() {
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level >= LogLevel::Error) errors.push_back(text);
    });
    Folders::SetContent(data + "-content");
  }
  ~Launcher() override {
    SetLogHook({});
    fs::remove_all(data + "-content");
  }
  void Put(const Files_& files) {
    for (const auto& [path, content] : files) {
      Files::MakeFolderOf(data + "/" + path);
      Files::Write(data + "/" + path, content);
    }
  }
  Files_ Read(const std::string& below = "") const {
    Files_ files;
    for (const auto& entry : fs::recursive_directory_iterator(data + "/" + below))
      if (entry.is_regular_file()) files[entry.path().string().substr(data.size() + 1)] = Files::Read(entry.path());
    return files;
  }
  // Makes downloads for an older version of the game. Also makes files that an update must not delete.
  void PutDownloads(const std::string& cachedVersion) {
    fs::remove_all(data + "/files");
    Put({{bundles + "lobby", "x"},
         {bundles + "theme/10001", "x"},
         {bundles + "club", "x"},
         {bundles + "plain", "x"},
         {bundles + "unlisted", "x"},
         {bundles + "serverCacheFiles.txt", "old"},
         {bundles + "files.txt",
          "lobby|m|1|0|crc\ntheme/10001|m|1|10001|crc\r\nclub|m|1|10002|crc\r\nplain|m|1\n"
          "short|m\n\n../../saved|m|1|0|crc\n/etc/hostname|m|1|0"},
         {"files/saved", "mine"},
         {version, cachedVersion}});
  }
  static std::string Names(const Files_& files) {
    std::string names;
    for (const auto& [path, content] : files) names += path.substr(path.rfind('/') + 1) + " ";
    return names;
  }
};

TEST_F(Launcher, AnUpdateClearsTheRightFiles) {
  GameLauncher::bundleName = "AssetBundles";
  GameLauncher::targetName = true;
  const std::string all = "club files.txt lobby plain serverCacheFiles.txt 10001 unlisted ";
  const std::string rest = "club files.txt unlisted ", nothing = "files.txt unlisted ";
  const std::string typed = "club|m|1|10002";
  const struct {
    std::string cached;
    bool isTypeDelete;
    int removeTag;
    std::string left, list, versionAfter;
  } cases[] = {
      {"11", false, 0, rest, typed, "12"},     {"11", false, 11, rest, typed, "12"},
      {"11", false, 20, nothing, "", "12"},    {"11", true, 20, rest, typed, "12"},
      {" +11 ", false, 20, nothing, "", "12"}, {"damaged", false, 0, rest, typed, "12"},
      {"", false, 1, nothing, "", "12"},       {"12", false, 20, all, "*", "12"},
      {"13", false, 20, all, "*", "13"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.cached + " " + std::to_string(c.removeTag));
    PutDownloads(c.cached);
    Preferences::SetText("gamesdk_gxGameInfoLastVersion", "11");
    Preferences::SetText("gamesdk_gxGameInfoUrl", "http://");
    GameLauncher::isTypeDelete = c.isTypeDelete;
    GameLauncher::removeTagGameVersion = c.removeTag;
    CheckVersion("7", "12");
    const Files_ after = Read("files");
    EXPECT_EQ(Names(Read(bundles)), c.left);
    if (c.list != "*") {
      EXPECT_EQ(after.at(bundles + "files.txt"), c.list);
    }
    EXPECT_EQ(after.at(version), c.versionAfter);
    EXPECT_EQ(after.at("files/saved"), "mine");
    EXPECT_EQ(Preferences::GetText("gamesdk_gxGameInfoUrl"), c.left == all ? "http://" : "");
  }
}

TEST_F(Launcher, AFirstStartOnlyNotesTheVersion) {
  CheckVersion("7", "12");
  EXPECT_EQ(Read("files"), (Files_{{version, "12"}}));
  CheckVersion("7", "13");  // an update for a player who has no downloads
  EXPECT_EQ(Read("files").at(version), "13");
  EXPECT_THROW(CheckVersion("seven", "12"), std::invalid_argument);
  EXPECT_THROW(CheckVersion("7", "1.2"), std::invalid_argument);
}

// --- The whole start of the game, frame by frame ---

constexpr const char* kGame = R"({"gameId": 7, "gameVersion": 12})";

// Starts the game. When it has started, calls `look`, which checks the result.
void Start(const std::string& product, const std::function<void()>& look = {}, const std::string& gameFile = {}) {
  Engine engine;
  Node* canvas = Node::Create("canvas");
  canvas->SetActive(false);
  auto* launcher = canvas->Add<GameLauncher>();
  launcher->proCfg = Text(product);
  if (gameFile.empty())
    launcher->gameCfg = Text(kGame);
  else
    launcher->gameCfgName = gameFile;
  launcher->nCanvas = canvas;
  canvas->SetActive(true);
  for (int i = 0; i < 12; ++i) {
    Web::Settle();
    engine.RunFrame(0.016);
  }
  if (look) look();
}

TEST_F(Launcher, WheneverItIsKilledTheNextStartClearsTheRest) {
  for (const char* product : {R"({"bundleName": "AssetBundles", "targetName": true})",
                              R"({"bundleName": "AssetBundles", "targetName": true, "removeTagGameVersion": 20})"}) {
    const auto prepare = [&] {
      PutDownloads("11");
      Put({{"preferences", "[\"gamesdk_gxGameInfoUrl\",\"http://\"]\n[\"coins\",5]\n"}});
    };
    const int kills = KillEverywhere(
        prepare, [&] { Start(product); }, [&] { return Read(); }, [&] { EXPECT_EQ(Read().at("files/saved"), "mine"); });
    if (kills == 0) GTEST_SKIP() << "this system lets no process be traced";
    // The start is killed once for each file that it changes. Deleting the old downloads changes more than ten files.
    EXPECT_GT(kills, 10);
    EXPECT_EQ(Read().at(version), "12");
    EXPECT_FALSE(Read().contains(bundles + "lobby"));
  }
}

TEST_F(Launcher, StartsScreensOfTheFirstBundles) {
  const std::string content = Folders::Content();
  const auto bundle = [](const std::string& name) {
    const BundleItem item{name, AssetKind::Template, "{}"};
    return PackBundle(name, {&item, 1});
  };
  const std::string shipped = Folders::Shipped() + "/AssetBundles/Android/";
  Files::MakeFolder(shipped);
  for (const char* name : {"start", "lobby"}) Files::Write(shipped + name, bundle("shipped"));
  Put({{bundles + "lobby", bundle("downloaded")}});
  SetAssetReader(AssetKind::Template, [](const AssetWanted& wanted, std::string) {
    return std::const_pointer_cast<Template>(MakeTemplate(wanted.name, [](Node&) {}));
  });
  Start(R"({"bundleName": "AssetBundles", "targetName": true, "BeforeHotGameList": ["start", "gone", "lobby"],
            "GameHotabs": [{"abName": "lobby", "prefabName": "downloaded"}, {"abName": "gone", "prefabName": "x"},
                           {"abName": "start", "prefabName": "shipped"}]})",
        [] {
          std::vector<std::string> screens;
          for (const Node* screen : Node::FindActive("canvas")->Children()) screens.push_back(screen->name);
          EXPECT_EQ(screens, (std::vector<std::string>{"downloaded", "shipped"}));
        });
  EXPECT_TRUE(StartProgress::Now().failed);
  EXPECT_THAT(errors, testing::Contains("Read " + Folders::Shipped() + "/AssetBundles/Android/gone failed"));
  // A newer file has been downloaded, but the running program must go on using the old one.
  Put({{bundles + "start", "newer"}});
  EXPECT_EQ(GameLauncher::GetAssetBundlePath("start"), shipped + "start");
}

TEST_F(Launcher, ReadsItsGameFromAFile) {
  Start("{}", {}, "folder/missing.json");  // this file doesn't exist, so the launcher doesn't know the game's version
  EXPECT_EQ(errors, std::vector<std::string>{"gameCfgName 读取失败"});
  EXPECT_TRUE(Read("files").empty());
  Files::MakeFolder(Folders::Shipped());
  Files::Write(Folders::Shipped() + "/game.json", kGame);
  Start("{}", {}, "folder/game.json");
  EXPECT_EQ(Read("files"), (Files_{{version, "12"}}));
  EXPECT_EQ(GameLauncher::GameVersion, "12");
}

TEST_F(Launcher, UnusableTextsStopTheStart) {
  Start(R"({"BeforeHotGameList": )");
  EXPECT_TRUE(StartProgress::Now().failed);
  EXPECT_FALSE(errors.empty());
}

}  // namespace
