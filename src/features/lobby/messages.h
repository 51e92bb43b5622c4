#pragma once
// What the game asks the platform about the lobby's bonuses, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqReceiveFixedTimeAward(int type);
void ReqReceiveFixedTimeAwardCollect(int type);
void ReqChangeUserIpInfo(const std::string& ipLocation);
void ReqAccountBindAward(int bindType);

std::span<const PlatHandler> LobbyAnswers();
