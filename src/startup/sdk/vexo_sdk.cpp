#include "startup/sdk/vexo_sdk.h"

#include "base/debuger.h"
#include "base/engine_manager.h"
#include "base/main_thread.h"
#include "base/secrets.h"
#include "engine/log.h"
#include "engine/native_layer.h"
#include "engine/time.h"
#include "startup/base_game_plat.h"
#include "startup/base_game_sdk.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/domain_manager.h"
#include "startup/sdk/module_manager.h"
#include "startup/sdk/sdk_parts.h"

namespace {

SlotMap<std::string, std::shared_ptr<SDKPlatCfg>>& Configurations() {
  static SlotMap<std::string, std::shared_ptr<SDKPlatCfg>> _cfg;
  return _cfg;
}

}  // namespace

SDKPlatCfg& App::cfg() {
  auto& cfg = Configurations()[DomainManager::Instance().Domain()];
  if (!cfg) cfg = std::make_shared<SDKPlatCfg>();
  return *cfg;
}
void App::SetCfg(std::shared_ptr<SDKPlatCfg> value) {
  Configurations().Add(DomainManager::Instance().Domain(), std::move(value));
}

// The component on the node "VexoSDK". It receives the native layer's replies, and calls the SDK's core in each frame.
class VexoSDKBehaviour : public Component, public NativeListener {
 public:
  explicit VexoSDKBehaviour(VexoSDK& sdk) : sdk_(sdk) {}

  void OnFrame() override {
    sdk_.onUpdate(Time::Delta());
    Common::OnUpdate();
  }

  void OnCallBack(const std::string& msg) override {
    Debuger::LogDebugFormat("[SDK]:[VexoSDKBehaviour] -> 回调成功 {0}", {MaskSecrets(msg)});
    BaseVexoGamePlat::GetInstance().OnCallBack(msg);
    sdk_.GamePlat().OnCallBack(msg);
  }

 private:
  VexoSDK& sdk_;
};

VexoSDK::VexoSDK() {
  Node* node = Node::Create(sdkName, &NontDestroyGameObject::GetRootDontDestroyOnLoad());
  vexosdkObject = node->Add<VexoSDKBehaviour>(*this);
}

ModuleManager& VexoSDK::ModuleMgr() { return ModuleManager::Instance(); }
BaseGamePlat& VexoSDK::GamePlat() { return BaseGamePlat::GetInstance(sdkName); }
NetWork& VexoSDK::Net() { return sdkParts.network(); }

void VexoSDK::Initialize(const std::string& cfg, bool isLua, const std::function<void()>& action) {
  const std::string line = std::string("[SDK]:[VexoSDK] 启动VexoSDK,") + (_hasRun ? "切换启动" : "初始启动");
  Debuger::Log(line);
  try {
    Run(cfg, isLua);
    Debuger::Log(line + " Finish: " + ConfigManager::Instance().SDKVersion);
    _hasRun = true;
  } catch (const std::exception& failure) {
    LogError(std::string("VexoSDK StartUp error") + failure.what());
  }
  try {
    if (action) action();
  } catch (const std::exception& failure) {
    LogError(std::string("VexoSDK action error") + failure.what());
  }
}

void VexoSDK::Run(const std::string& pro_cfg, bool isLua) {
  ConfigManager& config = ConfigManager::Instance();
  config.OnInit();
  if (config.logType != -1) Debuger::SetLogType(Debuger::LogType(config.logType));

  const auto cfg = std::make_shared<SDKPlatCfg>(BaseGameSDK::ParseConfig(pro_cfg));
  DomainManager::Instance().SetDomain(TextOf(cfg->gameId));
  AreaManager::Instance().SetArea(TextOf(config.GetGameArea(cfg->gameId)));
  GamePlat().Init(cfg);
  App::SetCfg(cfg);
  if (isLua) RegisterFrameWork("LuaFramework.Lua_Main");
}

void VexoSDK::StartUpFrameWork() {
  for (auto& [name, started] : _modules) {
    const auto* add = sdkParts.frameworks.Find(name);
    Debuger::Log("[SDK]:[VexoSDK] -> init module " + name + (add ? " success!" : " faild!"));
    if (!add) continue;
    started = true;
    if (auto* framework = dynamic_cast<IFramework*>((*add)(*vexosdkObject->node))) {
      framework->Initialize();
      framework->AddFramework([this](const std::type_info& type, std::shared_ptr<void> object) {
        _framework.Add(type, std::move(object));
      });
    }
  }
}
