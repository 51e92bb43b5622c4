#include "sdk/modules/gfw_qh_key.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/time.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/net/http_client.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;
using SDK::Util;

void GFW_QHKey::OnPlatEventLoginBack(std::int32_t code, const std::string&) {
  if (code == 1) ReqQHKey();
}

void GFW_QHKey::ReqQHKey() {
  Log->Log("[SDK]:[QHKey] -> get qhkey");
  const std::string url = GameSDK::GamePlat().GetRealUrlByBaseInfo("gameUnifySw");
  Log->LogDebug("qhkey -> req url = " + WebSender::WithoutQuery(url));
  startTime = Time::RealNow();
  const auto read = [this](const HttpClient::WebData& data) {
    auto answer = std::make_shared<ordered_json>();
    Log->LogDebug("qhkey -> data : " + MaskSecrets(data.msg));
    if (data.isSuccess) *answer = ForeignJson(data.msg);
    if (Util::JsonData(*answer, "ret", -1) != 0) {
      Log->Log("qhkey -> get faild");
      answer = nullptr;
    }
    ReqQHKeyBack(std::move(answer));
  };
  HttpClient::Request({.url = url, .webCallBack = read, .isEncrypt = true});
}

void GFW_QHKey::ReqQHKeyBack(std::shared_ptr<ordered_json> answer) {
  if (answer) DataModel().CacheQHKey = answer;
  Module<GFW_Report>().SendQhKeyResult("qhKeyResult", answer ? 1 : -1, float(Time::RealNow() - startTime));
  gfw_QHKeyHandle(answer != nullptr, answer.get());
}

std::string GFW_QHKey::GetQHByKey(const std::string& key) {
  const auto& answer = DataModel().CacheQHKey;
  return answer ? Util::JsonData(*answer, key, "") : "";
}
