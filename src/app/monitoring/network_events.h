#pragma once
// Events about the device's own network, whether or not the server can be reached.

// Sent when the device's own network comes back (`ret` is true) or is lost (`ret` is false).
struct NetConnectSelfEvent {
  bool ret = false;
};
// Sent in addition to NetConnectSelfEvent when the device's network is lost.
struct NetDisConnectSelfEvent {};
