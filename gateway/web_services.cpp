#include "gateway/web_services.h"

#include <nlohmann/json.hpp>

#include "engine/native_layer.h"

using nlohmann::ordered_json;

WebServices::WebServices(int port)
    : server_(
          [this](const WebCall& call) {
            std::lock_guard guard(lock_);
            const auto answer = answers_.find(call.path);
            return answer == answers_.end() ? WebAnswer{.status = 404} : answer->second();
          },
          port) {
  SetGateways({{"127.0.0.1", 9001}});
  SetAnswer("/switches", ordered_json{{"ret", 0}});
  SetAnswer("/weblogin", ordered_json{{"ret", 1}, {"data", ordered_json::object()}});
  SetAnswer("/v3/wap/user/getCode", ordered_json{{"ret", 1}, {"msg", "1234"}});
  SetAnswer("/v3/uroute/login/mobile",
            ordered_json{{"ret", 1}, {"userId", "123457"}, {"nickName", "Phone"}, {"key", "phone"}, {"icon", 1}});
}

void WebServices::ServeTheGame() const {
  constexpr int kGetDomains = 142;
  NativeLayer::SetAction(kGetDomains,
                         [domains = ordered_json{{{"domain", Host()}}}.dump()](const NativeCall&) { return domains; });
}

std::string WebServices::Host() const { return "127.0.0.1:" + std::to_string(server_.Port()); }

void WebServices::SetAnswer(const std::string& path, std::function<WebAnswer()> answer) {
  std::lock_guard guard(lock_);
  answers_[path] = std::move(answer);
}
void WebServices::SetAnswer(const std::string& path, WebAnswer answer) {
  SetAnswer(path, [answer = std::move(answer)] { return answer; });
}
void WebServices::SetAnswer(const std::string& path, const ordered_json& answer) {
  SetAnswer(path, WebAnswer{.body = answer.dump()});
}

void WebServices::SetGateways(const std::vector<std::pair<std::string, int>>& gateways) {
  ordered_json list = ordered_json::array();
  for (const auto& [ip, port] : gateways) list.push_back({{"ip", ip}, {"port", port}});
  SetAnswer("/gateways", ordered_json{{"ret", 1}, {"gwayList", list}});
}

std::vector<WebCall> WebServices::Calls(const std::string& path) const {
  std::vector<WebCall> calls = server_.Calls();
  std::erase_if(calls, [&](const WebCall& call) { return call.path != path; });
  return calls;
}
