#pragma once
// What the game asks the platform about the holiday, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqCollectHolidayFree();

std::span<const PlatHandler> HolidayAnswers();
