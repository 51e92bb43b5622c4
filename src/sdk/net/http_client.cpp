#include "sdk/net/http_client.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/web.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"

namespace {

WebSender sender;

bool MayEncrypt(const std::string& url) {
  const auto holds = [&](const char* part) { return url.find(part) != url.npos; };
  return ConfigManager::Instance().IsHttpEncrypt && !url.ends_with(".txt") && !url.ends_with(".json") &&
         (!holds("activity") || holds("/v4/"));
}

}  // namespace

void HttpClient::initHttpClient() {
  Debuger::Log("[SDK]:[Http] -> HttpClient 初始化");
  GameSDK::GamePlat().gamePlatEvent.Add([](const std::string& method, std::int32_t code, const std::string& data) {
    sender.OnNativeAnswer(method, code, data);
  });
}

void HttpClient::Request(Call call) {
  Debuger::LogFormat("Http Request {0}  isEncrypt  {1}", {WebSender::WithoutQuery(call.url), call.isEncrypt});
  if (call.url.empty()) return Debuger::Log("[SDK]:[Http] -> url is null");
  if (call.url.starts_with("http://") && GameSDK::GamePlat().IsOverseas())
    call.url = ReplaceAll(call.url, "http://", "https://");
  call.isEncode = true;
  if (call.isEncrypt && MayEncrypt(call.url))
    sender.Native(std::move(call));
  else
    sender.Plain(call);
}

void HttpClient::PostRequest(const std::string& url, const SlotMap<std::string, std::string>& param,
                             WebCallBack webCallBack) {
  constexpr double kTimeOut = 10;
  WebFields form;
  nlohmann::ordered_json all = nlohmann::ordered_json::object();
  for (const auto& [name, value] : param) {
    if (!value.empty()) form.emplace_back(name, value);
    all[name] = value;
  }
  const auto request = Web::PostForm(url, form, kTimeOut);
  request->OnDone([request = request.get(), param = all.dump(), webCallBack = std::move(webCallBack)] {
    const bool success = !request->Failed();
    if (!success) LogError(request->Error());
    if (webCallBack) webCallBack({success, success ? request->Body() : request->Error(), {}, param});
  });
}
