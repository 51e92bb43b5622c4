#pragma once
// What the capsule machine's panels are opened with.

#include "api/shop.h"

struct UIShopGashaponData : UIPanelData {
  std::function<void()> callback;  // when it has shown all
  bool reLogin = false;            // an offer that he left open
  bool isBuy = false;              // it was bought while the panel was closed
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
