#include "app/start/game_start.h"
#include "app/scene/change_global_setting.h"

#include "api/game_app.h"
#include "api/panels/game.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "app/monitoring/device_quality.h"
#include "app/monitoring/memory_monitor_example.h"
#include "app/scene/screen_system.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/templates.h"
#include "engine/time.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "startup/base_game_sdk.h"
#include "startup/game_env.h"
#include "startup/sdk/game_sdk.h"
#include "startup/slot_report.h"
#include "startup/start_progress.h"
#include "ui/panels/layer_manager.h"

namespace {

// An error isn't reported if its text contains one of these words.
constexpr std::string_view arrIgnore[] = {"with Shader", "null Playable", "Text2DOutline",
                                          "UIParticle",  "_Stencil",      "UDWebSocket"};

void LogStep(std::string_view step) { LogInfo(" >>>>> GameStart " + std::string(step)); }

void RunSmoothly() {
  ScreenSettings().framesPerSecond = 60;
  ScreenSettings().runInBackground = true;
}

// Creates the objects that monitor the device. After a logout, this is called again, but the objects still exist.
void PutWatches() {
  if (GraphicsQualityManager::Instance) return;
  Node* quality = Node::Create("GraphicsQuality");
  quality->Add<GraphicsQualityManager>();
  quality->Add<AutoQualityDetector>();
  if (GameEnv::instance && !GameEnv::instance->isRelease()) {
    Node* memory = Node::Create("MemoryMonitorExample");
    memory->KeepAcrossScenes();
    memory->Add<MemoryMonitorExample>();
  }
}

class GameStart : public Component {
  std::string proCfg;  // text with the configuration of this product

  void OnWake() override {
    LogStep("000");
    if (SlotReport* report = SlotReport::Instance())
      report->ReportUserActionNotInit(SlotReport::UserAction::EnterLoginScene);
    RunSmoothly();
    ScreenSettings().verticalSync = 0;
  }

  void OnStart() override {
    if (const auto product = Resources::Load<TextAsset>("Config/Product")) proCfg = product->text;
    LogStep("InitOstrel ");
    InitOstrel();
    LogStep("111 ");
    StartSdk();
  }

  void StartSdk() {
    const auto goOn = [cfg = proCfg] {
      LogStep("222");
      GameSDK::Instance().Initialize(cfg, false, StartGame);
    };
    BaseGameSDK::Instance().Initialize(proCfg, false, goOn, [this] { StartRoutine(RetryLater()); });
  }

  // Tries to start again after a second, or when the player presses AGAIN.
  Task<> RetryLater() {
    constexpr double kRetryDelay = 1;
    const auto isPressed = std::make_shared<bool>(false);
    StartProgress::OfferAgain([isPressed] { *isPressed = true; });
    const double due = Time::RealNow() + kRetryDelay;
    co_await Until([=] { return *isPressed || Time::RealNow() >= due; });
    StartSdk();
  }

  static void InitOstrel() {
    AssetBundleSettings::SetLoadAssetResFromStreamingAssetsPath(true);
    AssetBundlePathHelper::mIsUseAAB = GameEnv::instance && GameEnv::instance->isUseAAB();
    ResKit::Init();
    AudioKitWithResKitInit::Init();
    UIKitWithResKitInit::Init();
    ScreenSettings().orientation = ScreenOrientation::Portrait;
    FitPortrait();
  }

  static void StartGame() {
    LogStep("333");
    if (SlotReport* report = SlotReport::Instance()) report->node->Destroy();
    if (Node* report = Node::FindActive("AotReport")) report->Destroy();
    GameApp::Interface().GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::SDKInitEnd);

    SetLogHook([sdk = GameApp::Interface().GetSystem<ISDKSystem>()](LogLevel level, const std::string& text,
                                                                    const std::string& trace) {
      if (sdk && IsReported(level, text))
        sdk->OnApplicationLogCallbackHandler(text, trace, level == LogLevel::Error ? "Error" : "Exception");
    });
    ScreenWishes& screen = ScreenSettings();
    screen.toLandscapeLeft = screen.toLandscapeRight = screen.toPortraitUpsideDown = false;
    screen.toPortrait = true;
    screen.orientation = ScreenOrientation::Auto;
    LogStep("444");
    StartProgress::End();
    PutWatches();
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UILogin);
    LogStep("555");
  }

  // True if this line of the log is sent to the server as an error. Callable from any thread.
  static bool IsReported(LogLevel level, std::string_view text) {
    return level >= LogLevel::Error && std::ranges::none_of(arrIgnore, [text](std::string_view ignored) {
             return text.find(ignored) != text.npos;
           });
  }
};

// The start of a test scene that only shows a big win, and not the game.
struct GameBigWinStart : Component {
  void OnWake() override { RunSmoothly(); }
};

}  // namespace

void AddGameStart() {
  Templates::Add<GameStart>("GameStart");
  Templates::Add<GameBigWinStart>("GameBigWinStart");
  Templates::Add("ChangeGlobalSetting",
                 [](Node& root) { root.GetOrAdd<ChangeGlobalSetting>()->newReflectionMap = "SceneReflection"; });
  // The scene that opens after a logout.
  Scenes::Add("LoginScene", [] { Node::Create("GameStart")->Add<GameStart>(); });
}
