// Stands over the screen while the game goes into a machine, and back to the lobby.

#include "app/define/panels.h"
#include "app/define/report.h"
#include "app/interfaces/lobby.h"
#include "app/interfaces/mission.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/pop_ui.h"
#include "app/interfaces/quest.h"
#include "app/interfaces/report.h"
#include "app/interfaces/scene.h"
#include "app/interfaces/slot.h"
#include "app/interfaces/sound.h"
#include "app/panels/abstract_view.h"
#include "app/panels/panel_classes.h"
#include "app/panels/shared_panels.h"
#include "app/relay_commands.h"
#include "engine/log.h"
#include "engine/skeleton.h"
#include "engine/tween.h"
#include "protocol/PlatData.msg.h"

namespace {

constexpr float kSpeed = 0.1F;         // of the bar, parts a second
constexpr float kUntilEntered = 0.8F;  // the bar waits here for the table
constexpr double kEnterWithin = 10;    // seconds

}  // namespace

class UILoadingTable : public AbstractView {
  Element<Node> loading{*this, "loading"};
  Element<Image> Bg{*this, "Bg"}, Fill{*this, "Fill"}, Curtain{*this, "Curtain"};

  bool isTableEntered_ = false, isMachineReady_ = false;
  TimerId timeOut_;
  RoutineId progress_;
  std::shared_ptr<SceneLoad> scene_;

  void OnInit() override { NeedStopSpin = false; }
  void OnListenEvent() override {
    Listen<TableAssetLoadingEndEvent>([this](const TableAssetLoadingEndEvent&) {
      isMachineReady_ = true;
      GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::EnterGameScene);
    });
    Listen<EnterTableEvent>([this](const EnterTableEvent&) {
      isTableEntered_ = true;
      Cancel(timeOut_);
    });
  }

  void OnShow() override {
    Cancel(timeOut_);
    StopRoutine(progress_);
    const auto data = Data<UILoadingTableData>();
    const bool toMachine =
        data->type == LoadingType::TransToMachine || data->type == LoadingType::TransToFeatureMachine;
    isTableEntered_ = isMachineReady_ = !toMachine;
    Bg->Show(toMachine);
    loading->SetActive(toMachine);
    Curtain->SetAlpha(0);
    if (!toMachine) return LoadToLobby(*data);
    timeOut_ = ::After(
        *this, kEnterWithin, [this] { GiveUp(); }, Clocked::Real);
    progress_ = StartRoutine(LoadToMachine(*data));
  }
  void OnHide() override { Cancel(timeOut_); }

  // --- Into a machine ---
  void ShowProgress(float part) { Fill->fillAmount = part; }
  bool Advance(float until) {
    ShowProgress(std::min(until, Fill->fillAmount + kSpeed * Time::RealDelta()));
    return Fill->fillAmount < until;
  }

  Task<> LoadToMachine(UILoadingTableData data) {
    ShowProgress(0);
    GetModel<IMissionModel>()->CurThemeID = data.sceneID;
    // The machine's music waits for its turn.
    GetSystem<ISoundSystem>()->SetForbidAllSound(true);
    if (const auto mult = GetModel<IPlatModel>()->Mult()) GetModel<IPlatModel>()->PerformMult() = *mult->lvMult;
    LogWarning("加载开始");
    GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::PreloadGameScene);
    while (!isTableEntered_) {
      Advance(kUntilEntered);
      co_await NextFrame();
    }
    scene_ = nullptr;
    GetSystem<ISceneSystem>()->LoadSceneAsync(data.sceneName,
                                              [this](const std::shared_ptr<SceneLoad>& load) { scene_ = load; });
    while (!isMachineReady_) {
      Advance(0.9F);
      co_await NextFrame();
    }
    co_await FillTo(*Fill, 1, 0.2F)->SetRealTime()->Finished();
    Hide();
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    SendCommand<HideLoadingTableCommand>();
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::EnterTheme);
  }

  // The server gave no table: the player is still in the lobby.
  void GiveUp() {
    StopRoutine(progress_);
    Hide();
    GetSystem<ISoundSystem>()->SetForbidAllSound(false);
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::UserAction::RequestEnterTableTimeOut);
  }

  // --- Back to the lobby ---
  void LoadToLobby(const UILoadingTableData& data) {
    constexpr float kCurtain = 0.5F, kStart = 0.8F;
    const bool isOwn = data.type == LoadingType::TransToLobbyDiy;
    const auto arrived = [this, finished = data.LoadFinishBack, isOwn] {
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
