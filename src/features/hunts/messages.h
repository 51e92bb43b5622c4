#pragma once
// What the game asks the platform about the hunts, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqChangeHuntSwitch(int type, int huntID);
void ReqCheckOpenHuntLuck();
void ReqOpenHuntTreasure(int use);
void ReqRisingFortuneSpin();
void ReqCollectRising();

std::span<const PlatHandler> HuntsAnswers();
