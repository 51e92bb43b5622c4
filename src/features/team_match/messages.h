#pragma once
// The server's notices about the team match: their events and their handlers.

#include <span>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_teamMatchAddScore;
struct Rsp_teamMatchIntoGroup;
}  // namespace PlatEvent

struct PlatHandler;

struct RspTeamMatchAddScore {
  msg::Sub<PlatEvent::Rsp_teamMatchAddScore> msg;
};

struct RspTeamMatchIntoGroup {
  msg::Sub<PlatEvent::Rsp_teamMatchIntoGroup> msg;
};

std::span<const PlatHandler> TeamMatchAnswers();
