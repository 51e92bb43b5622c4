#pragma once
// Requests to the server about the road, which unlocks features for new players, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCollectNoviceReward(int noviceID);

std::span<const PlatHandler> RoadAnswers();
