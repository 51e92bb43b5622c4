#pragma once
// Functions that the SDK's core needs from other libraries. The program can set them before the SDK starts.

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
  // All modules, in the order in which they are made: first the game's network classes, then the SDK's own modules.
  std::span<const ModuleClass> modules;

  std::function<NetWork&()> network;
  std::function<void()> endNetwork;  // called when the application ends; closes the network

  std::function<void()> initHttpClient;
  // Sends a web request. Until the SDK's own client is set, uses the base SDK's client.
  std::function<void(BaseHttpClient::Call call)> request = BaseHttpClient::Request;

  // The server's time in Unix seconds. Before the login, this is the device's time.
  std::function<std::int64_t()> serverTime = [] { return SDK::Timer::GetTimeStamp(false); };

  std::function<void(Node& root)> addBundleLoader;  // adds the loader of bundles to the SDK's node

  // Optional frameworks for scripting, by their full names. Each function adds the framework's component to the node.
  SlotMap<std::string, std::function<Component*(Node& node)>> frameworks;
};
inline SdkParts sdkParts;
