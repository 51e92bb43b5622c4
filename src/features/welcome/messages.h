#pragma once
// What the game asks the platform about the welcome week, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqCollectNewbieMF(int colDay, int missionID);

std::span<const PlatHandler> WelcomeAnswers();
