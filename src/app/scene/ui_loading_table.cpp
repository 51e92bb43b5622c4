// Covers the screen while a machine or the lobby loads.

#include "api/game_config.h"
#include "api/level_model.h"
#include "api/login.h"
#include "api/machine.h"
#include "api/machine_events.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sound.h"
#include "api/table.h"
#include "api/util.h"
#include "app/scene/scene_system.h"
#include "engine/draw/ahead.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/skeleton.h"
#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "player/net/table_net.h"
#include "protocol/PlatData/levels.msg.h"
#include "sdk/modules/gfw_table.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_scene_manager.h"

namespace {

constexpr float kSpeed = 0.1F;            // progress of the bar in a second; 1 is the whole bar
constexpr float kWaitingProgress = 0.8F;  // the bar stops here until the server has let the player into the machine
constexpr float kLastPartTime = 0.2F;     // the bar's last part takes at least this many seconds
constexpr double kEntryTimeLimit = 10, kLoadTimeLimit = 40;

// Loads the machine's pictures. The images on the screen keep their size.
void ShowPictures(const UILoadingTableData& data, Image& place, Image& sign) {
  const auto into = [](Image& image) {
    return [image = Ref(&image), edge = image.node->anchorMax,
            size = image.node->sizeDelta](const AssetRef<Sprite>& picture) {
      if (!image || !picture) return;
      image->sprite = picture;
      image->node->anchorMax = edge;
      image->node->sizeDelta = size;
      DrawAhead(*image->node);
    };
  };
  const Ref<IUtilSystem> util = GameApp::Interface().GetSystem<IUtilSystem>();
  if (data.type == LoadingType::TransToFeatureMachine)
    util->ShowFeatureThemeLoadingImg(GameApp::Interface().GetSystem<ISceneSystem>()->GetFeatureLoadingImg(),
                                     data.sceneID, &place, into(place));
  else
    util->ShowLoadingImg(data.sceneID, &place, into(place));
  util->ShowThemeIcon(IGameModel::TransServerThemeId(data.sceneID), true, into(sign));
}

}  // namespace

// Draws a machine's loading screen in advance, so that the real screen opens without delay.
void DrawLoadingTableAhead(int sceneID) {
  constexpr double kDrawTime = 2;
  const auto layout = Resources::Load<Template>("UILoadingTable");
  if (!layout) return;
  Node* const screen = Node::Create("Ahead");
  screen->SetActive(false);
  screen->SetSize(ScreenSize() / PixelsPerUnit());
  Node* const panel = layout->Instantiate(screen);
  panel->Fill();
  Node *const place = panel->FindDeep("Bg"), *const sign = panel->FindDeep("Sign");
  if (place && sign) ShowPictures({.sceneID = sceneID}, *place->Get<Image>(), *sign->Get<Image>());
  After(*screen, kDrawTime, [screen] { screen->DestroyLater(); }, Clocked::Real);
}

class UILoadingTable : public AbstractView {
  Element<Node> loading{*this, "loading"};
  Element<Image> Bg{*this, "Bg"}, Sign{*this, "Sign"}, Fill{*this, "Fill"}, Curtain{*this, "Curtain"};

  static constexpr int kNoMachine = 0;
  int wanted_ = kNoMachine;  // the machine that the player is entering, until the server has replied
  bool gaveUp_ = false, isTableEntered_ = false, isMachineReady_ = false;
  TimerId timeOut_;
  RoutineId progress_;
  std::shared_ptr<SceneLoad> scene_;

  void OnInit() override {
    NeedStopSpin = false;
    // A change of scenes stops all animations. The fade-in of this screen must continue.
    GetSystem<ISceneSystem>()->AddTargetsToExclude(static_cast<const Object*>(node));
    PanelTransitions& motion = *node->Get<PanelTransitions>();
    motion.opens = PanelTransitions::Way::Fades;
    motion.pageLeaves = 0.25F;
    Curtain->SetAlpha(0);
  }
  void OnListenEvent() override {
    Listen<TableAssetLoadingEndEvent>([this](const TableAssetLoadingEndEvent&) {
      isMachineReady_ = true;
      GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::EnterGameScene);
    });
    Listen<EnterTableEvent>([this](const EnterTableEvent& event) {
      constexpr int kUnknown = -1;
      const int game = event.tableInfo ? int(event.tableInfo->gameType) : kNoMachine;
      const bool isWanted = game == kUnknown || IGameModel::TransLocalThemeId(game) == wanted_;
      if (gaveUp_) return LeaveLateTable();
      // The player has chosen another machine meanwhile. The server moves the player there by itself, and leaving the
      // late table now would take the new seat.
      if (wanted_ != kNoMachine && !isWanted) return ForgetLateTable();
      wanted_ = kNoMachine;
      isTableEntered_ = true;
      Cancel(timeOut_);
    });
  }

  void OnShow() override {
    Cancel(timeOut_);
    StopRoutine(progress_);
    // Ends the curtain's fade-out, which may still run after a return to the lobby.
    Tweens::Kill(static_cast<const Object*>(Curtain.Get()));
    const auto data = Data<UILoadingTableData>();
    const bool toMachine =
        data->type == LoadingType::TransToMachine || data->type == LoadingType::TransToFeatureMachine;
    isTableEntered_ = isMachineReady_ = !toMachine;
    // On the way to the lobby, a reconnect can bring the player back into the machine. The game then leaves it at once.
    gaveUp_ = !toMachine;
    wanted_ = toMachine ? data->sceneID : kNoMachine;
    Bg->Show(toMachine);
    loading->SetActive(toMachine);
    if (!toMachine) {
      Curtain->SetAlpha(0);
      return LoadToLobby(*data);
    }
    // On the way from one machine to another, the curtain still covers the screen.
    constexpr float kCurtainExitTime = 0.25F;
    FadeTo(*Curtain, 0, kCurtainExitTime)->SetRealTime();
    ShowPictures(*data, *Bg, *Sign);
    timeOut_ = ::After(*this, kEntryTimeLimit, [this, sceneID = data->sceneID] { GiveUp(sceneID); }, Clocked::Real);
    progress_ = StartRoutine(LoadToMachine(*data));
  }
  void OnHide() override { Cancel(timeOut_); }

  // --- To a machine ---
  void ShowProgress(float part) { Fill->SetFill(part); }
  bool Advance(float until) {
    ShowProgress(std::min(until, Fill->fillAmount + kSpeed * Time::RealDelta()));
    return Fill->fillAmount < until;
  }

  Task<> LoadToMachine(UILoadingTableData data) {
    ShowProgress(0);
    GetModel<IMissionModel>()->CurThemeID = data.sceneID;
    // The machine's music begins only when this screen has closed.
    GetSystem<ISoundSystem>()->SetForbidAllSound(true);
    if (const auto mult = GetModel<ILevelModel>()->Mult()) GetModel<ILevelModel>()->PerformMult(mult->lvMult);
    // Until the machine is open, keeps the lobby's pop-ups from opening below this screen.
    std::optional<QueuedPopUp> mine(std::in_place, PopUpPriority::PopUps, *this);
    LogInfo("加载开始");
    GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::PreloadGameScene);
    // The lobby stays until this screen covers it.
    while (!isTableEntered_ || canvasGroup->alpha < 1) {
      Advance(kWaitingProgress);
      co_await NextFrame();
    }
    scene_ = nullptr;
    GetSystem<ISceneSystem>()->LoadSceneAsync(data.sceneName,
                                              [this](const std::shared_ptr<SceneLoad>& load) { scene_ = load; });
    const double latest = Time::RealNow() + kLoadTimeLimit;
    while (!isMachineReady_) {
      if (Time::RealNow() > latest) co_return LeaveBroken(data);
      Advance(0.9F);
      co_await NextFrame();
    }
    co_await FillTo(*Fill, 1, 1 - Fill->fillAmount + kLastPartTime)->SetRealTime()->Finished();
    Hide();
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    mine.reset();
    // If the machine has pop-ups, it starts when they have been closed. Otherwise, it starts now.
    if (!PopSceneManager::Instance().HasSeries(PopScene::EnterTheme)) co_return SendCommand<HideLoadingTableCommand>();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::EnterTheme);
  }

  // Closes this screen if the server hasn't let the player into the machine within 10 seconds.
  void GiveUp(int sceneID) {
    StopRoutine(progress_);
    gaveUp_ = true;
    wanted_ = kNoMachine;
    LayerManager::HidePanel("UILoading");
    Hide();
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    auto report = Define::C_Report::UserAction::RequestEnterTableTimeOut;
    report.Step = IGameModel::TransServerThemeId(sceneID);
    GetSystem<IReportSystem>()->ReportClickAction(report);
    GetArchitecture().SendEvent(NoTableEvent{});
  }
  // Leaves a machine that isn't ready after 40 seconds, because its scene has failed to load.
  void LeaveBroken(const UILoadingTableData& data) {
    LogError(data.sceneName + " does not get ready");
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    GameSDK::Net().Resume();
    GetSystem<IMachineSystem>()->ReqLeaveTable(true);
  }
  // Leaves a machine that the server has opened too late. Also resumes the network, which was paused for loading.
  void LeaveLateTable() {
    TableNet::Instance().ReqLeaveTable(true);
    ForgetLateTable();
  }
  void ForgetLateTable() {
    GetModel<ITableModel>()->IsInTable(false);
    GameSDK::Net().Resume();
  }

  // --- To the lobby ---
  void LoadToLobby(const UILoadingTableData& data) {
    constexpr float kCurtain = 0.5F, kStart = 0.8F;
    const bool isOwn = data.type == LoadingType::TransToLobbyDiy;
    const auto arrived = [this, finished = data.LoadFinishBack, isOwn] {
      // Ends the pause of the network, in case the player has left a machine that was still loading.
      GameSDK::Net().Resume();
      FadeTo(*Curtain, 0, kCurtain)->SetRealTime()->OnComplete([this] { Hide(); });
      if (finished) finished();
      if (!isOwn) GetSystem<ISoundSystem>()->PlayHallBgMusic(false);
    };
    const auto start = [this, isOwn, own = data.LoadStartBack] {
      if (isOwn && own) own();
      if (!isOwn) FadeTo(*Curtain, 1, kCurtain)->SetRealTime();
    };
    GetSystem<ISceneSystem>()->AddTargetsToExclude(static_cast<const Object*>(Curtain.Get()));
    GetSystem<ISceneSystem>()->LoadSceneAsync(data.sceneName, {}, start, arrived, isOwn ? data.WaitStartTime : kStart);
  }
};
template const PanelClass& PanelOf<UILoadingTable>();
