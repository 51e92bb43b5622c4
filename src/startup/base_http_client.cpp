#include "startup/base_http_client.h"

#include "base/debuger.h"
#include "base/secrets.h"
#include "startup/base_vexo_game_plat.h"

namespace {
WebSender sender;
}

void BaseHttpClient::initHttpClient() {
  Debuger::Log("[SDK]:[BaseHttp] -> BaseHttpClient 初始化");
  BaseVexoGamePlat::GetInstance().baseVexoCamePlatEvent.Add(
      [](const std::string& method, std::int32_t code, const std::string& msg) {
        Debuger::Log("[SDK]:[BaseHttp] -> baseVexoCamePlatEvent event:" + method + " code:" + TextOf(code) +
                     "  msg:" + MaskSecrets(msg));
        sender.OnNativeAnswer(method, code, msg);
      });
}

void BaseHttpClient::Request(Call call) {
  Debuger::Log("BaseHttp Request " + MaskSecrets(call.url) + "  param  " + MaskSecrets(call.param) + " isEncrypt " +
               TextOf(call.isEncrypt));
  if (call.url.empty()) return Debuger::Log("[SDK]:[Http] -> url is null");
  if (call.url.starts_with("http://") && BaseVexoGamePlat::GetInstance().IsOverseas())
    call.url = ReplaceAll(call.url, "http://", "https://");
  const auto holds = [&](const char* part) { return call.url.find(part) != call.url.npos; };
  if (call.isEncrypt && (!holds("activity") || holds("/v4/")))
    sender.Native(std::move(call));
  else
    sender.Plain(call);
}
