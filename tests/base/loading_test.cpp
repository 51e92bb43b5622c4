#include "../engine/world.h"

#include <filesystem>
#include <thread>

#include "base/resource_services.h"
#include "base/resources_manager.h"
#include "base/web_assists.h"
#include "engine/folders.h"
#include "engine/web_server.h"

namespace {

// A bundle loader that records requests and loads nothing. The test decides when a request gets its reply.
struct Bundles : ResourceServices {
  std::vector<std::string> asked;
  std::map<std::string, Completed> waiting;
  void AddDefaultHotMgr() override {}
  Task<> ChechUpdate(std::int32_t) override { co_return; }
  void CheckExtractResource(std::function<void()>) override {}
  void LoadAsset(const std::string& bundle, const std::string& asset, Completed done) override {
    asked.push_back(bundle + ":" + asset);
    waiting[asset] = std::move(done);
  }
  void LoadAllAssets(const std::string&, Completed) override {}
  void LoadScene(const std::string&, const std::string&, Completed) override {}
  void UnloadAllLoadedAssetbundles() override {}
  void Answer(const std::string& asset) {
    auto made = std::make_shared<TextAsset>();
    made->name = asset;
    waiting.at(asset)({.Asset = made});
  }
};

struct Loading : World {};

TEST_F(Loading, AssetsComeTogetherInTheOrderOfTheirNames) {
  auto services = std::make_unique<Bundles>();
  Bundles& bundles = *services;
  UseResourceServices(std::move(services));
  ResourcesManager& manager = ResourcesManager::Instance();
  const auto tell = [](const ResourcesManager::Assets& assets) {
    for (const auto& asset : assets) Tell(asset->name);
  };
  manager.LoadAsset("Common_Sprites", std::vector<std::string>{"a", "b", "c"}, tell);
  manager.LoadAsset("x", std::vector<std::string>{}, tell);
  EXPECT_EQ(bundles.asked,
            (std::vector<std::string>{"common_sprites.ab:a", "common_sprites.ab:b", "common_sprites.ab:c"}));
  bundles.Answer("c");
  bundles.Answer("a");
  EXPECT_TRUE(TakeLog().empty());
  bundles.Answer("b");
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"a", "b", "c"}));
  EXPECT_EQ(ResourcesManager::GetRABName("Lobby.AB"), "lobby.ab");
}

struct AwaitedDownloads : World {
  WebServer server{[](const WebCall& call) -> WebAnswer {
    if (call.path == "/file") return {.body = std::string(100'000, 'x')};
    return {.status = 404, .body = "no page"};
  }};
  AwaitedDownloads() { CoroutineManager::Instance().Initialize(); }
  template <class Request>
  std::shared_ptr<Request> Result(AsyncOperation<Request> operation) {
    for (int i = 0; i < 3000 && !operation.Done(); ++i) {
      engine.RunFrame(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return operation.Result();
  }
};

TEST_F(AwaitedDownloads, DistinguishAReplyFromABrokenConnection) {
  std::uint64_t most = 0;
  const auto file = Result(WebRequestAssist::DownloadFile(
      server.Address() + "/file", [&](float, std::uint64_t received) { most = std::max(most, received); }));
  EXPECT_TRUE(file->IsDone);
  EXPECT_EQ(file->Bytes.size(), 100'000u);
  EXPECT_LE(most, 100'000u);

  const auto missing = Result(WebRequestAssist::DownloadFile(server.Address() + "/missing"));
  EXPECT_TRUE(missing->IsDone);
  EXPECT_EQ(missing->Text(), "no page");

  const std::string nobody = "http://127.0.0.1:" + std::to_string(WebServer([](auto&) { return WebAnswer{}; }).Port());
  const auto broken = Result(WebRequestAssist::DownloadFile(nobody, [](float, std::uint64_t) { throw 1; }));
  EXPECT_FALSE(broken->IsDone);
  EXPECT_EQ(broken->Bytes, "");
  EXPECT_TRUE(failures.empty());
  EXPECT_EQ(Result(WWWAssist::LoadNewFile(nobody))->Bytes, "");
  EXPECT_EQ(failures.size(), 1u);
}

TEST_F(AwaitedDownloads, ReadFilesOfThisDevice) {
  const std::string path = Folders::Persistent() + "/note.txt";
  ASSERT_TRUE(ReplaceFile(path, "kept"));
  EXPECT_EQ(Result(WWWAssist::LoadFile("file://" + path))->Text(), "kept");
  EXPECT_EQ(WWWAssist::LoadReadFile(path), "kept");
  EXPECT_EQ(WWWAssist::LoadReadFile(path + "x"), std::nullopt);
}

}  // namespace
