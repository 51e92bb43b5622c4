#include "base/main_thread.h"
#include "device.h"
#include "engine/native_layer.h"
#include "engine/preferences.h"
#include "resources/ab_fsm.h"
#include "resources/ab_platform.h"

namespace {

using Lists = OnDevice;

TEST_F(Lists, LinesAreReadAndWritten) {
  const struct {
    std::string line, written;
  } cases[] = {
      {"a|m|1024", "a|m|1024|0|"},
      {"a|m| 5 |10001|crc|more\r", "a|m|5|10001|crc"},
      {"a|m|5\r", "a|m|5|0|"},
      {"a|m|5|t\r", "a|m|5|t|"},
      {"x|m|1\na|m|5|t|c\nx|m|2", "x|m|2|0|\na|m|5|t|c"},
      {"a|m", ""},
      {"", ""},
      {"a|m|five", ""},
      {"a|m|-5", ""},
      {"/a|m|5", ""},
      {"b/../../a|m|5", ""},
      {"b\\a|m|5", ""},
      {std::string("b\0a|m|5", 7), ""},
  };
  for (const auto& c : cases) EXPECT_EQ(ListText(ABExtractResource::ParseXZFilesToData(c.line)), c.written) << c.line;
  EXPECT_THAT(failures, testing::Contains("Failed to parse size from five"));
}

TEST_F(Lists, NameAndDigestSayWhatMustBeDownloaded) {
  const struct {
    const char *what, *downloaded, *shipped;
    // Expected results: whether the module has files to download, and whether this file has to be downloaded.
    bool module, name;
  } cases[] = {
      {"here nowhere", "", "", true, true},
      {"shipped", "", "a|new|1|t", false, false},
      {"shipped, but older", "", "a|old|1|t", true, true},
      {"downloaded goes before shipped", "a|new|1|t", "a|old|1|t", false, false},
      {"also when it is older", "a|old|1|t", "a|new|1|t", true, true},
      {"of another module", "", "a|new|1|other", true, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Put(persistent + "files.txt", c.downloaded);
    Put(shipped + "files.txt", c.shipped);
    Put(shipped + "localServerCacheFiles.txt", "a|new|1|t|crc\nb|m|7|u");
    ReadLists();
    EXPECT_EQ(assets.ModuleCheckXz(kGame, "t"), c.module);
    EXPECT_EQ(assets.NameCheckXz(kGame, "a"), c.name);
    EXPECT_FALSE(assets.ModuleCheckXz(kGame, "unknown"));
    EXPECT_EQ(assets.GetNameXzSize(kGame, "b"), 7);
    EXPECT_EQ(assets.GetNameXzSize(kGame, "unknown"), -1);
  }
}

TEST_F(Lists, TheKeptListOfTheServerServesUntilTheAppIsNewer) {
  BaseConfigManager::Instance().XzPath = "http://new";
  Put(persistent + "serverCacheFiles.txt", "kept|m|1");
  Put(persistent + "localServerCacheFiles.txt", "local|m|1");
  const struct {
    const char *version, *url;
    std::string app;
    const char *list, *address;
  } cases[] = {
      {"104", "http://kept/", "1.0.4", "kept", "http://kept/Android_Assetbundles/x"},
      {"1.0.5", "http://kept/", "1.0.4", "kept", "http://kept/Android_Assetbundles/x"},
      {"3", "http://kept/", "1.0.4", "local", "http://new/7/1.0.4/Android_Assetbundles/x"},
      {"104", "", "1.0.4", "local", "http://new/7/1.0.4/Android_Assetbundles/x"},
      {"", "http://kept/", "1.0.4", "local", "http://new/7/1.0.4/Android_Assetbundles/x"},
  };
  std::string states;
  ABFSM::Instance().ABFSM_Action.Add([&](auto, const std::string& name, const auto&) { states += name + " "; });
  for (const auto& c : cases) {
    Preferences::SetText("gamesdk_gxGameInfoLastVersion", c.version);
    Preferences::SetText("gamesdk_gxGameInfoUrl", c.url);
    GameLauncher::GameVersion = c.app;
    states.clear();
    Check();
    EXPECT_TRUE(assets.GetServerVersion(kGame)->Contains(c.list));
    EXPECT_EQ(ABPlatform::Instance().GetServerUrl_CurPlatform("x"), c.address);
    EXPECT_EQ(states, "checkSearchUpCfg withoutSearchUp check check load finsih ");
  }
}

TEST_F(Lists, EachGameMayHaveAManagerOfItsOwn) {
  struct Other : IAssetManager {
    bool ModuleCheckXz(std::int32_t, const std::string&) override { return true; }
  } other, late;
  assets.AddHotMgr(8, other);
  assets.AddHotMgr(8, late);
  assets.AddDefaultHotMgr(late);
  EXPECT_TRUE(assets.ModuleCheckXz(8, "t"));
  EXPECT_FALSE(assets.ModuleCheckXz(9, "t"));
  assets.RemoveHotMgr(8);
  EXPECT_FALSE(assets.ModuleCheckXz(8, "t"));
  assets.RemoveDefaultHotMgr();
  EXPECT_EQ(assets.GetNameXzSize(8, "t"), -1);
}

// --- Copying the shipped files at the first start ---

struct Extraction : OnDevice {
  const std::string source = Folders::Data() + "/content/shipped/7/";

  void Extract(void (ABExtractResource::*how)(ABExtractResource::Action)) {
    int calls = 0;
    (ABExtractResource::Instance().*how)([&] { ++calls; });
    RunUntil([&] { return calls > 0; });
    for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
    EXPECT_EQ(calls, 1);
  }
};

TEST_F(Extraction, CountsOnlyWhenAllIsThere) {
  for (int i = 0; i < 60; ++i) site.Add("0", "folder/" + std::to_string(i), std::to_string(i));
  for (const auto& [name, item] : site.Items()) Put(source + name, Files::NameOf(name));
  Put(source + "files.txt", site.List());
  std::filesystem::remove(source + "folder/30");
  Put(persistent + "half", "x");
  Extract(&ABExtractResource::CheckExtractResource);
  EXPECT_FALSE(FileUtil::FileIsExit(persistent + "files.txt"));
  EXPECT_FALSE(FileUtil::FileIsExit(persistent + "half"));

  Put(source + "folder/30", "30");
  Extract(&ABExtractResource::CheckExtractResource);
  ExpectWhole();
  EXPECT_EQ(Files::Read(persistent + "files.txt"), site.List());

  std::filesystem::remove_all(source);
  Extract(&ABExtractResource::CheckExtractResource);  // all files were copied before, so this must do nothing
  EXPECT_EQ(Files::Read(persistent + "files.txt"), site.List());
}

TEST_F(Extraction, CopiesChangedFilesAndKeepsDownloads) {
  site.Add("1", "download", "download");
  site.Add("0", "same", "same");
  site.Add("0", "changed", "old");
  for (const char* name : {"download", "same", "changed"}) Put(persistent + name, name);
  Put(persistent + "changed", "old");
  Put(persistent + "files.txt", site.List());
  const FileItem same = *site.Items().Find("same"), changed = site.Add("0", "changed", "new");
  Put(source + "files.txt", ListText({{"same", same}, {"changed", changed}}));
  Put(source + "changed", "new");
  Extract(&ABExtractResource::CheckPresentResource);
  EXPECT_EQ(Files::Read(persistent + "changed"), "new");
  EXPECT_EQ(Files::Read(persistent + "files.txt"), site.List());
  ExpectWhole();
}

}  // namespace
