#pragma once
// Sends web requests in two ways: directly, or encrypted by the native layer. Main thread only.

#include <functional>
#include <string>
#include <vector>

#include "base/slot_map.h"
#include "engine/task.h"

class WebRequest;

class WebSender {
 public:
  struct WebData {
    bool isSuccess = false;
    std::string msg;        // the reply's body
    std::string statedesc;  // the error
    std::string param;      // the request's `param`; empty after Native
  };
  using WebCallBack = std::function<void(const WebData& data)>;

  struct Call {
    std::string url;
    std::string param;  // "a=1&b=2"; for a POST, its body
    WebCallBack webCallBack;
    std::string type = "GET";  // or "POST"
    std::string contentType;
    bool isEncrypt = false;  // true: the native layer sends the request, encrypted
    bool isEncode = false;   // true: the query's values aren't URL-encoded yet
  };

  // Sends a request directly. If the same one is in progress, both callers get its result.
  void Plain(const Call& call);

  // Sends a request by the native layer, whose replies have to be passed to OnNativeAnswer.
  void Native(Call call);
  void OnNativeAnswer(const std::string& method, std::int32_t code, const std::string& msg);

  static std::string WithoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }

 private:
  void Finish(const Call& call, const std::string& key, const WebRequest& request);
  Task<> GiveUp(std::string key);
  WebCallBack Take(const std::string& key);

  SlotMap<std::string, std::vector<WebCallBack>> underWay_;  // further callers of requests in progress
  SlotMap<std::string, WebCallBack> native_;                 // by address and tag
};
