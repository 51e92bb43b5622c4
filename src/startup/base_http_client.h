#pragma once
// Web requests of the base SDK. Main thread only.

#include <functional>
#include <string>

struct BaseHttpClient {
  struct WebData {
    bool isSuccess = false;
    std::string msg;        // the answer's body
    std::string statedesc;  // why it failed
    std::string param;      // as the caller gave it
  };
  using WebCallBack = std::function<void(const WebData& data)>;

  struct Call {
    std::string url;
    std::string param;  // "a=1&b=2"; of a POST, its body
    WebCallBack webCallBack;
    std::string type = "GET";  // or "POST"
    std::string contentType;
    bool isEncrypt = false;  // the native layer makes the request
    bool isEncode = false;   // the query's values are written for the web
  };

  static void initHttpClient();  // once, after the platform bridge
  // The same request, asked for again while it is under way, goes out once, and each caller gets the result.
  static void Request(Call call);
};
