#include "startup/web_sender.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/main_thread.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/time.h"
#include "engine/web.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/plat_action_id.h"

using nlohmann::ordered_json;

namespace {

constexpr double kTimeOut = 10;
constexpr double kNativeTimeOut = 30;
constexpr std::int32_t kNativeRequest = 410;
constexpr const char* kFailed = "[SDK]:[Http] -> 网络请求失败,url = {0},error = {1}";

// URL-encodes the values in an address's query. A value must not contain "=", because the text after it would be lost.
std::string EncodeQuery(const std::string& url) {
  const std::size_t query = url.find('?');
  if (query == url.npos) return url;
  std::string encoded = url.substr(0, query + 1);
  for (const std::string& piece : Split(std::string_view(url).substr(query + 1), '&')) {
    const auto parts = Split(piece, '=');
    encoded += parts[0];
    if (parts.size() > 1) encoded += "=" + ReplaceAll(Web::Escape(parts[1]), "%20", "+");
    encoded += "&";
  }
  return encoded;
}

// Adds the pairs of a query such as "a=1&b=2", unless their name exists already. Skips a pair whose value contains "=".
void AddPairs(ordered_json& pairs, std::string_view text) {
  for (const std::string& piece : Split(text, '&'))
    if (const auto parts = Split(piece, '='); parts.size() == 2) pairs.emplace(parts[0], parts[1]);
}

std::int32_t NewTag() {
  static std::mt19937 chance;
  return std::uniform_int_distribution<std::int32_t>(10'000'000, 99'999'998)(chance);
}

}  // namespace

void WebSender::Plain(const Call& call) {
  if (call.url.starts_with('?')) {
    if (call.webCallBack) call.webCallBack({.param = call.param});
    return;
  }
  WebOptions options{.method = call.type, .timeOut = kTimeOut};
  if (call.type == "POST") options.body = call.param;
  if (!call.contentType.empty()) options.headers.emplace_back("Content-Type", call.contentType);

  const std::string key = call.type + " " + call.url + " " + options.body;
  if (auto* others = underWay_.Find(key)) {
    Debuger::Log("[SDK]:[Http] -> 请求已存在,放弃本次请求 " + WithoutQuery(call.url));
    others->push_back(call.webCallBack);
    return;
  }
  underWay_.Add(key, {});
  try {
    const auto request = Web::Send(call.isEncode ? EncodeQuery(call.url) : call.url, std::move(options));
    request->OnDone([this, call, key, request = request.get()] { Finish(call, key, *request); });
  } catch (const std::exception& failure) {
    Debuger::LogError(std::string("http error :") + failure.what());
    underWay_.Remove(key);
  }
}

void WebSender::Finish(const Call& call, const std::string& key, const WebRequest& request) {
  const auto others = underWay_.Get(key);
  underWay_.Remove(key);
  WebData data{.isSuccess = !request.Failed(), .statedesc = request.Error(), .param = call.param};
  if (data.isSuccess)
    data.msg = request.Body();
  else
    Debuger::LogFormat(kFailed, {WithoutQuery(call.url), data.statedesc});
  for (const WebCallBack& other : others)
    if (other) Common::ChildThreadCall([other, data] { other(data); });
  if (call.webCallBack) call.webCallBack(data);
}

void WebSender::Native(Call call) {
  ordered_json param = ordered_json::object();
  AddPairs(param, call.param);
  const std::string url = WithoutQuery(call.url);
  if (call.type == "GET" && url.size() < call.url.size()) AddPairs(param, call.url.substr(url.size() + 1));

  const std::int32_t tag = NewTag();
  const std::string key = url + "|" + TextOf(tag);
  native_.Set(key, std::move(call.webCallBack));
  const std::string text = ordered_json{{"url", url}, {"urlTag", tag}, {"param", param}}.dump(
      -1, ' ', false, ordered_json::error_handler_t::replace);
  Debuger::Log("[SDK]:[Http] -> 请求参数   " + key + "  " + MaskSecrets(text));
  BaseVexoGamePlat::GetInstance().DoAction(kNativeRequest, text);
  Debuger::Log("[SDK]:[Http] -> 请求参数  DoAction end");
  GiveUp(key).Detach();
}

void WebSender::OnNativeAnswer(const std::string& method, std::int32_t code, const std::string& msg) {
  if (method != "action" || code != platActionID::eventEncryptResult) return;
  const ordered_json answer = ForeignJson(msg);
  const std::string key = SDK::Util::JsonData(answer, "url", "") + "|" + SDK::Util::JsonData(answer, "urlTag", "");
  if (const WebCallBack call = Take(key))
    call({.isSuccess = SDK::Util::JsonData(answer, "state", 0) == 1, .msg = SDK::Util::JsonData(answer, "data", "")});
}

// Reports an error to the caller if the native layer hasn't replied in time.
Task<> WebSender::GiveUp(std::string key) {
  co_await RealSeconds(kNativeTimeOut);
  const WebCallBack call = Take(key);
  if (!call) co_return;
  const std::string why = "no answer from the native layer";
  Debuger::LogFormat(kFailed, {key, why});
  call({.statedesc = why});
}

WebSender::WebCallBack WebSender::Take(const std::string& key) {
  WebCallBack call = native_.Get(key);
  native_.Remove(key);
  return call;
}
