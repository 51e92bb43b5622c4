#pragma once
// Sends web requests for the SDK and its modules. Main thread only.

#include "base/slot_map.h"
#include "startup/base_http_client.h"

struct HttpClient {
  using WebData = BaseHttpClient::WebData;
  using WebCallBack = BaseHttpClient::WebCallBack;
  using Call = BaseHttpClient::Call;

  static void initHttpClient();  // to be called once, before the first request

  // Sends a request. Two equal requests at the same time share one reply, except for encrypted ones.
  static void Request(Call call);
  static void PostRequest(const std::string& url, const SlotMap<std::string, std::string>& param,
                          WebCallBack webCallBack);
};
