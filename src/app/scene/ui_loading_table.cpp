// Stands over the screen while the game goes into a machine, and back to the lobby.

#include "api/game_config.h"
#include "api/level_model.h"
#include "api/login.h"
#include "api/machine.h"
#include "api/machines.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/quest.h"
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
#include "ui/panels/comings.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/turns.h"
#include "ui/popup/pop_scene_manager.h"

namespace {

constexpr float kSpeed = 0.1F;         // of the bar, parts a second
constexpr float kUntilEntered = 0.8F;  // the bar waits here for the table
constexpr float kLastPart = 0.2F;      // seconds, and one more for a whole bar
constexpr double kEnterWithin = 10, kReadyWithin = 40;

// They fill the places that the screen has for them.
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

// On a screen that nobody sees: the player's own comes with the machine.
void DrawLoadingTableAhead(int sceneID) {
  constexpr double kUntilDrawn = 2;
  const auto layout = Resources::Load<Template>("UILoadingTable");
  if (!layout) return;
  Node* const screen = Node::Create("Ahead");
  screen->SetActive(false);
  screen->SetSize(ScreenSize() / PixelsPerUnit());
  Node* const panel = layout->Instantiate(screen);
  panel->Fill();
  Node *const place = panel->FindDeep("Bg"), *const sign = panel->FindDeep("Sign");
  if (place && sign) ShowPictures({.sceneID = sceneID}, *place->Get<Image>(), *sign->Get<Image>());
  After(*screen, kUntilDrawn, [screen] { screen->DestroyLater(); }, Clocked::Real);
}

class UILoadingTable : public AbstractView {
  Element<Node> loading{*this, "loading"};
  Element<Image> Bg{*this, "Bg"}, Sign{*this, "Sign"}, Fill{*this, "Fill"}, Curtain{*this, "Curtain"};

  static constexpr int kNoMachine = 0;
  int wanted_ = kNoMachine;  // whose table the player waits for
  bool gaveUp_ = false, isTableEntered_ = false, isMachineReady_ = false;
  TimerId timeOut_;
  RoutineId progress_;
  std::shared_ptr<SceneLoad> scene_;

  void OnInit() override {
    NeedStopSpin = false;
    GetSystem<ISceneSystem>()->AddTargetsToExclude(static_cast<const Object*>(node));  // it still fades in
    node->Get<Comings>()->pageLeaves = 0.25F;
  }
  void OnListenEvent() override {
    Listen<TableAssetLoadingEndEvent>([this](const TableAssetLoadingEndEvent&) {
      isMachineReady_ = true;
      GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::EnterGameScene);
    });
    Listen<EnterTableEvent>([this](const EnterTableEvent& event) {
      constexpr int kUntold = -1;
      const int game = event.tableInfo ? int(event.tableInfo->gameType) : kNoMachine;
      const bool isWanted = game == kUntold || IGameModel::TransLocalThemeId(game) == wanted_;
      if (gaveUp_ || (wanted_ != kNoMachine && !isWanted)) return LeaveLateTable();
      wanted_ = kNoMachine;
      isTableEntered_ = true;
      Cancel(timeOut_);
    });
  }

  void OnShow() override {
    Cancel(timeOut_);
    StopRoutine(progress_);
    Tweens::Kill(static_cast<const Object*>(Curtain.Get()));  // a way that goes on from the lobby at once
    const auto data = Data<UILoadingTableData>();
    const bool toMachine =
        data->type == LoadingType::TransToMachine || data->type == LoadingType::TransToFeatureMachine;
    isTableEntered_ = isMachineReady_ = !toMachine;
    // The machine that is left may still sit down again, when the connection is lost just now.
    gaveUp_ = !toMachine;
    wanted_ = toMachine ? data->sceneID : kNoMachine;
    Bg->Show(toMachine);
    loading->SetActive(toMachine);
    Curtain->SetAlpha(0);
    if (!toMachine) return LoadToLobby(*data);
    ShowPictures(*data, *Bg, *Sign);
    timeOut_ = ::After(*this, kEnterWithin, [this, sceneID = data->sceneID] { GiveUp(sceneID); }, Clocked::Real);
    progress_ = StartRoutine(LoadToMachine(*data));
  }
  void OnHide() override { Cancel(timeOut_); }

  // --- Into a machine ---
  void ShowProgress(float part) { Fill->SetFill(part); }
  bool Advance(float until) {
    ShowProgress(std::min(until, Fill->fillAmount + kSpeed * Time::RealDelta()));
    return Fill->fillAmount < until;
  }

  Task<> LoadToMachine(UILoadingTableData data) {
    ShowProgress(0);
    GetModel<IMissionModel>()->CurThemeID = data.sceneID;
    // The machine's music waits for its turn.
    GetSystem<ISoundSystem>()->SetForbidAllSound(true);
    if (const auto mult = GetModel<ILevelModel>()->Mult()) GetModel<ILevelModel>()->PerformMult() = *mult->lvMult;
    // From the press on: the lobby's would open below this picture, and others wait for the machine's own.
    std::optional<Turn> mine(std::in_place, Comes::PopUps, *this);
    LogInfo("加载开始");
    GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::PreloadGameScene);
    while (!isTableEntered_) {
      Advance(kUntilEntered);
      co_await NextFrame();
    }
    scene_ = nullptr;
    GetSystem<ISceneSystem>()->LoadSceneAsync(data.sceneName,
                                              [this](const std::shared_ptr<SceneLoad>& load) { scene_ = load; });
    const double latest = Time::RealNow() + kReadyWithin;
    while (!isMachineReady_) {
      if (Time::RealNow() > latest) co_return LeaveBroken(data);
      Advance(0.9F);
      co_await NextFrame();
    }
    co_await FillTo(*Fill, 1, 1 - Fill->fillAmount + kLastPart)->SetRealTime()->Finished();
    Hide();
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    mine.reset();
    // The end of these pop-ups lets the machine begin; without any list of them, nobody else does.
    if (!PopSceneManager::Instance().HasSeries(PopScene::EnterTheme)) co_return SendCommand<HideLoadingTableCommand>();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::EnterTheme);
  }

  // The server gave no table.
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
  // Its scene failed on the way, and would never say that it is ready.
  void LeaveBroken(const UILoadingTableData& data) {
    LogError(data.sceneName + " does not get ready");
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    GameSDK::Net().Resume();
    GetSystem<IMachineSystem>()->ReqLeaveTable(true);
  }
  // A table for which nobody waits any more. Its machine would have to end the pause of the network.
  void LeaveLateTable() {
    TableNet::Instance().ReqLeaveTable(true);
    GetModel<ITableModel>()->IsInTable(false);
    GameSDK::Net().Resume();
  }

  // --- Back to the lobby ---
  void LoadToLobby(const UILoadingTableData& data) {
    constexpr float kCurtain = 0.5F, kStart = 0.8F;
    const bool isOwn = data.type == LoadingType::TransToLobbyDiy;
    const auto arrived = [this, finished = data.LoadFinishBack, isOwn] {
      GameSDK::Net().Resume();  // a machine that was left before it was ready would have ended the pause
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
