#include <filesystem>

#include "../null_parts.h"
#include "../ui/panel_fixture.h"
#include "api/downloads.h"
#include "api/memory.h"
#include "api/net_cut.h"
#include "api/plat_system.h"
#include "api/scene.h"
#include "app/monitoring/device_quality.h"
#include "app/monitoring/global_observer.h"
#include "app/monitoring/memory_monitor_example.h"
#include "app/monitoring/network_events.h"
#include "app/sdk/server_clock.h"
#include "engine/application.h"
#include "engine/device.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/preferences.h"

using namespace DevicePerformanceData;

namespace {

// --- The network ---

struct Watched : PanelFixture {
  struct Downloads : NullXZSystem {
    explicit Downloads(std::string& story) : story(story) {}
    std::string& story;
    bool fetching = false;
    std::vector<std::string> MapReports() const override { return {"quest"}; }
    bool GetIsUpd(const std::string&) const override { return fetching; }
    void ReportCustomData(const std::string&, int state, const std::string&) override {
      story += std::to_string(state) + " ";
    }
  };
  struct Sdk : ServerClock {
    std::int64_t now = 1'700'000'000;
    std::int64_t GetServerTime() const override { return now; }
  };
  Downloads& downloads = *new Downloads(story);
  Sdk& sdk = *new Sdk;

  Watched() {
    GameApp::Interface().RegisterSystem<IXZSystem>(&downloads);
    GameApp::Interface().RegisterSystem<IServerClock>(&sdk);
    Hear<NetConnectSelfEvent>([](const NetConnectSelfEvent& event) { return event.ret ? "back" : "lost"; });
    Hear<NetDisConnectSelfEvent>([](const NetDisConnectSelfEvent&) { return "cut"; });
    Device().reachability = Reachability::LocalNetwork;
    UIKit::Root().node->Add<GlobalObserver>();
    Run(0.1);
  }
  std::string After(Reachability reachability, double seconds = 5.1) {
    Device().reachability = reachability;
    Run(seconds);
    return TakeLog();
  }
};

TEST_F(Watched, TheNetworkIsCheckedRegularly) {
  EXPECT_EQ(After(Reachability::None, 1), "");
  EXPECT_EQ(After(Reachability::CarrierData), "") << "it came back before anybody looked";
  EXPECT_EQ(After(Reachability::None), "lost cut ");
  EXPECT_EQ(After(Reachability::None), "");
  EXPECT_EQ(After(Reachability::LocalNetwork), "back ");
}

TEST_F(Watched, DownloadsHearOfPausesAndLostConnections) {
  const auto awayAndBack = [] {
    Application::SetPaused(true);
    Application::SetPaused(false);
  };
  awayAndBack();
  EXPECT_EQ(TakeLog(), "") << "nothing is being fetched";
  downloads.fetching = true;
  awayAndBack();
  EXPECT_EQ(TakeLog(), "3 4 ");
  EXPECT_EQ(After(Reachability::None), "lost cut ");
  Application::SetPaused(true);
  downloads.fetching = false;
  EXPECT_EQ(After(Reachability::LocalNetwork), "back 5 3 6 ") << "also when the download has ended";
}

TEST_F(Watched, ALongAbsenceOverMidnightEndsALogin) {
  // Next midnight in the server's time zone.
  const std::int64_t midnight = GameApp::Interface().GetSystem<IPlatSystem>()->GetTomorrowTime();
  const auto isTold = [&](std::int64_t left, std::int64_t back) {
    sdk.now = left;
    Application::SetPaused(true);
    sdk.now = back;
    Application::SetPaused(false);
    return bool(LayerManager::FindPanel("UINetTip"));
  };
  EXPECT_FALSE(isTold(midnight - 100, midnight + 199));
  EXPECT_FALSE(isTold(midnight + 100, midnight + 5000));
  EXPECT_TRUE(isTold(midnight - 100, midnight + 200));
  LayerManager::CloseAllPanel({"UINetTip"});
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadScene("LoginScene");
  EXPECT_FALSE(isTold(midnight - 100, midnight + 200)) << "the player has logged out";
}

TEST_F(Watched, TheConnectingScreenComesAndGoes) {
  const Ref<INetCutSystem> cut = GameApp::Interface().GetSystem<INetCutSystem>();
  cut->HideLoading();
  cut->ShowLoading();
  cut->ShowLoading();
  EXPECT_TRUE(LayerManager::FindPanel("UINetCut"));
  cut->HideLoading();
  Run(0.02);
  EXPECT_FALSE(LayerManager::FindPanel("UINetCut"));
}

TEST_F(Watched, AFullDeviceIsReportedUntilThereIsRoom) {
  const Ref<INetCutSystem> cut = GameApp::Interface().GetSystem<INetCutSystem>();
  const auto told = [&] {
    cut->ShowLoading();
    const std::string text = LayerManager::FindPanel("UINetCut")->node->FindDeep("tip")->Get<Text>()->GetText();
    cut->HideLoading();
    Run(0.02);
    return text;
  };
  // Simulates a full disk: the game can't write its test file, because a folder has the same name.
  const std::string inTheWay = Folders::Data() + "/trial";
  std::filesystem::create_directories(inTheWay + "/full");
  EXPECT_NE(told().find("no room"), std::string::npos);
  std::filesystem::remove_all(inTheWay);
  EXPECT_EQ(told(), "Connecting ...");
}

// --- Memory ---

struct Memory : PanelFixture {
  Ref<IMemoryMonitorSystem> monitor = GameApp::Interface().GetSystem<IMemoryMonitorSystem>();
  Memory() {
    monitor->OnMemoryWarning().Register(*UIKit::Root().node, [this](float) { story += "warning "; });
    monitor->OnMemoryCritical().Register(*UIKit::Root().node, [this](float) { story += "critical "; });
  }
};

TEST_F(Memory, WarnsFromTheThresholdOnAndIsAlarmedAboveIt) {
  const std::pair<float, const char*> cases[] = {{2, ""}, {0.8f, "warning "}, {0.6f, "warning critical "}};
  monitor->SetCheckInterval(0.5f);
  monitor->StartMonitoring();
  for (const auto& [part, told] : cases) {
    monitor->SetMemoryThreshold(monitor->GetCurrentMemoryUsage() * part);
    Run(0.51);
    EXPECT_EQ(TakeLog(), told) << part;
  }
  monitor->SetMemoryThreshold(0);
  monitor->SetCheckInterval(-1);
  Run(0.51);
  EXPECT_EQ(TakeLog(), "warning critical ") << "both are refused";
  Run(0.5 * 60);
  EXPECT_EQ(monitor->GetWarningRecords().size(), 100u);
  EXPECT_EQ(monitor->GetWarningRecords().back().Level, MemoryWarningLevel::Critical);
  monitor->StopMonitoring();
  TakeLog();
  Run(2);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Memory, DevelopersSeeIt) {
  const auto* shown = Node::Create("memory")->Add<MemoryMonitorExample>();
  Run(0.1);
  const auto figures = [] { return Node::FindActive("memory/MemoryMonitor/box/figures")->Get<Text>()->GetText(); };
  EXPECT_TRUE(figures().ends_with("Threshold: 1000MB\nWarnings: 0\nMonitoring: ON")) << figures();
  Input::FeedKey(Key::T);
  Run(0.6);
  EXPECT_TRUE(figures().ends_with("OFF"));
  EXPECT_FALSE(shown->GetMemoryStatistics().IsMonitoring);
}

// --- The device ---

DeviceFacts Phone(int cores, int megahertz, int graphics, int memory, float dots) {
  return {.platform = Platform::Android,
          .processorCores = cores,
          .processorMegahertz = megahertz,
          .memoryMegabytes = memory,
          .graphicsMegabytes = graphics,
          .computeShaders = true,
          .instancedDrawing = true,
          .asyncReadBack = true,
          .asyncCompute = true,
          .screenWidth = 1080,
          .screenHeight = 1920,
          .dotsPerInch = dots};
}

TEST(DeviceQuality, DependsOnTheDevice) {
  Engine engine;
  GraphicsQualityManager& manager = *Node::Create("quality")->Add<GraphicsQualityManager>();
  AutoQualityDetector& detector = *Node::Create("detector")->Add<AutoQualityDetector>();
  const struct {
    DeviceFacts device;
    int score;
    PerformanceTier tier;
    int engineLevel;
    const char* pipeline;
  } cases[] = {
      {Phone(8, 3000, 4096, 8192, 400), 1000, PerformanceTier::Ultra, 3, "high"},
      {Phone(8, 0, 2048, 4096, 400), 804, PerformanceTier::High, 3, "high"},
      {Phone(4, 1500, 1024, 2048, 200), 594, PerformanceTier::Medium, 2, "medium"},
      {{.platform = Platform::Linux, .processorCores = 4, .screenWidth = 720, .screenHeight = 1560},
       271,
       PerformanceTier::Low,
       2,
       "low"},
  };
  for (const auto& c : cases) {
    Device() = c.device;
    EXPECT_EQ(GetDeviceScore(), c.score);
    detector.AutoDetectAndApplyQuality();
    EXPECT_EQ(manager.GetCurrentQualityLevel(), c.tier);
    EXPECT_EQ(ScreenSettings().qualityLevel, c.engineLevel);
    EXPECT_EQ(manager.Pipeline(), c.pipeline);
  }
  const std::pair<int, PerformanceTier> borders[] = {{499, PerformanceTier::Low},
                                                     {500, PerformanceTier::Medium},
                                                     {700, PerformanceTier::High},
                                                     {900, PerformanceTier::Ultra}};
  for (const auto& [score, tier] : borders) EXPECT_EQ(TierOf(score), tier);
}

TEST(DeviceQuality, ThePlayersChoiceCounts) {
  Engine engine;
  const Ref<GraphicsQualityManager> manager = Node::Create("quality")->Add<GraphicsQualityManager>();
  AutoQualityDetector& detector = *Node::Create("detector")->Add<AutoQualityDetector>();
  Device() = Phone(8, 3000, 4096, 8192, 400);
  manager->SetQualityLevel(PerformanceTier::Low);
  detector.OnUserSetQuality();
  engine.RunFrame(0.1);
  EXPECT_EQ(manager->GetCurrentQualityLevel(), PerformanceTier::Low);
  detector.ResetQualitySettings();
  EXPECT_EQ(manager->GetCurrentQualityLevel(), PerformanceTier::Ultra);
  EXPECT_FALSE(Preferences::Has("UserSetQuality"));
  manager->highQualityAsset = "";
  manager->SetQualityLevel(PerformanceTier::High);
  EXPECT_EQ(ScreenSettings().qualityLevel, 3);
  EXPECT_EQ(manager->Pipeline(), "high") << "the old one stays";
  const Ref<Node> second = Node::Create("second");
  second->Add<GraphicsQualityManager>();
  EXPECT_FALSE(second) << "there is one";
}

}  // namespace
