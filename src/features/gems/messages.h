#pragma once
// Requests to the server about wish gems, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqOpenWinBox(std::int64_t createTime, int lv, int type, int diamonds, std::int64_t upTime);
void ReqAcceptWinBox(std::int64_t createTime, int lv, int type);
void ReqUnlockWinBox(std::int64_t createTime, int lv);

std::span<const PlatHandler> GemsAnswers();
