#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "common.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/web_server.h"

namespace {

struct WebTest : testing::Test {
  Engine engine;
  std::string big = std::string(3'000'000, 'x') + "end";
  WebServer server{[this](const WebCall& call) -> WebAnswer {
    if (call.path == "/big") return {.body = big};
    if (call.path == "/cut") return {.body = big, .cutAfter = 1'500'000};
    if (call.path == "/slow") return {.body = "late", .delay = 5};
    if (call.path == "/later") return {.body = "later", .delay = 0.1};
    if (call.path == "/turn") return {.status = 302, .headers = {{"Location", "/" + call.query}}};
    if (call.path == "/round") return {.status = 302, .headers = {{"Location", "/round"}}};
    if (call.path == "/leak") return {.status = 302, .headers = {{"Location", "file:///etc/passwd"}}};
    if (call.path == "/echo") return {.body = call.method + " " + call.Header("X-Test") + " " + call.Field("name")};
    return {.status = 404, .body = "no page"};
  }};
  std::string At(const std::string& path) { return server.Address() + path; }
  // Runs frames until the request is done.
  void Run(const WebRequestRef& request) {
    for (int i = 0; i < 3000 && !request->Done(); ++i) {
      engine.RunFrame(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(request->Done());
  }
};

TEST_F(WebTest, RepliesAndFailuresDiffer) {
  struct Case {
    std::string address;
    WebOptions options;
    int status;
    bool networkError, httpError;
    std::string body;
  };
  const std::string nobody = "http://127.0.0.1:" + std::to_string(WebServer([](auto&) { return WebAnswer{}; }).Port());
  const Case cases[] = {
      {At("/echo?name=a%20b"), {.headers = {{"X-Test", "yes"}}}, 200, false, false, "GET yes a b"},
      {At("/echo"), {.method = "POST", .body = "name=c"}, 200, false, false, "POST  c"},
      {At("/missing"), {}, 404, false, true, "no page"},
      {At("/turn?echo"), {.redirects = 1}, 200, false, false, "GET  "},
      {At("/round"), {.redirects = 1}, 302, true, false, ""},
      {At("/leak"), {}, 302, true, false, ""},
      {At("/slow"), {.timeOut = 0.2}, 0, true, false, ""},
      {nobody + "/", {}, 0, true, false, ""},
      {"ftp://127.0.0.1/", {}, 0, true, false, ""},
      {"", {}, 0, true, false, ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.address);
    auto request = Web::Send(c.address, c.options);
    bool told = false;
    request->OnDone([&] { told = request->Done(); });
    Run(request);
    EXPECT_TRUE(told);
    EXPECT_EQ(request->Status(), c.status);
    EXPECT_EQ(request->NetworkError(), c.networkError) << request->Error();
    EXPECT_EQ(request->HttpError(), c.httpError);
    EXPECT_EQ(request->Error().empty(), !request->Failed());
    EXPECT_EQ(request->Body(), c.body);
  }
  EXPECT_EQ(Web::Running(), 0);
}

TEST_F(WebTest, ASinkGetsEveryByteInBlocksAndMayRefuse) {
  std::string got;
  std::size_t largest = 0;
  const auto main = std::this_thread::get_id();
  auto whole = Web::Send(At("/big"), {.sink = [&](std::string_view block) {
                           EXPECT_EQ(std::this_thread::get_id(), main);
                           largest = std::max(largest, block.size());
                           got += block;
                           return true;
                         }});
  Run(whole);
  EXPECT_TRUE(got == big);
  EXPECT_LE(largest, 1u << 20);
  EXPECT_EQ(whole->Received(), std::int64_t(big.size()));

  std::int64_t taken = 0;
  auto refused = Web::Send(At("/big"), {.sink = [&](std::string_view block) {
                             taken += std::int64_t(block.size());
                             return false;
                           }});
  Run(refused);
  EXPECT_TRUE(refused->NetworkError());
  EXPECT_LE(taken, 1 << 20);
}

TEST_F(WebTest, ABodyThatBreaksOffIsANetworkErrorAndStaysInTheFile) {
  const std::string file = Folders::Data() + "/a file";
  auto cut = Web::Send(At("/cut"), {.file = file});
  Run(cut);
  EXPECT_TRUE(cut->NetworkError());
  EXPECT_EQ(std::filesystem::file_size(file), 1'500'000u);
  auto nowhere = Web::Send(At("/big"), {.file = Folders::Data() + "/no/folder"});
  Run(nowhere);
  EXPECT_TRUE(nowhere->NetworkError());
}

// Replies that are kept in memory have a size limit. It doesn't apply to downloads that are written to a file.
TEST_F(WebTest, AFileMayBeLargerThanAnyAnswer) {
  big = std::string((std::size_t(64) << 20) + 1, 'x');
  constexpr double kMaxWait = 60;  // seconds
  const std::string file = Folders::Data() + "/module";
  const auto download = Web::Send(At("/big"), {.file = file}), answer = Web::Get(At("/big"));
  download->Wait(kMaxWait), answer->Wait(kMaxWait);
  EXPECT_FALSE(download->Failed()) << download->Error();
  EXPECT_EQ(std::filesystem::file_size(file), big.size());
  EXPECT_TRUE(answer->Failed());
}

TEST_F(WebTest, ReadsFilesHoweverTheGameWritesTheirAddress) {
  const std::string file = Folders::Data() + "/a b#c?d%20é.txt";
  ASSERT_TRUE(ReplaceFile(file, "text"));
  for (const std::string& address : {file, "file://" + file, "File://" + file, "file:///" + file,
                                     "file://" + Folders::Data() + "/a%20b%23c%3Fd%2520%C3%A9.txt"}) {
    auto request = Web::Get(address);
    EXPECT_TRUE(request->Wait(5)) << address;
    EXPECT_EQ(request->Body(), "text") << address << request->Error();
  }
  auto missing = Web::Get(file + "x");
  EXPECT_TRUE(missing->Wait(5));
  EXPECT_TRUE(missing->NetworkError());
}

TEST_F(WebTest, WaitBlocksWithoutFramesAndRunsNoOtherCallbacks) {
  bool posted = false, other = false;
  auto neighbour = Web::Get(At("/echo"));
  neighbour->OnDone([&] { other = true; });
  Engine::Post([&] { posted = true; });
  auto request = Web::Get(At("/later"));
  EXPECT_FALSE(request->Wait(0.01));
  EXPECT_TRUE(request->Wait(5));
  EXPECT_EQ(request->Body(), "later");
  EXPECT_FALSE(posted || other);
  Run(neighbour);
  EXPECT_TRUE(posted && other);
}

TEST_F(WebTest, SettledRequestsAnswerInTheOrderInWhichTheyWereSent) {
  std::string story;
  WebRequestRef next;
  for (const char* path : {"/later", "/big", "/echo"})
    Web::Get(At(path))->OnDone([&, path] {
      story += path;
      if (!next) next = Web::Get(At("/echo"));
    });
  Web::Settle();
  EXPECT_EQ(story, "/later/big/echo");
  EXPECT_FALSE(next->Done());  // the reply has arrived, but the game gets it only in the next frame
}

TEST_F(WebTest, AnAbortedRequestAndATaskThatWaitedForItEnd) {
  std::string story;
  auto request = Web::Get(At("/slow"));
  [](WebRequestRef request, std::string& story) -> Task<> {
    co_await *request;
    story = request->Error();
  }(request, story)
                                                       .Detach();
  engine.RunFrame(0.01);
  request->Abort();
  Run(request);
  EXPECT_EQ(story, "The request was aborted");
}

TEST_F(WebTest, TheServerGivesRangesOfFilesAndNothingOutsideItsFolder) {
  std::filesystem::create_directory(Folders::Data() + "/site");
  ASSERT_TRUE(ReplaceFile(Folders::Data() + "/site/list.txt", "0123456789"));
  ASSERT_TRUE(ReplaceFile(Folders::Data() + "/secret", "secret"));
  WebServer files([](const WebCall& call) { return ServeFile(Folders::Data() + "/site", call); });
  struct Case {
    const char *method, *path, *range;
    int status;
    const char *body, *length;
  };
  const Case cases[] = {
      {"GET", "/list.txt", "", 200, "0123456789", "10"},
      {"HEAD", "/list.txt", "", 200, "", "10"},
      {"GET", "/list.txt", "bytes=4-", 206, "456789", "6"},
      // The downloader asks for one byte more than the file has.
      {"GET", "/list.txt", "bytes=4-10", 206, "456789", "6"},
      {"GET", "/list.txt", "bytes=10-", 416, "", "0"},
      {"GET", "/%2e%2e/secret", "", 404, "", "0"},
      {"GET", "/x/../../secret", "", 404, "", "0"},
      {"GET", "/", "", 404, "", "0"},
  };
  for (const Case& c : cases) {
    WebOptions options{.method = c.method};
    if (*c.range) options.headers = {{"Range", c.range}};
    auto request = Web::Send(files.Address() + c.path, options);
    EXPECT_TRUE(request->Wait(5));
    EXPECT_EQ(request->Status(), c.status) << c.path << c.range;
    EXPECT_EQ(request->Body(), c.body);
    EXPECT_EQ(request->Header("content-length"), c.length);
  }
}

}  // namespace
