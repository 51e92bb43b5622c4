#include "sdk/modules/gfw_game_web_mgr.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "base/util.h"
#include "sdk/net/http_client.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;

void GFW_GameWEBMgr::OnPlatEventLoginBack(std::int32_t code, const std::string&) {
  if (code == 1) LoginGameWeb();
}

void GFW_GameWEBMgr::LoginGameWeb() {
  Log->Log("[SDK]:[GameWEB] -> login gameweb");
  const std::string url = GameSDK::GamePlat().GetRealUrlByBaseInfo("gamewebLogin");
  Log->LogDebug("[SDK]:[GameWEB] -> req url = " + WebSender::WithoutQuery(url));
  const auto read = [this](const HttpClient::WebData& data) {
    const ordered_json answer = ForeignJson(data.msg);
    LoginGameWebBack(data.isSuccess && SDK::Util::JsonData(answer, "ret", 0) == 1, answer);
  };
  HttpClient::Request({.url = url, .webCallBack = read, .isEncrypt = true});
}

// Handles the reply. Only its success is logged, because the reply may contain the player's secrets.
void GFW_GameWEBMgr::LoginGameWebBack(bool success, const ordered_json& answer) {
  Log->LogDebugFormat("[SDK]:[GameWEB] -> login result : {0}", {success});
  const bool hasData = success && answer.contains("data");
  gfw_loginGameWebHandle(success, hasData ? &answer["data"] : nullptr);
}
