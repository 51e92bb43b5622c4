#pragma once
// Functions and modules of other libraries that the SDK's core needs. The program sets them before the SDK starts; the
// core skips those that aren't set.

#include <functional>
#include <span>
#include <string>

#include "base/util.h"
#include "startup/base_http_client.h"
#include "startup/sdk/module_manager.h"

class Component;
class NetWork;
class Node;

struct SdkParts {
  std::span<const ModuleClass> modules;  // in order of creation: the game's nets, then the SDK's own

  std::function<NetWork&()> network;
  std::function<void()> endNetwork;  // closes and disposes the network when the application ends

  std::function<void()> initHttpClient;
  std::function<void(BaseHttpClient::Call call)> request = BaseHttpClient::Request;  // replaced by the SDK's client

  // The server's time in Unix seconds; the device's time before the login.
  std::function<std::int64_t()> serverTime = [] { return SDK::Timer::GetTimeStamp(false); };

  std::function<void(Node& root)> addBundleLoader;  // adds the loader of bundles to the SDK's persistent node

  // Add-on frameworks for scripting, by their full names: each adds its component to the node.
  SlotMap<std::string, std::function<Component*(Node& node)>> frameworks;
};
inline SdkParts sdkParts;
