#pragma once
// What the game asks the platform about the lounge, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqGetUserLoungeInfo();
void ReqCheckClientHall();

std::span<const PlatHandler> LoungeAnswers();
