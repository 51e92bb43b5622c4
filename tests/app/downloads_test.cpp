#include <gmock/gmock.h>

#include "../ui/panel_fixture.h"
#include "api/connection.h"
#include "api/downloads.h"
#include "api/panels/game.h"
#include "api/report.h"
#include "app/downloads/loading_views.h"
#include "app/downloads/xz_tips.h"
#include "base/texts.h"
#include "resources/asset_manager.h"
#include "ui/panels/panel_classes.h"

namespace {

// In these tests, the fixture replaces the downloader, and decides how each download ends.
struct DownloadsInGame : PanelFixture, IAssetManager {
  struct Reports : AbstractSystem, IReportSystem {
    std::vector<std::string> events;
    void OnInit() override {}
    void Reset() override {}
    void SendCustomEvent(const std::string& module, const std::string& name, int) override {
      events.push_back(module + " " + name.substr(name.find("orvikDiffType")));
    }
    void ReportUserAction(const Define::C_Report::ReportData&) override {}
    void ReportClickAction(const Define::C_Report::ReportData& cfg) override { events.emplace_back(cfg.Name); }
    void ReportGiftAction(int, int, int, int) override {}
  };
  Reports& reports = *new Reports;
  std::map<std::string, CallbackXz> running;
  Ref<IXZSystem> system;

  DownloadsInGame() {
    GameApp::Interface().RegisterSystem<IReportSystem>(&reports);
    system = GameApp::Interface().GetSystem<IXZSystem>();
    AssetManager::Instance().AddHotMgr(0, *this);
    Hear<XZFinishEvent>([](const XZFinishEvent& event) { return event.type + (event.isSuccess ? "+" : "-"); });
  }

  bool ModuleCheckXz(std::int32_t, const std::string&) override { return true; }
  void StartModuleXz(std::int32_t, const std::string& type, CallbackXz callback) override {
    EXPECT_FALSE(running.contains(type));
    running[type] = std::move(callback);
  }
  void Progress(const std::string& type, const char* part) {
    running.at(type)(xzStaue::process, 1, "1.00", "2.00", part);
  }
  void End(const std::string& type, bool success = true) {
    const CallbackXz call = running.extract(type).mapped();
    call(success ? xzStaue::finish : xzStaue::xzFail, success ? 1 : -6, "0", "0", "0");
  }
  Node* Tile() { return Node::Create("tile", UIKit::Root().SystemUI.Get()); }
  IXZSystem::Finished Finished(const std::string& name) {
    return [=, this](bool success, bool last) { story += name + (success ? "+" : "-") + (last ? "last " : " "); };
  }
  std::function<void(bool)> Waiter(const std::string& name) {
    return [=, this](bool success) { story += name + (success ? "+ " : "- "); };
  }
};

TEST_F(DownloadsInGame, OnlyTheLastOfSeveralMachinesOpens) {
  // Opens and closes a panel first, because LayerManager creates its observers with the first panel.
  LayerManager::OpenPanel(LayerID::UISet)->CloseSelf();
  Node* first = Tile();
  Node* second = Tile();
  system->StartXZTheme("10001", {.parent = first}, Finished("first"));
  system->StartXZTheme("10002", {.parent = second}, Finished("second"));
  Run(0.1);
  EXPECT_EQ(running.size(), 2u);
  End("10001");
  End("10002");
  Run(1);
  EXPECT_EQ(TakeLog(), "10001+ 10002+ first+ second+last ");
  EXPECT_FALSE(first->Find("UILobbyXZTip"));

  // The player presses the first machine again, so this one must open. Its running download must not start again.
  system->StartXZTheme("10001", {.parent = first}, Finished("first"));
  system->StartXZTheme("10002", {.parent = second}, Finished("second"));
  Run(0.1);
  system->StartXZTheme("10001", {.parent = first}, Finished("first"));
  End("10002");
  End("10001", false);
  Run(1);
  EXPECT_EQ(TakeLog(), "10002+ 10001- second+ first-last ");

  // If the player opens a panel during the download, no machine opens afterwards.
  system->CanClearRecord(true);
  system->StartXZTheme("10001", {.parent = first}, Finished("first"));
  Run(0.1);
  LayerManager::OpenPanel(LayerID::UISet);
  Run(0.1);
  End("10001");
  Run(1);
  EXPECT_EQ(TakeLog(), "10001+ first+ ");
}

TEST_F(DownloadsInGame, AllCallersLearnThatADownloadHasEnded) {
  Node* tile = Tile();
  system->StartXZModuleInBack("6", Waiter("early"));
  system->StartXZModule("6", {.holeType = 2, .parent = tile}, Finished("player"));
  EXPECT_EQ(system->GetXZModuleNum(), 1);
  system->StartXZModuleInBack("6", Waiter("late"));
  tile->Destroy();
  End("6");
  EXPECT_EQ(TakeLog(), "6+ early+ late+ ");
  EXPECT_EQ(system->GetXZModuleNum(), 0);
  system->StartXZModuleInBack("6", Waiter("again"));
  End("6", false);
  EXPECT_EQ(TakeLog(), "again- ");
}

TEST_F(DownloadsInGame, AreReportedOnceWithTheirSize) {
  system->StartXZModuleInBack("9_2");
  system->ReportClickUnFinish("9_2");
  Progress("9_2", "0.1");
  Progress("9_2", "0.5");
  EXPECT_TRUE(system->GetIsUpd("9_2"));
  system->ReportCustomData("9_2", 3, "");
  End("9_2");
  EXPECT_FALSE(system->GetIsUpd("9_2"));
  system->ReportLevelUpUnFinish("9_2");
  EXPECT_THAT(reports.events, testing::ElementsAre("9_2-0", "CustomSearchUp orvikDiffType-2.00-1-9_2",
                                                   "CustomSearchUp orvikDiffType-2.00-3-9_2",
                                                   "CustomSearchUp orvikDiffType-2.00-2-9_2", "9_2-2.00"));
  EXPECT_EQ(system->MapReports(), std::vector<std::string>{"9_2"});
  system->RemoveHotByType("9_2");
  EXPECT_TRUE(system->MapReports().empty());
}

TEST_F(DownloadsInGame, ALargeTileHasALargerPicture) {
  const auto picture = [this](bool isBig) {
    Node* const tile = Tile();
    system->StartXZTheme("10001", {.parent = tile, .isBigUI = isBig}, {});
    return tile->FindDeep("spHot");
  };
  const Node *const small = picture(false), *const large = picture(true);
  EXPECT_GT(large->Size().x, small->Size().x);
  EXPECT_GT(large->Parent()->Size().x, large->Size().x) << "its backing is seen around it";
  Run(0.1);  // the download begins in the next frame
  End("10001");
}

TEST_F(DownloadsInGame, TipsShowTheProgress) {
  Node* tile = Tile();
  system->StartXZTheme("10001", {.parent = tile}, {});
  Run(0.1);
  const auto text = [&](const char* tip, const char* name) {
    return tile->Find(tip)->FindDeep(name)->Get<Text>()->GetText();
  };
  const auto fill = [&](const char* name) { return tile->FindDeep(name)->Get<Image>()->fillAmount; };
  Progress("10001", "0.5");
  EXPECT_EQ(text("UILobbyXZTip", "lProgress"), "1.00/2.00MB");
  EXPECT_EQ(fill("BtnMask"), 0.5F);
  Progress("10001", "1");
  EXPECT_EQ(fill("spHot"), 0.99F);
  End("10001");
  EXPECT_EQ(fill("spHot"), 1);

  system->StartXZFeatureTheme("10002", *tile, Finished("feature"));
  Run(0.1);
  Progress("10002", "0.5");
  Run(3);
  EXPECT_THAT(text("UILobbyFeatureThemeXZTip", "Text"), testing::AnyOf("50%", "51%", "52%"));
  End("10002");
  Run(0.5);
  EXPECT_EQ(TakeLog(), "10001+ 10002+ ") << "the bar still climbs";
  Run(3);
  EXPECT_EQ(TakeLog(), "feature+last ");
}

TEST_F(DownloadsInGame, AFeaturesMachineIsEnteredOnceItIsDownloaded) {
  SetPanelClasses(GamePanels());
  const auto isOpen = [] { return bool(LayerManager::FindPanel("UILoadingFeatureTable")); };
  for (const bool isFetched : {true, false}) {
    LayerManager::OpenPanel(
        LayerID::UILoadingFeatureTable,
        UILoadingFeatureTableData{.sceneID = 10070, .LoadFinishBack = [this] { story += "entered "; }});
    Run(0.5);
    EXPECT_TRUE(isOpen());
    End("10070", isFetched);
    Run(5);
    EXPECT_EQ(TakeLog(), isFetched ? "10070+ entered " : "10070- ");
    if (!isFetched) LayerManager::FindPanel("UINetTip")->CloseSelf();
    Run(1);
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(DownloadsInGame, AStalledDownloadOfAFeaturesMachineIsReported) {
  SetPanelClasses(GamePanels());
  LayerManager::OpenPanel(LayerID::UILoadingFeatureTable, UILoadingFeatureTableData{.sceneID = 10070});
  const auto isTold = [] { return bool(LayerManager::FindPanel("UINetTip")); };
  Run(8);
  Progress("10070", "0.5");
  Run(8);
  EXPECT_FALSE(isTold()) << "some of it has come";
  Run(4);
  EXPECT_TRUE(isTold());
}

TEST(LoadingViews, SayWhichStepIsRunning) {
  struct View : ILoadingView {
    std::vector<std::string> told;
    void ShowLoading(const std::string& text) override { told.push_back(text); }
    void ShowLoading(float, const std::string& text) override { told.push_back(text); }
    void SetLoadingProgress(float part) override { told.push_back(TextOf(part)); }
    void HideLoading() override { told.push_back("hidden"); }
    void SetTips(const std::string&) override {}
    void RefreshVersion() override {}
  };
  GameLoading& loading = GameLoading::Instance();
  loading.StartLoading("nobody sees it");
  const auto view = std::make_shared<View>();
  loading.LoadingView = view;
  using enum ABFSM::ABUpdateState;
  ABFSM::Instance().SetStatue(withoutSearchUp);
  ABFSM::Instance().SetStatue(process, {"1.5", "3", "0.5"});
  ABFSM::Instance().SetStatue(finish, {"1"});
  EXPECT_THAT(view->told, testing::ElementsAre("0.5", "游戏初始化阶段，开始下载更新的资源[1.5MB/3MB]...", "hidden",
                                               "游戏初始化阶段, 资源加载完成..."));
}

}  // namespace
