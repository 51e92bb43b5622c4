#pragma once
// Web requests of the base SDK. Main thread only.

#include "startup/web_roads.h"

struct BaseHttpClient {
  using WebData = WebRoads::WebData;
  using WebCallBack = WebRoads::WebCallBack;
  using Call = WebRoads::Call;

  static void initHttpClient();    // once, after BaseVexoGamePlat::Init
  static void Request(Call call);  // the result comes in a later frame
};
