#pragma once
// Base class for tests of downloads. Simulates a device with its files, and the server from which the device downloads.

#include <atomic>
#include <filesystem>

#include "../engine/world.h"
#include "base/coroutines.h"
#include "base/files/file_io.h"
#include "engine/folders.h"
#include "engine/web.h"
#include "gateway/download_site.h"
#include "resources/ab_platform.h"
#include "resources/ab_util.h"
#include "resources/base_file_util.h"
#include "resources/lua_r_manager.h"
#include "startup/base_config_manager.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_launcher.h"

struct OnDevice : World {
  static constexpr std::int32_t kGame = 7;
  DownloadSite site{Folders::Data() + "/site"};
  const std::string persistent = Folders::Persistent() + "/bundles/";
  const std::string shipped = Folders::Data() + "/content/shipped/bundles/";
  AssetManager& assets = AssetManager::Instance();
  LuaABGx& gx = LuaABGx::Instance();

  OnDevice() {
    Folders::SetContent(Folders::Data() + "/content");
    GameLauncher::bundleName = "bundles";
    BaseVexoGamePlat::GetInstance().GameId = kGame;
    BaseVexoGamePlat::GetInstance().GameVersion = "100";
    CoroutineManager::Instance().Initialize();
    assets.AddDefaultHotMgr(LuaRManager::Instance());
  }

  static void Put(const std::string& path, std::string_view content) {
    Files::MakeFolderOf(path);
    Files::Write(path, content);
  }
  // Reads all lists of files, as at the start of the game. The server's list contains all files of `site`.
  void Check() {
    Put(shipped + "localServerCacheFiles.txt", site.List());
    ReadLists();
  }
  void ReadLists() {
    bool done = false;
    [](AssetManager& assets, bool& done) -> Task<> {
      co_await assets.ChechUpdate(kGame);
      done = true;
    }(assets, done)
                                                .Detach();
    RunUntil([&] { return done; });
  }

  // Runs frames until `holds` returns true, without waiting for real time to pass.
  template <class Holds>
  void RunUntil(Holds holds, double frame = 0.1) {
    for (int i = 0; i < 5000 && !holds(); ++i) {
      Web::Settle();
      engine.RunFrame(frame);
    }
    EXPECT_TRUE(holds());
  }

  // Records how a download's callback is called: "start 1", "finish 1". Calls about the progress aren't in this list.
  struct Story {
    std::vector<std::string> calls;
    std::string progress;  // the last reported progress: "0.50/1.00 0.5"
    bool ended = false;
  };
  static CallbackXz Into(Story& story) {
    return [&story](xzStaue type, std::int32_t ret, const std::string& cur, const std::string& all,
                    const std::string& part) {
      static constexpr const char* kNames[] = {"start", "process", "unzip", "finish", "loading", "fail"};
      EXPECT_FALSE(story.ended);
      story.ended = type >= xzStaue::finish;
      if (type == xzStaue::process)
        story.progress = cur + "/" + all + " " + part;
      else if (type != xzStaue::unzipprocess || ret != 1)
        story.calls.push_back(std::string(kNames[int(type)]) + " " + std::to_string(ret));
    };
  }
  std::vector<std::string> Module(const std::string& type) {
    Story story;
    assets.StartModuleXz(kGame, type, Into(story));
    RunUntil([&] { return story.ended; });
    return story.calls;
  }

  // Checks all files in the list of downloads: they must be on the device, with the right content.
  void ExpectWhole() const {
    const auto list = ReadFile(persistent + "files.txt");
    if (!list) return;
    for (const auto& [name, item] : ParseXZFilesToData(*list))
      if (!item.Type.ends_with("_zip")) {
        EXPECT_EQ(BaseFileUtil::FileCRC32SafelyMd5(persistent + name), item.MD5) << name;
      }
  }
};

struct Downloads : OnDevice {
  // Called for each request to the server. Tests use it to change or damage the reply. Runs on the server's thread.
  std::function<void(const WebCall&, WebAnswer&)> disturb = [](const WebCall&, WebAnswer&) {};
  std::atomic<std::int64_t> sent = 0;  // number of bytes sent by the server
  WebServer server{[this](const WebCall& call) {
    WebAnswer answer = site.Answer(call);
    disturb(call, answer);
    const auto size = std::int64_t(answer.body.size());
    sent += answer.cutAfter < 0 ? size : std::min(size, answer.cutAfter);
    return answer;
  }};

  Downloads() {
    BaseConfigManager::Instance().XzPath = server.Address();
    BaseConfigManager::Instance().CheckType = 2;
  }
  int CallsFor(const std::string& name) const {
    return int(std::ranges::count_if(server.Calls(), [&](const WebCall& call) { return call.path.ends_with(name); }));
  }
};

using Lines = std::vector<std::string>;
