#pragma once
// What the link to the gateway asks of the program around it. Start-up fills it in, tests set what they need.

#include <functional>
#include <memory>
#include <string_view>

#include "engine/notice.h"

class BaseUDSocket;

struct LinkHost {
  std::function<std::int32_t()> gameId = [] { return 0; };
  std::function<std::int32_t()> socketType = [] { return 0; };  // 1: TCP, 2: ws, others: wss

  // Raised once a frame with the frame's game seconds.
  Notice<float> onUpdate;

  // Which waiting messages may pass a pause: by the envelope (command 320 or 302) in the frame's body.
  std::function<bool(std::int32_t cmdId, std::string_view body)> checkGamePrivateTopId, checkGameTopId;

  // Takes the place of the sockets, for a gateway inside the program.
  std::function<std::shared_ptr<BaseUDSocket>()> makeSocket;
};

inline LinkHost linkHost;
