#pragma once
// Sends web requests. There are two ways: directly, or through the phone's native layer, which encrypts them. Main
// thread only.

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
    std::string msg;        // body of the reply
    std::string statedesc;  // text of the error
    std::string param;      // `param` of the request; empty if the native layer sent the request
  };
  using WebCallBack = std::function<void(const WebData& data)>;

  struct Call {
    std::string url;
    std::string param;  // fields such as "a=1&b=2"; for "POST", the request's body
    WebCallBack webCallBack;
    std::string type = "GET";  // "GET" or "POST"
    std::string contentType;
    bool isEncrypt = false;  // true: the request is encrypted and sent by the native layer
    bool isEncode = false;   // true: the values in the query are URL-encoded before sending
  };

  // Sends a request without the native layer. If an equal request is in progress, both callers get its reply.
  void Plain(const Call& call);

  // Sends a request through the native layer. The native layer's replies have to be passed to OnNativeAnswer.
  void Native(Call call);
  void OnNativeAnswer(const std::string& method, std::int32_t code, const std::string& msg);

  static std::string WithoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }

 private:
  void Finish(const Call& call, const std::string& key, const WebRequest& request);
  Task<> GiveUp(std::string key);
  WebCallBack Take(const std::string& key);

  // Further callers of each request that is in progress. They get the same reply.
  SlotMap<std::string, std::vector<WebCallBack>> underWay_;
  // Callers that wait for the native layer. The key is the request's address, "|", and a number that is new for each
  // request.
  SlotMap<std::string, WebCallBack> native_;
};
