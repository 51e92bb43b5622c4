#pragma once
// The server's notices about the pyramid: their events and their handlers.

#include <span>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_PyramidAddPoint;
}

struct PlatHandler;

struct RspPyramidAddPointEvent {
  msg::Sub<PlatEvent::Rsp_PyramidAddPoint> msg;
};

std::span<const PlatHandler> PyramidAnswers();
