#pragma once
// Web requests of the SDK and its modules. Main thread only.

#include "base/slot_map.h"
#include "startup/base_http_client.h"

struct HttpClient {
  using WebData = BaseHttpClient::WebData;
  using WebCallBack = BaseHttpClient::WebCallBack;
  using Call = BaseHttpClient::Call;

  static void initHttpClient();  // once, before the first request

  // The same request, asked for again while it is under way, goes out once, and each caller gets the result. Whether
  // one that asks for it is really encrypted depends on the settings and on the address.
  static void Request(Call call);
  static void PostRequest(const std::string& url, const SlotMap<std::string, std::string>& param,
                          WebCallBack webCallBack);
};
