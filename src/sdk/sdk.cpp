#include "sdk/sdk.h"

#include "sdk/modules/gfw_error_msg.h"
#include "sdk/modules/gfw_game_cfg.h"
#include "sdk/modules/gfw_game_private.h"
#include "sdk/modules/gfw_game_web_mgr.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/modules/gfw_normal_msg.h"
#include "sdk/modules/gfw_play_control_video.h"
#include "sdk/modules/gfw_qh_key.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/modules/gfw_shop_item.h"
#include "sdk/modules/gfw_table.h"
#include "sdk/modules/gfw_user.h"
#include "sdk/modules/gfw_xz.h"
#include "sdk/modules/gfw_xz_task.h"
#include "sdk/net/http_client.h"
#include "sdk/net/link_host.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"
#include "startup/sdk/sdk_parts.h"

namespace {

// The SDK's modules. They are created in this order, and also receive messages and notices in this order.
constexpr ModuleClass kModules[] = {
    ModuleOf<GFW_PlayControlVideo>("FrameWork.Scripts.Module.GFW_PlayControlVideo"),
    ModuleOf<GFW_NativeXz>("FrameWork.Scripts.Module.GFW_NativeXz"),
    ModuleOf<GFW_NormalMsg>("FrameWork.Scripts.Module.GFW_NormalMsg"),
    ModuleOf<GFW_ShopItem>("FrameWork.Scripts.Module.GFW_ShopItem"),
    ModuleOf<GFW_ErrorMsg>("FrameWork.Scripts.Module.GFW_ErrorMsg"),
    ModuleOf<GFW_User>("FrameWork.Scripts.Module.GFW_User"),
    ModuleOf<GFW_GameCfg>("FrameWork.Scripts.Module.GFW_GameCfg"),
    ModuleOf<GFW_QHKey>("FrameWork.Scripts.Module.GFW_QHKey"),
    ModuleOf<GFW_Report>("FrameWork.Scripts.Module.GFW_Report"),
    ModuleOf<GFW_GameWEBMgr>("FrameWork.Scripts.Module.GFW_GameWEBMgr"),
    ModuleOf<GFW_GamePrivate>("FrameWork.Scripts.Module.GFW_GamePrivate"),
    ModuleOf<GFW_XzTask>("FrameWork.Scripts.Module.GFW_XzTask"),
    ModuleOf<GFW_Xz>("FrameWork.Scripts.Module.GFW_Xz"),
    ModuleOf<GFW_Table>("FrameWork.Scripts.Module.GFW_Table"),
    ModuleOf<GFW_Login>("FrameWork.Scripts.Module.GFW_Login"),
};

}  // namespace

void UseSdk(std::vector<ModuleClass> nets) {
  static std::vector<ModuleClass> modules;
  modules = std::move(nets);
  modules.insert(modules.end(), std::begin(kModules), std::end(kModules));
  sdkParts.modules = modules;
  sdkParts.network = []() -> NetWork& { return NetWork::Instance(); };
  sdkParts.endNetwork = [] {
    NetWork::Instance().Close();
    NetWork::Instance().Dispose();
  };
  sdkParts.initHttpClient = HttpClient::initHttpClient;
  sdkParts.request = HttpClient::Request;

  linkHost.gameId = [] { return GameSDK::GamePlat().GameId(); };
  linkHost.socketType = [] { return ConfigManager::Instance().SocketType; };
  linkHost.checkGamePrivateTopId = [](std::int32_t cmdId, std::string_view body) {
    return GameSDK::ModuleMgr().Module<GFW_GamePrivate>().CheckGamePrivateTopID(cmdId, body);
  };
  linkHost.checkGameTopId = [](std::int32_t cmdId, std::string_view body) {
    return GameSDK::ModuleMgr().Module<GFW_Table>().CheckGameTopID(cmdId, body);
  };
}
