#pragma once
// Requests to the server about the hunts, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqChangeHuntSwitch(int type, int huntID);
void ReqCheckOpenHuntLuck();
void ReqOpenHuntTreasure(int use);
void ReqRisingFortuneSpin();
void ReqCollectRising();

std::span<const PlatHandler> HuntsAnswers();
