#pragma once
// Requests and replies of the lobby's bonuses.

#include <span>

struct PlatHandler;

void ReqReceiveFixedTimeAward(int type);
void ReqReceiveFixedTimeAwardCollect(int type);
void ReqChangeUserIpInfo(const std::string& ipLocation);
void ReqAccountBindAward(int bindType);

std::span<const PlatHandler> LobbyAnswers();
