#pragma once
// The stand-in for the web services that the game asks beside its gateway. It answers by path, with JSON:
//
//   /gateways  where the gateways are     /v3/wap/user/getCode        a code for a login by phone
//   /switches  none is set                /v3/uroute/login/mobile     that login
//   /weblogin  knows nothing of the player

#include <map>
#include <mutex>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/web_server.h"

class WebServices {
 public:
  explicit WebServices(int port = 0);  // 0: any free one

  // From now on, the phone's native layer names them as the game's domain.
  void ServeTheGame() const;
  std::string Host() const;  // "127.0.0.1:PORT"

  // In place of its own answers. From any thread.
  void SetAnswer(const std::string& path, WebAnswer answer);
  void SetAnswer(const std::string& path, const nlohmann::ordered_json& answer);
  void SetAnswer(const std::string& path, std::function<WebAnswer()> answer);  // made anew for each call, on its thread
  void SetGateways(const std::vector<std::pair<std::string, int>>& gateways);

  std::vector<WebCall> Calls(const std::string& path) const;  // of the latest 1,000 at least

 private:
  std::mutex lock_;
  std::map<std::string, std::function<WebAnswer()>> answers_;
  WebServer server_;
};
