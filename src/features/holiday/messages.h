#pragma once
// Requests to the server about the holiday, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCollectHolidayFree();

std::span<const PlatHandler> HolidayAnswers();
