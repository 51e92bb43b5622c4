#pragma once
// Requests to the server about the welcome week, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCollectNewbieMF(int colDay, int missionID);

std::span<const PlatHandler> WelcomeAnswers();
