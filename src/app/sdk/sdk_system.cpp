#include "app/sdk/sdk_system.h"

#include <nlohmann/json.hpp>

#include "api/account.h"
#include "api/active.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/json.h"
#include "api/level_model.h"
#include "api/login.h"
#include "api/panels/game.h"
#include "api/profile_model.h"
#include "api/scene.h"
#include "api/sound.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/tips.h"
#include "api/vip_model.h"
#include "app/sdk/link_parameters.h"
#include "app/sdk/sdk_action_data.h"
#include "base/numbers.h"
#include "base/secrets.h"
#include "engine/device.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_error_msg.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/modules/gfw_qh_key.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/build_settings.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/layer_manager.h"

using namespace SDKActionData;

namespace {

// IDs of the phone's functions that the game calls, and of their replies.
enum ActionId : int {
  ActionShock = 3,
  ActionPlatVer = 9,
  ActionAutoLockScreen = 81,
  ActionClearPlatCache = 112,
  // This number has two meanings:
  // - sent by the game: opens the app store for a review
  // - received by the game: logs the player out
  ActionComment = 123,
  ActionOrientation = 124,
  ActionService = 126,
  ActionInstall = 129,
  ActionBind = 140,
  ActionBindState = 141,
  AnswerBindResult = 147,
  ActionPrivacy = 188,
  ActionReportError = 408,
  ActionDelAccount = 409,
  ActionPlayStore = 1115,
  ActionFBInviteGroup = 1121,
  ActionAutoDismiss = 1123,
  ActionSetPrivacyState = 1127,
  ActionCheckPrivacyState = 1136,
  ActionMessage = 1172,
  AnswerFBInvite = 2024,
};

BaseGamePlat& Plat() { return GameSDK::GamePlat(); }

std::string CallNative(ActionId action, const std::string& text = {}) { return Plat().DoAction(action, text); }
template <class T>
std::string CallNativeWith(ActionId action, const T& record) {
  return CallNative(action, ToJson(record));
}

template <class T>
T Read(const std::string& text) {
  return GameApp::Interface().GetUtility<IJson>()->Decode<T>(text).value_or(T{});
}

// True while an error is being reported. Errors during the report aren't reported, as this could go on forever.
thread_local bool reporting = false;

}  // namespace

void SDKSystem::OnInit() {
  BaseModule::Module<GFW_ErrorMsg>().AddListenerErrorMsg(
      vexosdk::CMD_ID_ENTER_TABLE, [](int errorCode, const std::string& errorMsg) {
        LogError("ErrorMsg " + std::to_string(errorCode) + " " + errorMsg);
      });
  Plat().gamePlatEvent.Add(*this, [this](const std::string& method, int code, const std::string& text) {
    OnNativeAnswer(method, code, text);
  });
  NetWork& net = NetWork::GetInstance();
  net.disConnectEvent.Add(*this, [this] {
    LogInfo("The connection dropped; a reconnect begins");
    SendEvent<NetDisConnectEvent>();
  });
  net.connectEvent.Add(*this, [this](bool connected) {
    LogInfo(std::string("Connected: ") + (connected ? "True" : "False"));
    SendEvent(NetConnectEvent{connected});
  });
}

void SDKSystem::OnNativeAnswer(const std::string& methodName, int code, const std::string& text) {
  LogInfo("native answer: " + methodName + " " + std::to_string(code) + " " + MaskSecrets(text));
  if (methodName != "action" || text.empty()) return;
  if (code == ActionComment && !GetSystem<ISceneSystem>()->IsAtLogin()) GetSystem<ILoginSystem>()->LoginOut();
  if (code == AnswerFBInvite) {
    const std::string path = Read<RspInvite>(text).path.value_or("");
    LogInfo("invitation: " + MaskSecrets(path));
    if (std::string linkId; TryGetLinkId(path, linkId)) GetSystem<IFBInviteSystem>()->SetFBInvite(1, linkId);
  }
  if (code == AnswerBindResult) {
    const auto state = Read<BindState>(text);
    SendEvent(BindResultEvent{{.bindState = state.bindState, .msg = state.msg.value_or("")}});
  }
}

bool SDKSystem::NeedsNative() {
  if (!GetIsNative()) ShowToast("Not Support This Platform");
  return GetIsNative();
}

void SDKSystem::ShowToast(const std::string& tips) {
  if (tips.empty()) return;
  UIToastData data;
  data.msg = tips;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIToast, std::move(data));
}

// --- Device and versions ---

bool SDKSystem::GetIsAndroid() const { return Device().platform == Platform::Android; }
bool SDKSystem::GetIsIos() const {
  return Device().platform == Platform::IPhone || Device().platform == Platform::AppleTv;
}
bool SDKSystem::GetIsIosIPad() const {
  LogInfo(Device().model);
  return GetIsIos() && LowerText(TrimBlanks(Device().model)).starts_with("ipa");
}
bool SDKSystem::GetIsSimulator() const { return Plat().Channel() == "leidian.velmora"; }
std::string SDKSystem::GetVersion() const { return Plat().GameVersion(); }
std::string SDKSystem::GetPlatVersion() const {
  if (!GetIsNative()) return GetVersion();
  std::string version = CallNative(ActionPlatVer);
  LogInfo("platVer:" + version);
  return version;
}
bool SDKSystem::IsNewUser() const {
  const auto* status = Plat().GetPlayerInfoByKey("regStatus");
  if (!status) return false;
  return status->is_number() ? *status == 1 : status->is_string() && NumberOr<int>(status->get<std::string>()) == 1;
}

// --- Screens of the native layer ---

int SDKSystem::GetPrivacyState() {
  return NeedsNative() ? Read<PrivacyState>(CallNative(ActionCheckPrivacyState)).state : 1;
}
void SDKSystem::SetPrivacyState(int state) {
  if (NeedsNative()) CallNativeWith(ActionSetPrivacyState, PrivacyState{state});
}
void SDKSystem::ShowTerms(int type) {
  if (NeedsNative()) CallNativeWith(ActionPrivacy, ReqCommon{.type = type});
}
void SDKSystem::ShowComment() {
  if (NeedsNative()) CallNative(ActionComment);
}
void SDKSystem::CloseAutoDismiss() { CallNative(ActionAutoDismiss); }
void SDKSystem::GoToPlayStore() {
  if (!GetIsNative()) return ShowToast("Not Support In This Platform");
  CallNativeWith(ActionPlayStore, ReqPlayStore{.isApplicationDetails = true, .appleId = BuildSetting("storeId")});
}

// Opens the support chat with the player's data. On the login screen, this is the data of the last login.
void SDKSystem::ShowService() {
  if (!NeedsNative()) return;
  constexpr std::string_view kKey = Define::S_UIThemeUser::ServerCfgHelpShift;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  std::optional<std::string> extra;
  if (GetSystem<ISceneSystem>()->IsAtLogin()) {
    extra = storage->GetDataById<std::string>(kKey);
    if (extra->empty()) extra.reset();
  } else {
    const Ref<IVipModel> vips = GetModel<IVipModel>();
    const auto vip = vips->VipInfo();
    const auto stats = GetModel<IProfileModel>()->UserStatsInfo();
    const auto number = [](std::int64_t value) { return HelpShiftItemData{"number", std::to_string(value)}; };
    extra = ToJson(HelpShiftCustomCifsData{{.lv = number(GetModel<ILevelModel>()->PerformLevel()),
                                            .viplv = number(vip ? *vip->vipLv : 0),
                                            .spin = number(stats ? *stats->totalSpin : 0),
                                            .deposit = number(stats ? *stats->totalPurchase : 0),
                                            .platform = {"singleline", Plat().Channel()},
                                            .version = {"singleline", Plat().GameVersion()}}});
    storage->SetDataById(kKey, *extra);
  }
  CallNativeWith(ActionService, ReqHelpShiftService{.cusExtra = extra});
}

void SDKSystem::GoToMessage() {
  const std::string help = "hey! I need help!\nMy problem is [text there]\nUID:[" +
                           std::to_string(GetModel<IAccountModel>()->UserID()) + "]\nVelmora";
  const std::string number = BuildSetting("supportNumber");  // phone number without a "+" at the beginning
  if (GetIsIos())
    CallNativeWith(ActionMessage, ReqMessage{.phoneNum = "+" + number, .message = help});
  else if (NeedsNative())
    FBInviteGroup(ToJson(AppData{.appName = "whatsapp", .userId = number, .message = help}));
}

// --- Accounts ---

bool SDKSystem::CheckIsInstall(const std::string& packageName) {
  constexpr int kAndroid = 1, kIos = 2;
  return CheckIsInstall(GetIsIos() ? kIos : kAndroid, packageName, packageName);
}
bool SDKSystem::CheckIsInstall(int os, const std::string& packageName, const std::string& scheme) {
  if (!NeedsNative()) return false;
  return NumberOr<int>(CallNativeWith(ActionInstall, ReqInstall{os, packageName, scheme})) != 0;
}
void SDKSystem::CheckIsBind(const std::string& sdkName) {
  if (NeedsNative()) CallNativeWith(ActionBindState, ReqCommon{.sdkName = sdkName});
}
void SDKSystem::Bind(const std::string& bindstyle) {
  if (!NeedsNative()) return;
  const std::string text = ToJson(ReqCommon{.bindstyle = bindstyle});
  CallNative(ActionBind, text);
  LogInfo("Bind: DoAction :" + std::to_string(ActionBind) + ",msg:" + text);
}
void SDKSystem::ClearPlatCache() {
  if (GetIsNative()) CallNativeWith(ActionClearPlatCache, ReqClearPlatCache{"FACEBOOK_LOGIN"});
}
void SDKSystem::DelAccount() {
  if (NeedsNative()) CallNative(ActionDelAccount);
}

// --- The device ---

void SDKSystem::ChangeScreenOrientation(bool isLandscape) {
  // The space after "portrait" is necessary: the native layer doesn't know the word without it.
  if (NeedsNative()) CallNativeWith(ActionOrientation, ReqChangeOrientation{isLandscape ? "landscape" : "portrait "});
}
void SDKSystem::AutoLockScreen(const std::string& state) {
  if (GetIsNative()) CallNative(ActionAutoLockScreen, state);
}
void SDKSystem::Shock(float time) {
  if (!GetSystem<ISoundSystem>()->IsShockOn()) return;
  LogInfo("Shock:" + TextOf(time));
  if (GetIsNative()) CallNative(ActionShock, TextOf(time));
}

void SDKSystem::ReqQHKey() { BaseModule::Module<GFW_QHKey>().ReqQHKey(); }
void SDKSystem::FBInviteGroup(const std::string& json) { CallNative(ActionFBInviteGroup, json); }

bool SDKSystem::TryGetLinkId(const std::string& url, std::string& linkId) {
  auto found = LinkParameter(url, "linkId");
  if (!found)
    if (const auto invitation = LinkParameter(url, "zg_invite_code")) found = LinkParameter(*invitation, "linkId");
  linkId = found.value_or("");
  return found.has_value();
}

void SDKSystem::OnApplicationLogCallbackHandler(const std::string& condition, const std::string& stackTrace,
                                                const std::string& type) {
  if (!GetIsNative() || reporting) return;
  const ReqReportError report{
      .errorType = "3", .errorStack = stackTrace, .errorName = "Game_" + type, .errorMessage = MaskSecrets(condition)};
  Engine::Post([text = ToJson(report)] {
    reporting = true;
    Guarded("report of an error", [&] { CallNative(ActionReportError, text); });
    reporting = false;
  });
}
