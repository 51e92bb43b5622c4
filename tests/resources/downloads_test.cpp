#include <thread>

#include "base/files/zip_archive.h"
#include "device.h"

namespace {

using testing::ElementsAre;

TEST_F(Downloads, OnlyMissingAndStaleFilesAreLoaded) {
  const FileItem stale = site.Add("10001", "machine/reels", "old"), same = site.Add("10001", "machine/sounds", "same");
  Put(persistent + stale.Name, "old");
  Put(persistent + "files.txt", site.List());
  Put(shipped + "files.txt", ListText({{"intro", site.Add("10001", "intro", "shipped")}}));
  site.Add("10001", stale.Name, "new");
  Put(persistent + same.Name, "same");
  Check();
  EXPECT_TRUE(assets.ModuleCheckXz(kGame, "10001"));
  EXPECT_EQ(assets.ReplaceCheckCallBack(kGame, "10001"), 1);

  EXPECT_THAT(Module("10001"), ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(server.Calls().size(), 1u);
  EXPECT_EQ(server.Calls()[0].path, "/7/100/Android_Assetbundles/machine/reels");
  EXPECT_EQ(Files::Read(persistent + stale.Name), "new");
  ExpectWhole();
  EXPECT_FALSE(assets.ModuleCheckXz(kGame, "10001"));
  EXPECT_EQ(assets.ReplaceCheckCallBack(kGame, "10001"), 2);
  EXPECT_THAT(Module("10001"), ElementsAre("fail -3"));

  assets.RemoveModuleRes(kGame, "10001");
  EXPECT_FALSE(FileUtil::FileIsExit(persistent + stale.Name));
  EXPECT_EQ(Files::Read(persistent + "files.txt"), "");
  Check();
  EXPECT_TRUE(assets.ModuleCheckXz(kGame, "10001"));
}

TEST_F(Downloads, AModuleOfManyFilesComesOverALinkThatBreaksWithoutAByteTwice) {
  constexpr int kFiles = 500, kBreaks = 10;
  std::int64_t size = 0;
  for (int i = 0; i < kFiles; ++i)
    size +=
        site.Add("10001", "machine/" + std::to_string(i), std::string(std::size_t(5000 + 7 * i), char('a' + i % 26)))
            .Size;
  Check();
  int calls = 0, breaks = 0;
  bool isDown = false;
  disturb = [&](const WebCall&, WebAnswer& answer) {
    answer.delay = 0.003;  // in seconds; slows the server down, so that several downloads run at the same time
    if (++calls % 40 == 0 && breaks < kBreaks) ++breaks, isDown = true;
    if (calls % 40 == 4) isDown = false;
    if (isDown) answer.cutAfter = 1000 + calls;
  };
  Story story;
  assets.StartModuleXz(kGame, "10001", Into(story));
  std::string last = "0";
  // Each frame waits a little in real time, so that downloads overlap.
  for (int i = 0; i < 20000 && !story.ended; ++i) {
    engine.RunFrame(0.5);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    if (!story.progress.empty()) last = story.progress;
  }
  EXPECT_THAT(story.calls, ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(breaks, kBreaks);
  EXPECT_EQ(sent, size);
  EXPECT_THAT(last, testing::HasSubstr("/3.22 "));
  ExpectWhole();
  EXPECT_FALSE(assets.ModuleCheckXz(kGame, "10001"));
}

TEST_F(Downloads, AnArchiveBringsAWholeModule) {
  const FileItem reels = site.Add("10001", "machine/reels", "reels"), icon = site.Add("10001", "icon", "icon");
  site.Pack("10001");
  Check();
  // An earlier attempt has left a part of a file that is also in the archive. This part must not disturb the unpacking.
  Put(ABPlatform::Instance().GetPersistentTmpFile_CurPlatformToVersion("icon"), "half");
  EXPECT_THAT(Module("10001"), ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(server.Calls().size(), 1u);
  EXPECT_EQ(Files::Read(persistent + "icon"), "icon");
  ExpectWhole();
  EXPECT_TRUE(assets.NameCheckExit(kGame, "10001.zip"));
  EXPECT_FALSE(assets.ModuleCheckXz(kGame, "10001"));
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Folders::Persistent() + "/__tmp_cache"))
    EXPECT_TRUE(entry.is_directory()) << entry.path();
}

TEST_F(Downloads, AnArchiveThatLacksAMemberOrHoldsAnotherBringsNothing) {
  // Without this folder, the list of downloads could never be written, and the test would prove nothing.
  std::filesystem::create_directories(persistent);
  site.Add("10001", "a", "a");
  const std::string packed = site.Pack("10001").Name;
  const FileItem archive = *site.Items().Find(packed);
  const auto replace = [&](const std::string& content) {
    site.Add("10001_zip", packed, content);
    Check();
    return Module("10001");
  };
  const auto bytes = [](std::initializer_list<const char*> members, const char* content = "a") {
    const std::string path = Folders::Data() + "/made.zip";
    ZipWriter zip(path, 1);
    for (const char* name : members) zip.AddBytes(name, content);
    zip.Close();
    return Files::Read(path);
  };
  const Lines failed{"start 1", "unzip -1", "fail -4"};
  EXPECT_EQ(replace(bytes({})), failed);
  EXPECT_EQ(replace(bytes({"b"})), failed);
  EXPECT_EQ(replace(bytes({"a", "../../escaped"})), failed);
  EXPECT_EQ(replace(bytes({"a"}, "not what was listed")), failed);
  EXPECT_EQ(replace("no archive"), failed);
  EXPECT_FALSE(FileUtil::FileIsExit(persistent + "a"));
  EXPECT_TRUE(gx.mPersistentVersion.Empty());
  // After the damaged archives, a correct one must still work.
  EXPECT_THAT(replace(bytes({"a"})), ElementsAre("start 1", "finish 1"));
}

TEST_F(Downloads, DamagedFilesFailTheirRequestAndNoLaterOne) {
  site.Add("10001", "good", "good");
  site.Add("10001", "bad", "bad");
  Check();
  disturb = [](const WebCall& call, WebAnswer& answer) {
    if (call.path.ends_with("bad")) answer.body = "BAD";
  };
  EXPECT_THAT(Module("10001"), ElementsAre("start 1", "fail -6"));
  EXPECT_EQ(CallsFor("bad"), 3);
  EXPECT_TRUE(gx.mPersistentVersion.Contains("good"));
  EXPECT_FALSE(gx.mPersistentVersion.Contains("bad"));
  disturb = [](const WebCall&, WebAnswer&) {};
  EXPECT_THAT(Module("10001"), ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(CallsFor("good"), 1);
  ExpectWhole();
}

TEST_F(Downloads, AFileThatSeveralNeedIsLoadedOnce) {
  site.Add("1", "common", "common");
  site.Add("2", "own", "own");
  Check();
  Story first, second, third, fourth;
  assets.StartModuleXz(kGame, "1", Into(first));
  assets.StartNameListXz(kGame, {"common", "own", "common"}, Into(second), "both");
  assets.StartNameListXz(kGame, {"common"}, Into(third), "one");
  assets.StartNameXz(kGame, "common", Into(fourth));
  EXPECT_THAT(third.calls, ElementsAre("fail -3"));
  EXPECT_THAT(fourth.calls, ElementsAre("loading -1"));
  RunUntil([&] { return first.ended && second.ended; });
  EXPECT_THAT(first.calls, ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(first.calls, second.calls);
  EXPECT_EQ(CallsFor("common"), 1);

  Story again, other;
  assets.StartNameListXz(kGame, {"own", "common"}, Into(again), "both");
  EXPECT_THAT(again.calls, ElementsAre("fail -5"));
  assets.StartNameXz(kGame, "unknown", Into(other));
  EXPECT_THAT(other.calls, ElementsAre("fail -2"));
}

// With the setting RgType 2, a second request for the same file waits for the first one. Both must end.
TEST_F(Downloads, RequestsMayWaitForOthers) {
  BaseConfigManager::Instance().RgType = 2;
  site.Add("1", "common", "common");
  Check();
  Story first, second, third;
  assets.StartNameListXz(kGame, {"common"}, Into(first), "first");
  assets.StartNameListXz(kGame, {"common"}, Into(second), "second");
  RunUntil([&] { return first.ended && second.ended; });
  assets.StartNameXz(kGame, "common", Into(third));
  for (const Story* story : {&first, &second, &third}) EXPECT_THAT(story->calls, ElementsAre("start 1", "finish 1"));
  EXPECT_EQ(server.Calls().size(), 1u);
}

TEST_F(Downloads, OnlyTheNewestCallerOfAModuleHearsTheRest) {
  site.Add("1", "file", "file");
  Check();
  Story first, second;
  assets.StartModuleXz(kGame, "1", Into(first));
  assets.StartModuleXz(kGame, "1", Into(second));
  RunUntil([&] { return second.ended; });
  EXPECT_THAT(first.calls, ElementsAre("start 1"));
  EXPECT_THAT(second.calls, ElementsAre("finish 1"));
}

}  // namespace
