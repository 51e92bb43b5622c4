#pragma once
// What the game asks the platform about the road of new players, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqCollectNoviceReward(int noviceID);

std::span<const PlatHandler> RoadAnswers();
