#include "resources/file_downloader.h"

#include "base/main_thread.h"
#include "device.h"
#include "engine/native_layer.h"

namespace {

struct Downloader : OnDevice {
  const std::string content = std::string(1000, 'a') + std::string(1000, 'b');
  std::function<WebAnswer(const WebCall&, int call)> answer;
  int calls = 0;
  WebServer server{[this](const WebCall& call) { return answer(call, ++calls); }};
  const std::string path = Folders::Data() + "/downloads/deep/file";

  DownloadInfo Info() const {
    return {.name = "file",
            .url = server.Address() + "/file",
            .path = path,
            .totalSize = std::int64_t(content.size()),
            .fileCRC = BaseFileUtil::BytesCRC32(content),
            .done_action = [](DownloadInfo& info) { Tell("done " + std::to_string(info.result)); }};
  }
  void Run(DownloadAsyncOperation& operation) {
    RunUntil([&] {
      Common::OnUpdate();
      return operation.isDone();
    });
  }
  // Returns how many reports with this name the native layer has got.
  static int Reports(const std::string& what) {
    return int(std::ranges::count_if(NativeLayer::Calls(), [&](const NativeCall& call) {
      return call.text.find("|" + what + "|file|") != std::string::npos;
    }));
  }
};

TEST_F(Downloader, ContinuesPartialFilesUntilTheyAreWhole) {
  BaseConfigManager::Instance().CheckType = 2;
  const std::string site = Folders::Data() + "/files";
  Put(site + "/file", content);
  const auto ranges = [=](const WebCall& call, int) { return ServeFile(site, call); };
  const auto noRanges = [this](const WebCall&, int) { return WebAnswer{.body = content}; };
  const auto errorFirst = [=](const WebCall& call, int number) {
    return number == 1 ? WebAnswer{.status = 503, .body = "come again"} : ranges(call, number);
  };
  const auto otherRange = [=, this](const WebCall&, int) {
    return WebAnswer{.status = 206, .body = content.substr(50), .headers = {{"Content-Range", "bytes 50-1999/2000"}}};
  };
  const struct {
    std::string what, stored;
    decltype(answer) server;
    Lines ranges;  // parts of the file that the downloader must request
  } cases[] = {
      {"nothing is there", "", ranges, {"bytes=0-"}},
      {"a part", content.substr(0, 100), ranges, {"bytes=100-2000"}},
      {"all of it", content, ranges, {}},
      {"a server without ranges", content.substr(0, 100), noRanges, {"bytes=100-2000"}},
      {"a server with ranges of its own", content.substr(0, 100), otherRange, {"bytes=100-2000"}},
      {"an error page", content.substr(0, 100), errorFirst, {"bytes=100-2000", "bytes=100-2000"}},
      {"too much", content + "b", ranges, {"bytes=0-"}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Put(path, c.stored);
    answer = c.server;
    calls = 0;
    const std::size_t before = server.Calls().size();
    const auto operation = DownloadAsyncOperation::Start<OrvikWebRequestHandler>({Info()}, 5);
    Run(*operation);
    EXPECT_EQ(TakeLog(), Lines{"done 1"});
    EXPECT_EQ(Files::Read(path), content);
    EXPECT_EQ(operation->progress(), 1);
    Lines asked;
    for (const WebCall& call : server.Calls()) asked.push_back(call.Header("Range"));
    asked.erase(asked.begin(), asked.begin() + std::ptrdiff_t(before));
    EXPECT_EQ(asked, c.ranges);
  }
}

// The server's file is shorter than its list says. The partly downloaded file must be deleted, or no later download
// would work.
TEST_F(Downloader, StartsAgainIfTheServerLacksTheRange) {
  std::string offered = content.substr(0, 500);
  const std::string site = Folders::Data() + "/files";
  Put(site + "/file", offered);
  answer = [=](const WebCall& call, int) { return ServeFile(site, call); };
  const auto operation = DownloadAsyncOperation::Start<OrvikWebRequestHandler>({Info()}, 1);
  RunUntil([&] { return calls >= 2 || operation->isDone(); });
  Put(site + "/file", content);
  Run(*operation);
  EXPECT_EQ(Files::Read(path), content);
}

TEST_F(Downloader, GivesUpOnWrongFilesButNeverOnTheLink) {
  BaseConfigManager::Instance().CheckType = 2;
  answer = [this](const WebCall&, int) { return WebAnswer{.body = std::string(content.size(), 'x')}; };
  Run(*DownloadAsyncOperation::Start<OrvikWebRequestHandler>({Info()}, 1));
  EXPECT_EQ(calls, 3);
  EXPECT_EQ(TakeLog(), Lines{"done -1"});
  EXPECT_FALSE(FileUtil::FileIsExit(path));
  Common::OnUpdate();
  EXPECT_EQ(Reports("XzCompelledCheckError"), 1);

  calls = 0;
  SetLogHook([](LogLevel level, const std::string& text, const std::string&) {
    if (level == LogLevel::Warning) Tell(text);
  });
  answer = [this](const WebCall&, int call) {
    return call < 10 ? WebAnswer{.status = 500} : WebAnswer{.body = content};
  };
  Run(*DownloadAsyncOperation::Start<OrvikWebRequestHandler>({Info()}, 1));
  EXPECT_THAT(TakeLog(),
              testing::ElementsAre(testing::StartsWith("Download failed: " + Info().url + " | Error: "), "done 1"));
  EXPECT_EQ(Reports("XzCompelledErrorTime"), 1);
}

TEST_F(Downloader, BeginsOneTransferAtATimeUpToItsLimit) {
  answer = [this](const WebCall&, int) { return WebAnswer{.body = content, .delay = 60}; };
  std::vector<DownloadInfo> infos(7, Info());
  for (std::size_t i = 0; i < infos.size(); ++i) infos[i].path += std::to_string(i);
  const auto operation = DownloadAsyncOperation::Start<OrvikWebRequestHandler>(std::move(infos), 5);
  for (const int running : {1, 2, 3, 4, 5, 5, 5}) {
    EXPECT_FALSE(operation->isDone());
    EXPECT_EQ(Web::Running(), running);
  }
  operation->Cancel();
  EXPECT_TRUE(operation->isDone());
  RunUntil([] { return Web::Running() == 0; });
  EXPECT_TRUE(TakeLog().empty());
}

}  // namespace
