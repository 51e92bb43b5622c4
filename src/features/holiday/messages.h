#pragma once
// What the game asks the platform about the holiday, and what becomes of its answers.

#include "api/answers.h"

void ReqCollectHolidayFree();

std::span<const PlatHandler> HolidayAnswers();
