#include "startup/sdk/game_sdk.h"

#include "base/coroutines.h"
#include "base/debuger.h"
#include "base/engine_manager.h"
#include "startup/base_game_sdk.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/sdk/sdk_parts.h"

namespace {

// A component on the SDK's node. This node stays until the application ends, so OnDestroy is called at that time.
class GameSDKBehaviour : public Component {
  void OnDestroy() override {
    if (sdkParts.endNetwork) sdkParts.endNetwork();
    GameSDK::OnApplicationQuitEvent();
    GameSDK::OnApplicationQuitEvent.Clear();
  }
};

BaseVexoGamePlat& Native() { return BaseVexoGamePlat::GetInstance(); }

}  // namespace

GameSDK::GameSDK() {
  Node& root = NontDestroyGameObject::InitializedRootDontDestroyOnLoad("GameSDK");
  root.Add<GameSDKBehaviour>();
  if (sdkParts.addBundleLoader) sdkParts.addBundleLoader(root);
}

void GameSDK::Login() { Native().Login(); }
void GameSDK::QhAccount() { Native().QhAccount(); }
void GameSDK::Pay(const std::string& zfInfo) { Native().Pay(zfInfo); }
std::string GameSDK::DoAction(std::int32_t id, const std::string& str) { return Native().DoAction(id, str); }

void GameSDK::Initialize(const std::string& cfg, bool isLua, std::function<void()> action) {
  if (_isAlreadyInit) {
    if (action) action();
    return;
  }
  if (BaseGameSDK::Instance().isInit) return initGameSDK(cfg, isLua, std::move(action));
  BaseGameSDK::Instance().Initialize(cfg, isLua, [=, this] { initGameSDK(cfg, isLua, action); });
}

void GameSDK::initGameSDK(const std::string& cfg, bool isLua, std::function<void()> action) {
  started_ = std::chrono::steady_clock::now();
  _waitPreLoad = true;
  LogStep("Start,耗时{0}ms");
  CoroutineManager::Instance().StartHandler([=, this] { return PreLoad(isLua, action); });
  if (sdkParts.initHttpClient) sdkParts.initHttpClient();
  VexoSDK::Instance().Initialize(cfg, isLua, [this] {
    LogStep("Load VexoSDK Finish,已耗时 = {0}ms");
    _waitPreLoad = false;
    _isAlreadyInit = true;
    LogStep("Load VexoSDK SetStatue Finish, ");
  });
}

Task<> GameSDK::PreLoad(bool isLua, std::function<void()> action) {
  while (_waitPreLoad) co_await NextFrame();
  LogStep("OnWaitPreLoadFinish, ");
  OnWaitPreLoadFinish(isLua, std::move(action)).Detach();
}

Task<> GameSDK::OnWaitPreLoadFinish(bool isLua, std::function<void()> action) {
  LogStep("WaitPreLoad,已耗时 = {0}ms");
  GameManager::Instance().InitializeLocalGameVersion(App::cfg().gameId, App::cfg().gameVersion);
  co_await FrameEnd();
  LogStep("OnExtractResource,已耗时 = {0}ms");
  if (isLua) {
    LogStep("StartUpFrameWork start,已耗时 = {0}ms");
    VexoSDK::Instance().StartUpFrameWork();
    LogStep("StartUpFrameWork finish,已耗时 = {0}ms");
  } else {
    LogStep("Update Finish,已耗时 = {0}ms");
  }
  LogStep("Finish,总耗时 = {0}ms");
  if (action) action();
}

void GameSDK::LogStep(std::string_view step) const {
  using namespace std::chrono;
  const auto passed = duration_cast<milliseconds>(steady_clock::now() - started_).count();
  Debuger::LogFormat("GameSDK Step : " + std::string(step), {passed});
}
