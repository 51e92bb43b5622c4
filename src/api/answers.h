#pragma once
// Handlers of the server's replies and notices. Each feature adds its own (ui/feature_registry.h), made with
// player/plat/plat_handlers.h.

#include <span>
#include <string_view>

struct PlatHandler {
  int cmdId;
  void (*handle)(std::string_view body);
  // If the connection breaks before the reply, the request is sent again after the next login.
  bool isResent = false;
};
inline constexpr bool kResend = true;

// Time-out for replies, in seconds. By then, a dead connection has been noticed, and the game has logged in again.
inline constexpr double kResponseTimeout = 25;

void AddPlatHandlers(std::span<const PlatHandler> rows);
const PlatHandler* FindPlatHandler(int cmdId);  // none: no feature handles it
