#pragma once
// Requests to the server about the lounge, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqGetUserLoungeInfo();
void ReqCheckClientHall();

std::span<const PlatHandler> LoungeAnswers();
