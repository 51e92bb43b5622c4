#pragma once
// Values and functions that the connection to the gateway needs from other libraries. They are set at start-up, or by
// tests.

#include <functional>
#include <memory>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket;

struct LinkHost {
  std::function<std::int32_t()> gameId = [] { return 0; };
  std::function<std::int32_t()> socketType = [] { return 0; };  // 1: TCP; 2: websocket; others: websocket over TLS

  // Published once a frame. The argument is the frame's duration in seconds of game time.
  Notice<float> onUpdate;

  // These functions return true for messages that are delivered even during a pause: lobby messages (command 320) and
  // game messages (302).
  std::function<bool(std::int32_t cmdId, std::string_view body)> checkGamePrivateTopId, checkGameTopId;

  // Makes the connection to a gateway inside this program. If empty, the game connects by sockets.
  std::function<std::shared_ptr<BaseUDSocket>()> makeSocket;
};

inline LinkHost linkHost;
