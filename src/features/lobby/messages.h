#pragma once
// Requests to the server about the lobby's bonuses, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqReceiveFixedTimeAward(int type);
void ReqReceiveFixedTimeAwardCollect(int type);
void ReqChangeUserIpInfo(const std::string& ipLocation);
void ReqAccountBindAward(int bindType);

std::span<const PlatHandler> LobbyAnswers();
