#include "sdk/net/conn_server.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/util.h"
#include "engine/random.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/net/http_client.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;
using SDK::Util;

namespace {

GFW_Report& Report() { return BaseModule::Module<GFW_Report>(); }
std::int64_t NowMillis() { return SDK::Timer::GetTimeStamp(true); }

}  // namespace

void ConnServer::GetIP(Action cb) {
  if (serverList.empty())
    ReqConnList(std::move(cb));
  else
    SetIP(cb);
}

void ConnServer::ReqConnList(Action cb) {
  constexpr const char* kService = "connServerCfg";
  BaseGamePlat& plat = GameSDK::GamePlat();
  Report().SendLoginStep(SDK_LOGIN_STEP::req_get_remote_config);
  const bool known = !plat.GetUrl(kService).empty();
  Report().SendLoginStep(SDK_LOGIN_STEP::get_remote_config_ret, {known ? 0 : -1, NowMillis()});
  if (!known) Debuger::LogError("conn -> conn url is null");

  // GetRealUrlByBaseInfo adds the common query already, but the service expects it a second time after the "?".
  const std::string url =
      FormatText("{0}?{1}&connversion=2&svrType=1&socketType={2}", plat.GetRealUrlByBaseInfo(kService),
                 plat.RealBaseUrl(), ConfigManager::Instance().SocketType);
  Debuger::Log("conn -> conn url is " + WebSender::WithoutQuery(url));
  Report().SendLoginStep(SDK_LOGIN_STEP::req_get_conn, {0, NowMillis()});
  const auto read = [self = Ref(this), cb = std::move(cb)](const HttpClient::WebData& data) {
    if (!self) return;
    if (data.isSuccess) self->ReadList(data.msg);
    if (self->serverList.empty()) self->UseDefaultList();
    self->Shuffle();
    self->SetIP(cb);
  };
  HttpClient::Request({.url = url, .webCallBack = read, .isEncrypt = true});
}

void ConnServer::ReadList(const std::string& answer) {
  Debuger::LogDebug("[SDK]:[CONN Server] -> data : " + answer);
  const ordered_json list = ForeignJson(answer);
  if (Util::JsonData(list, "ret", 0) != 1) return;
  serverList.clear();
  _currIndex = 0;
  for (const ordered_json& gateway : list.value("gwayList", ordered_json::array()))
    if (const std::string ip = Util::JsonData(gateway, "ip", ""); !ip.empty())
      serverList.push_back({ip, Util::JsonData(gateway, "port", 0)});
}

void ConnServer::UseDefaultList() {
  if (GameSDK::GamePlat().UserID() <= 0) return;
  Debuger::LogDebug("[SDK]:[CONN Server] -> use default server");
  SetDefaultIPList();
  serverList = defaultSeverList;
  Report().SendLoginStep(SDK_LOGIN_STEP::req_get_conn_local, {1, NowMillis()});
}

void ConnServer::SetDefaultIPList() {
  if (!defaultSeverList.empty()) return;
  const auto* servers = ConfigManager::Instance().GetDefaultIP(GameSDK::GamePlat().GameId());
  if (!servers) return;
  for (const auto& [ip, port] : *servers) {
    defaultSeverList.push_back({ip, port});
    Debuger::LogDebugFormat("[SDK]:[Conn Server] -> load default ip {0}:{1}", {ip, port});
  }
}

void ConnServer::Shuffle() {
  const int count = int(serverList.size());
  for (int i = 0; i < count; ++i) std::swap(serverList[Random::Int(0, count)], serverList[Random::Int(0, count)]);
}

void ConnServer::SetIP(const Action& cb) {
  ServerShard server;
  if (const auto* debug = ConfigManager::Instance().GetDebugIP(GameSDK::GamePlat().GameId());
      debug && !debug->Empty()) {
    for (const auto& [ip, port] : *debug) server = {ip, port};
    Debuger::LogDebug("[SDK]:[CONN Server] -> debug ip " + server.serverip);
  } else if (serverList.empty()) {
    Debuger::LogError("[SDK]:[CONN Server] -> get ip error,ip 为null");
  } else if (serverList.size() == 1) {
    server = serverList[0];  // a single address stays in the list, so that the service isn't asked again
  } else {
    server = serverList[_currIndex++];
    if (_currIndex == serverList.size()) {
      Debuger::Log("[SDK]:[CONN Server] -> 轮询完毕 清空");
      _currIndex = 0;
      serverList.clear();
    }
  }
  cb(server);
}
