#pragma once
// Handlers of the server's replies and notices. Each feature adds its own.

#include <span>
#include <string_view>

struct PlatHandler {
  int cmdId;
  void (*handle)(std::string_view body);
  // True if the game sends the request again after a disconnect, in case the reply was lost.
  bool isResent = false;
};
inline constexpr bool kResend = true;

// Time-out for replies, in seconds: enough time to reconnect and log in again.
inline constexpr double kResponseTimeout = 25;

void AddPlatHandlers(std::span<const PlatHandler> rows);
const PlatHandler* FindPlatHandler(int cmdId);  // returns null if no feature handles this command
