#pragma once
// What the SDK's core uses of the libraries above it. The program fills this in before the SDK starts; what is missing
// is left out.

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
  std::span<const ModuleClass> modules;  // in the order in which they are made: the game's nets, then the SDK's own

  std::function<NetWork&()> network;
  std::function<void()> endNetwork;  // closes and disposes it, when the application ends

  std::function<void()> initHttpClient;
  std::function<void(BaseHttpClient::Call call)> request = BaseHttpClient::Request;  // by the SDK's own client

  // The server's clock in seconds since 1970; the device's until there is one.
  std::function<std::int64_t()> serverTime = [] { return SDK::Timer::GetTimeStamp(false); };

  std::function<void(Node& root)> addBundleLoader;  // to the SDK's persistent node

  // Add-on frameworks for scripting, by their full names: each adds its component to the node.
  SlotMap<std::string, std::function<Component*(Node& node)>> frameworks;
};
inline SdkParts sdkParts;
