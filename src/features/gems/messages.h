#pragma once
// What the game asks the platform about wish gems, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqOpenWinBox(std::int64_t createTime, int lv, int type, int diamonds, std::int64_t upTime);
void ReqAcceptWinBox(std::int64_t createTime, int lv, int type);
void ReqUnlockWinBox(std::int64_t createTime, int lv);

std::span<const PlatHandler> GemsAnswers();
