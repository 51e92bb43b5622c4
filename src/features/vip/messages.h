#pragma once
// Requests to the server about the VIP club, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCollectVipDaily();
void ReqCollectVipLvUp(int vipLv);

std::span<const PlatHandler> VipAnswers();
