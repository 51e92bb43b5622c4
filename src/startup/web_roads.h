#pragma once
// The two roads of a web request: the game makes it itself, or the native layer makes it, encrypted. Main thread only.

#include <functional>
#include <string>
#include <vector>

#include "base/slot_map.h"
#include "engine/task.h"

class WebRequest;

class WebRoads {
 public:
  struct WebData {
    bool isSuccess = false;
    std::string msg;        // the answer's body
    std::string statedesc;  // why it failed
    std::string param;      // as the caller gave it; not from the native layer
  };
  using WebCallBack = std::function<void(const WebData& data)>;

  struct Call {
    std::string url;
    std::string param;  // "a=1&b=2"; of a POST, its body
    WebCallBack webCallBack;
    std::string type = "GET";  // or "POST"
    std::string contentType;
    bool isEncrypt = false;  // the native layer shall make it
    bool isEncode = false;   // the query's values are yet to be written for the web
  };

  // The same request, asked for again while it is under way, goes out once, and each caller gets the result.
  void Plain(const Call& call);

  // The native layer's answers have to be handed in.
  void Native(Call call);
  void OnNativeAnswer(const std::string& method, std::int32_t code, const std::string& msg);

  static std::string WithoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }

 private:
  void Finish(const Call& call, const std::string& key, const WebRequest& request);
  Task<> GiveUp(std::string key);
  WebCallBack Take(const std::string& key);

  SlotMap<std::string, std::vector<WebCallBack>> underWay_;  // who asked for the same meanwhile
  SlotMap<std::string, WebCallBack> native_;                 // by address and tag
};
