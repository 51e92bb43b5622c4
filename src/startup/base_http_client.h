#pragma once
// Web requests of the base SDK. Main thread only.

#include "startup/web_sender.h"

struct BaseHttpClient {
  using WebData = WebSender::WebData;
  using WebCallBack = WebSender::WebCallBack;
  using Call = WebSender::Call;

  static void initHttpClient();    // to be called once, after BaseVexoGamePlat::Init
  static void Request(Call call);  // sends a request; its callback is called in a later frame
};
