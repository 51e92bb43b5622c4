#pragma once
// What the game asks the platform about the lounge, and what becomes of its answers.

#include "api/answers.h"

void ReqGetUserLoungeInfo();
void ReqCheckClientHall();

std::span<const PlatHandler> LoungeAnswers();
