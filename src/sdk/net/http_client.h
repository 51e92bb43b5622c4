#pragma once
// Sends web requests for the SDK and its modules. Main thread only.

#include "base/slot_map.h"
#include "startup/base_http_client.h"

struct HttpClient {
  using WebData = BaseHttpClient::WebData;
  using WebCallBack = BaseHttpClient::WebCallBack;
  using Call = BaseHttpClient::Call;

  static void initHttpClient();  // to be called once, before the first request

  // Sends a request. If the same request is in progress already and isn't encrypted, it isn't sent again: both callers
  // get its result. Some addresses are never encrypted, whatever `isEncrypt` is; a setting can turn off all encryption.
  static void Request(Call call);
  static void PostRequest(const std::string& url, const SlotMap<std::string, std::string>& param,
                          WebCallBack webCallBack);
};
