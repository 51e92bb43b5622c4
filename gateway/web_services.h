#pragma once
// The stand-in for the game's web services. By default, it replies to these paths, with JSON:
//
//   /gateways  list of gateways            /v3/wap/user/getCode        a code for the login by phone
//   /switches  empty settings              /v3/uroute/login/mobile     the login by phone
//   /weblogin  empty data of the player

#include <map>
#include <mutex>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/web_server.h"

class WebServices {
 public:
  explicit WebServices(int port = 0);  // 0 takes any free port

  // Makes the phone's native layer tell the game to use this server.
  void ServeTheGame() const;
  std::string Host() const;  // "127.0.0.1:PORT"

  // Replaces the reply to a path. May be called on any thread.
  void SetAnswer(const std::string& path, WebAnswer answer);
  void SetAnswer(const std::string& path, const nlohmann::ordered_json& answer);
  void SetAnswer(const std::string& path, std::function<WebAnswer()> answer);  // called for each request, on its thread
  void SetGateways(const std::vector<std::pair<std::string, int>>& gateways);

  // Returns the latest calls of that path, the oldest first.
  std::vector<WebCall> Calls(const std::string& path) const;

 private:
  std::mutex lock_;
  std::map<std::string, std::function<WebAnswer()>> answers_;
  WebServer server_;
};
