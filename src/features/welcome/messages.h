#pragma once

#include <span>

struct PlatHandler;

void ReqCollectNewbieMF(int colDay, int missionID);

std::span<const PlatHandler> WelcomeAnswers();
