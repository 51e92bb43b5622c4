#include "startup/base_game_sdk.h"

#include <nlohmann/json.hpp>

#include "base/async_request.h"
#include "base/debuger.h"
#include "base/engine_manager.h"
#include "base/files/file_util.h"
#include "base/json/foreign_json.h"
#include "base/json/json.h"
#include "base/resource_services.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/device.h"
#include "startup/base_config_manager.h"
#include "startup/base_http_client.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_launcher.h"
#include "startup/plat_action_id.h"
#include "startup/start_progress.h"

using SDK::Util;

namespace {

BaseVexoGamePlat& Plat() { return BaseVexoGamePlat::GetInstance(); }

// Deletes all downloads, but no other saved files.
void ClearDownloads() {
  const std::string folder = GameLauncher::GetAssetBundlePathDir();
  Debuger::Log("清理资源------==========" + folder);
  if (folder == AssetDataDefine::PersistentDataPath() + "/")
    GameLauncher::deletAllFile();
  else
    FileUtil::DeleteDire(folder, FileUtil::Contents::Delete);
}

}  // namespace

void BaseVexoSDKBehaviour::OnWake() {
  if (_instance) return node->Destroy();
  _instance = this;
}

void BaseVexoSDKBehaviour::OnCallBack(const std::string& msg) {
  Debuger::LogDebugFormat("[SDK]:[BaseVexoSDKBehaviour] -> 回调成功 {0}", {MaskSecrets(msg)});
  Plat().OnCallBack(msg);
}

BaseGameSDK::BaseGameSDK() {
  Node* receiver = Node::Create("BaseVexoSDK", &NontDestroyGameObject::GetRootDontDestroyOnLoad());
  baseVexosdkObject = receiver->Add<BaseVexoSDKBehaviour>();
  CoroutineManager::Instance().Initialize();
  GetResourceServices().AddDefaultHotMgr();
  BaseConfigManager::Instance().OnInit();
  ScreenSettings().runInBackground = true;
}

void BaseGameSDK::Initialize(const std::string& cfg, bool isLua, Action action, Action initFail) {
  if (isInitSuccess) {
    if (action) action();
    return;
  }
  initFail_ = std::move(initFail);
  if (!std::exchange(isInit, true)) {
    _isLua = isLua;
    Debuger::Log("BaseGameSDK Step : Start");
    Plat().Init(ParseConfig(cfg));
    BaseHttpClient::initHttpClient();
    CoroutineManager::Instance().StartHandler([=, this] { return PreLoad(action); });
    UpdateLocalGameVersionToInit();
    Debuger::Log("GameManager Step : start");
  }
  IsCheckNetWorkToInit();
}

SDKPlatCfg BaseGameSDK::ParseConfig(std::string_view pro_cfg) {
  return Tavo::Core::Json::Deserialize<SDKPlatCfg>(pro_cfg);
}

void BaseGameSDK::IsCheckNetWorkToInit() {
  if (BaseConfigManager::Instance().IsCheckNetWork) {
    const std::string state = Plat().DoAction(platActionID::actionConnectStatus);
    Debuger::Log("检查是否有网" + state);
    if (state != "connected") return Fail("There is no connection. The game goes on as soon as there is one.");
  }
  isInitSuccess = true;
  GameManager::Instance().Initialize([this] {
    Debuger::Log("GameManager Step : end");
    _waitPreLoad = false;
  });
}

void BaseGameSDK::Fail(const char* why) {
  isInitSuccess = false;
  StartProgress::Fail(why);
  if (const Action initFail = std::exchange(initFail_, {})) initFail();
}

Task<> BaseGameSDK::PreLoad(Action action) {
  for (;;) {
    co_await Until([this] { return !_waitPreLoad; });
    Debuger::Log("OnWaitPreLoadFinish Step : start" + TextOf(_isLua));
    try {
      co_await CheckResources();
      break;
    } catch (const std::exception& failure) {
      Debuger::LogError(std::string("The resource check failed: ") + failure.what());
      _waitPreLoad = true;
      Fail("The game's files could not be checked.");
    }
  }
  if (action) action();
}

Task<> BaseGameSDK::CheckResources() {
  StartProgress::Tell("Checking resources ...");
  GameManager::Instance().InitializeLocalGameVersion(Plat().GameId, Plat().GameVersion);
  co_await WaitAsync::WaitForEndOfFrame();
  co_await GetResourceServices().ChechUpdate(Plat().GameId);
}

// Saves the version after an update of the app. Also clears old downloads, unless the game does so itself.
void BaseGameSDK::UpdateLocalGameVersionToInit() {
  BaseVexoGamePlat& plat = Plat();
  GameManager& versions = GameManager::Instance();
  versions.InitializeLocalGameVersion(plat.GameId, plat.GameVersion);
  const std::int32_t shipped = Util::StringToInt(plat.GameVersion);
  const std::int32_t cached = Util::StringToInt(versions.LoadLocalGameVersion(plat.GameId));
  Debuger::Log("本地版本： " + std::to_string(shipped) + "  缓存版本：" + std::to_string(cached));
  if (shipped > cached) try {
      // Clears first, and saves the new version last. If the program is interrupted, the next start clears the
      // downloads again.
      if (!BaseConfigManager::Instance().IsGameTrusteeResoure) ClearDownloads();
      versions.UpdateLocalGameVersion(plat.GameId, plat.GameVersion);
    } catch (const std::runtime_error& failure) {
      Debuger::LogError(std::string("Clearing failed: ") + failure.what());
    }
  plat.GameVersion = versions.LoadLocalGameVersion(plat.GameId);
}

void BaseGameSDK::CheckExtractResource(Action action) { GetResourceServices().CheckExtractResource(std::move(action)); }

void BaseGameSDK::ReportBugly(const std::string& message, const std::string& trackmsg) {
  const nlohmann::ordered_json record = {
      {"errorType", 3}, {"errorStack", trackmsg}, {"errorName", "EngineLog"}, {"errorMessage", message}};
  Plat().DoAction(platActionID::action_reportBugly,
                  record.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

void BaseGameSDK::onLoginBack(std::int32_t code, const std::string& msg) {
  Plat().BaseUrl = Plat().DoAction(platActionID::actionGet_WebCommomUrlStr);
  Debuger::Log("onLoginBack " + MaskSecrets(msg));
  std::string userId;
  if (!msg.empty()) {
    const auto answer = ForeignJson(msg);
    if (answer.is_discarded())  // the parser's message isn't logged, because it may quote a secret
      Debuger::LogError("Login  BaseGameSDK ParseLoginMsg Error: no JSON  loginMsg  " + MaskSecrets(msg));
    else
      isLogin = Util::JsonData(answer, "ret", 0) == 1;
    userId = Util::JsonData(answer, "userId", "");
  }
  Debuger::Log("onLoginBack ret");
  gamePlatEvent("login", code, msg);
  Debuger::Log("onLoginBack gamePlatEvent ret");
  loginUserId = userId;
  Debuger::Log("onLoginBack loginUserId" + loginUserId);
  loginBack(isLogin, loginUserId);
}
