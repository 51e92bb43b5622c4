#pragma once
// Functions of other libraries that the connection to the gateway needs. Set at start-up, or by tests.

#include <functional>
#include <memory>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket;

struct LinkHost {
  std::function<std::int32_t()> gameId = [] { return 0; };
  std::function<std::int32_t()> socketType = [] { return 0; };  // 1: TCP, 2: ws, others: wss

  // Published once a frame with the frame's length in game seconds.
  Notice<float> onUpdate;

  // True if a message may be delivered during a pause. `body` is its envelope, of command 320 or 302.
  std::function<bool(std::int32_t cmdId, std::string_view body)> checkGamePrivateTopId, checkGameTopId;

  // Creates the connection to a gateway inside the program; empty: sockets are used.
  std::function<std::shared_ptr<BaseUDSocket>()> makeSocket;
};

inline LinkHost linkHost;
