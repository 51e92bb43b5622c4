#pragma once

#include <span>

struct PlatHandler;

void ReqCollectVipDaily();
void ReqCollectVipLvUp(int vipLv);

std::span<const PlatHandler> VipAnswers();
