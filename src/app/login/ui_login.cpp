#include "app/login/ui_login.h"

#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/gifts.h"
#include "api/guide.h"
#include "api/hunts.h"
#include "api/lobby_areas.h"
#include "api/machine_events.h"
#include "api/net_cut.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/sound.h"
#include "api/storage_keys.h"
#include "api/tables_model.h"
#include "api/test.h"
#include "api/tips.h"
#include "api/vip_model.h"
#include "app/downloads/force_xz_tip.h"
#include "app/monitoring/global_observer.h"
#include "engine/preferences.h"
#include "player/net/enter_table_command.h"
#include "player/net/table_net.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"
#include "startup/ui_login_effect.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_scene_manager.h"

using namespace Define::C_Report::UserAction;
namespace LayerID = Define::C_Layer::LayerID;
namespace LoginType = Define::C_UILogin::LoginType;

namespace {

constexpr auto kFirstLand = "FirstLand", kLoginType = "LoginType";
// Seconds until "Please wait" appears; seconds until a login counts as failed.
constexpr double kOverlayDelay = 3, kAttemptTime = 4;
constexpr std::int64_t kSeriesTime = 12;
constexpr int kMaxTips = 2, kNoSuchPlayer = 4;  // kNoSuchPlayer: the server's error code for an unknown account
constexpr int kFirstMachine = 1001, kHuntMachine = 1070;
constexpr auto kHuntFiles = "10070";

// Returns the seconds since the program's start, without time in the background. Begins at 1, as 0 means "no time".
std::int64_t PlayedSeconds() { return 1 + std::int64_t(Time::RealNow()); }
void ShowBackdrop(bool show) {
  UILoginEffect* backdrop = UILoginEffect::Instance();
  const bool isLobbyNext = GameApp::Interface().GetSystem<ISceneSystem>()->GetCurSceneName() == "LobbyScene";
  if (backdrop && !show && isLobbyNext)
    backdrop->MakeWay();
  else if (backdrop)
    backdrop->Show(show);
  UIKit::Root().UpdateMainCamera(backdrop && show ? backdrop->GetCamera() : nullptr);
}
void Report(const Define::C_Report::ReportData& step) {
  GameApp::Interface().GetSystem<IReportSystem>()->ReportUserAction(step);
}

}  // namespace

UILogin::UILogin() { NeedStopSpin = false; }

void UILogin::OnInit() { GetSystem<ISDKSystem>()->AutoLockScreen("1"); }

// May be called a second time while this panel is open, after a logout from a machine.
void UILogin::OnOpen() {
  platSuccess = loginSuccess = mReqEnterTable = false;
  login->SetActive(false);
  StartRoutine(Open());
}

void UILogin::OnShow() { ShowBackdrop(true); }
void UILogin::OnHide() { ShowBackdrop(false); }

void UILogin::OnListenButton() {
  const std::pair<Element<Button>&, std::string_view> buttons[] = {{BtnLogin, LoginType::guest_88},
                                                                   {BtnLater, LoginType::guest_88},
                                                                   {BtnFB, LoginType::fb_88},
                                                                   {BtnGoogle, LoginType::gmail_88},
                                                                   {BtnApple, LoginType::apple}};
  for (const auto& [button, type] : buttons) button->Click([this, type = std::string(type)] { Login(type); });
  BtnContract->Click([this] { GetSystem<ISDKSystem>()->ShowUserContract(); });
  BtnPolicy->Click([this] { GetSystem<ISDKSystem>()->ShowPrivacyPolicy(); });
}

void UILogin::OnListenEvent() {
  Listen<LoginResultEvent>([this](const LoginResultEvent& answer) { OnAnswer(answer); });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { OnPlatInfo(); });
  Listen<NetDisConnectEvent>([this](const NetDisConnectEvent&) {
    if (!GetSystem<ILoginSystem>()->CheckIsClose()) DoReconnect();
  });
  Listen<NetConnectEvent>([this](const NetConnectEvent& connect) { connect.ret ? LimitWaitingTime() : OnFailure(); });
  Listen<EnterTableEvent>([this](const EnterTableEvent&) {
    // Leaves the machine if this panel hasn't requested to enter it: after a disconnect, the server may put the player
    // back into a machine.
    if (std::exchange(mReqEnterTable, false)) return;
    TableNet::Instance().ReqLeaveTable(true);
    GameSDK::Net().Resume();
  });
  Listen<NoTableEvent>([this](const NoTableEvent&) {
    if (std::exchange(mReqEnterTable, false)) LeaveForLobby();
  });
}

Task<> UILogin::Open() {
  co_await NextFrame();
  const std::string firstLand = Preferences::GetText(kFirstLand), type = Preferences::GetText(kLoginType);
  const Ref<IClientState> state = GetModel<IClientState>();
  if (!firstLand.empty() && !type.empty()) state->AutoLogin(true);
  LogInfo("登陆的类型   FirstLand===  " + firstLand + "   loginType== " + type);
  if (!type.empty() && state->AutoLogin()) {
    Login(type);
    co_return;
  }
  ShowUIStyle();
  const Ref<ISDKSystem> sdk = GetSystem<ISDKSystem>();
  if (type.empty() && sdk->GetIsAndroid() && sdk->GetPrivacyState() == 0)
    LayerManager::OpenPanel(LayerID::UILoginService);
}

void UILogin::ShowUIStyle() {
  const Style style = GetSystem<ISDKSystem>()->GetIsIos()        ? Style::Apple
                      : Preferences::GetText(kFirstLand).empty() ? Style::Guest
                                                                 : Style::Google;
  LogInfo("ShowUIStyle:" + std::to_string(int(style)));
  if (!login->ActiveSelf()) FadeIn(*login);
  BtnLogin->node->SetActive(style == Style::Guest);
  ButtonGroup->SetActive(style != Style::Guest);
  BtnGoogle->node->SetActive(style == Style::Google);
  BtnApple->node->SetActive(style == Style::Apple);
  SetUsable(true);
  // Puts the button of the last login on top.
  const std::string last = Preferences::GetText(kFirstLand);
  const std::pair<Element<Button>&, std::string_view> ways[] = {{BtnLater, LoginType::guest_88},
                                                                {BtnFB, LoginType::fb_88},
                                                                {BtnGoogle, LoginType::gmail_88},
                                                                {BtnApple, LoginType::apple}};
  for (const auto& [button, type] : ways)
    if (type == last) button->node->SetAsFirstSibling();
  BtnLater->SetCaption(last == LoginType::guest_88 ? "Play" : "Play as guest");
}

void UILogin::SetUsable(bool isOn) {
  for (const Element<Button>* const button : {&BtnLogin, &BtnFB, &BtnApple, &BtnGoogle, &BtnLater})
    (*button)->SetInteractable(isOn);
}

// --- A single login. It is complete when the login's reply and the platform's data have arrived ---

void UILogin::Login(const std::string& type) {
  popNetTipTimes = 0;
  Report(StartLogin);
  ShowOverlaySoon();
  const bool guest = type == LoginType::guest_88;
  if (!guest && type != LoginType::fb_88 && type != LoginType::gmail_88 && type != LoginType::apple) {
    HideOverlay();
    return ShowUIStyle();
  }
  loginType = type;
  isLogin = true;
  SetUsable(false);  // no second login can be started while this one is in progress
  LogInfo("登陆的类型 " + type + "Login PlatType:" + std::to_string(GameSDK::GamePlat().PlatType) +
          ",Channel:" + GameSDK::GamePlat().Channel());
  GetSystem<ILoginSystem>()->Login(guest, type);
}

void UILogin::OnAnswer(const LoginResultEvent& answer) {
  Report(answer.ret ? LoginSuccess : LoginFail);
  if (answer.ret) {
    loginSuccess = true;
    LimitWaitingTime();
    return EnterLobby();
  }
  if (answer.code != kNoSuchPlayer) return OnFailure();
  EndAttempt();
  ShowUIStyle();
}

// Sets a time limit for the login, in case the player's data never arrives.
void UILogin::LimitWaitingTime() {
  if (isLogin && !platSuccess && mCurCutTime == 0) FailAfter(kSeriesTime);
}

// Tries again after a failed login, unless the timer for the next attempt is running already.
void UILogin::OnFailure() {
  if (!isLogin || scheduleTimer) return;
  isLogin = false;
  OnReconnectFail();
}

void UILogin::OnPlatInfo() {
  if (!isLogin && hasInit) return;
  platSuccess = true;
  Report(PlatInfoSuccess);
  const Ref<ILoginSystem> system = GetSystem<ILoginSystem>();
  LogInfo("RspGetPlatInfoEvent InitNetData");
  system->InitNetData();
  LogInfo("RspGetPlatInfoEvent InitConfig");
  system->InitConfig();
  LogInfo("RspGetPlatInfoEvent RequestOnlyLogin");
  system->RequestOnlyLogin();
  LogInfo("RspGetPlatInfoEvent EnterLobby");
  hasInit = true;
  EnterLobby();
}

void UILogin::ShowOverlaySoon() {
  Cancel(pendingOverlayCall);
  pendingOverlayCall = ::After(*this, kOverlayDelay, [this] { GetSystem<INetCutSystem>()->ShowLoading(); });
}

void UILogin::HideOverlay() {
  Cancel(pendingOverlayCall);
  GetSystem<INetCutSystem>()->HideLoading();
}

// --- Entering the game ---

void UILogin::EnterLobby() {
  if (GetModel<IQHModel>()->GetShowTestCfg()) LayerManager::OpenPanel(LayerID::UITestPanel);
  LogInfo(std::string("platSuccess:") + (platSuccess ? "True" : "False") +
          ",loginSuccess:" + (loginSuccess ? "True" : "False"));
  if (!platSuccess || !loginSuccess) return;
  RememberLogin();
  EndAttempt();
  UIKit::Root().node->GetOrAdd<GlobalObserver>();
  if (!EnterFirstMachine() && !EnterHuntMachine()) LeaveForLobby();
}

void UILogin::LeaveForLobby() {
  Report(PreloadLobbyScene);
  if (!GetSystem<ILoginSystem>()->CheckForceXZ()) return GoToLobby();
  UIForceXZTipData data;
  data.closeBack = GoToLobby;
  LayerManager::OpenPanel(LayerID::UIForceXZTip, std::move(data));
}

// Saves the kind of account for the next login.
void UILogin::RememberLogin() {
  const bool first = Preferences::GetText(kFirstLand).empty();
  Preferences::SetText(kFirstLand, loginType);
  if (!first || GetSystem<ISDKSystem>()->GetIsIos()) Preferences::SetText(kLoginType, loginType);
  Preferences::Save();
}

bool UILogin::EnterFirstMachine() {
  using Define::C_Common::ClientStatusType;
  if (!GetSystem<IGuideSystem>()->IsNeedGuide()) return false;
  const Ref<IClientState> state = GetModel<IClientState>();
  if (!state->GetClientStatus(ClientStatusType::NewVipTip) && GetModel<IVipModel>()->IsNewVip())
    GetNet<IPlatNet>()->ReqOperClientStatus(ClientStatusType::NewVipTip);
  Report(PreloadLobbyScene);
  Report(EnterLobbyScene);
  const auto play = GetModel<ITablesModel>()->GetPlayCfg(kFirstMachine);
  if (!play || play->sceneInfo.empty()) return false;
  const int scene = play->sceneInfo.front()->sceneID;
  // The machine can't be entered without its configuration, and the player would stay on the login screen.
  if (!GetModel<IGameModel>()->GetSceneCfg(scene)) return false;
  LogInfo("请求进桌: " + std::to_string(scene));
  mReqEnterTable = true;
  SendCommand<EnterTableCommand>(
      EnterTable{.playID = scene, .minPosBet = 1, .area = Define::C_UILobby::LobbyEntryAreaEnum::Normal});
  return true;
}

bool UILogin::EnterHuntMachine() {
  if (!GetModel<IWorldHuntModel>()->HasAward()) return false;
  // If the download of the machine has failed, opens the lobby instead.
  const bool isInVain = mReqEnterTable && !LayerManager::FindPanel("UILoadingFeatureTable") &&
                        GetSystem<IXZSystem>()->CheckXZByType(kHuntFiles);
  mReqEnterTable = !isInVain;
  if (!isInVain) GetSystem<IWorldHuntSystem>()->OpenHuntTheme(kHuntMachine);
  return !isInVain;
}

void UILogin::GoToLobby() {
  GameApp::Interface().GetSystem<ISceneSystem>()->LoadSceneAsync("LobbyScene", {}, {}, [] { BeginInLobby().Detach(); });
}

Task<> UILogin::BeginInLobby() {
  GameApp& game = GameApp::Interface();
  game.GetSystem<ISoundSystem>()->PlayHallBgMusic(false);
  constexpr float kLobbyTime = 1;  // seconds for which the player sees the lobby before the first pop-up opens
  co_await DelayManager::WaitTimeAsync(kLobbyTime);
  PopSceneManager::Instance().LoadLocalValue();
  game.GetSystem<IGiftSystem>()->LoadLocalValue();
  if (game.GetModel<ITestModel>()->RealGame) game.GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Login);
}

// --- Automatic logins after a disconnect. They are repeated for 12 seconds ---

void UILogin::EndAttempt() {
  Cancel(scheduleTimer);
  isLogin = false;
  mCurCutTime = 0;
  HideOverlay();
}

void UILogin::DoReconnect() {
  if (isLogin) return;
  platSuccess = loginSuccess = false;
  isLogin = true;
  if (mCurCutTime == 0) mCurCutTime = PlayedSeconds();
  GetSystem<INetCutSystem>()->ShowLoading();
  FailAfter(kAttemptTime);
  GetSystem<ILoginSystem>()->AutoLogin();
}

void UILogin::FailAfter(double seconds) {
  Cancel(scheduleTimer);
  scheduleTimer = ::After(*this, seconds, [this] {
    scheduleTimer = {};
    isLogin = false;
    OnReconnectFail();
  });
}

void UILogin::OnReconnectFail() {
  if (mCurCutTime == 0 || PlayedSeconds() - mCurCutTime < kSeriesTime) return DoReconnect();
  LogWarning("网络重连失败,正在重连...");
  EndAttempt();
  if (popNetTipTimes >= kMaxTips) {
    popNetTipTimes = 0;
    return ShowUIStyle();
  }
  ++popNetTipTimes;
  UINetTipData data;
  data.tipType = Define::C_Common::LoginTip;
  data.closeBack = [self = Ref<UILogin>(this)] {
    if (self) self->ShowUIStyle();
  };
  LayerManager::OpenPanel(LayerID::UINetTip, std::move(data));
}

template const PanelClass& PanelOf<UILogin>();
