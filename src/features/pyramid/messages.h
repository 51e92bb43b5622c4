#pragma once
// What becomes of the platform's notices about the pyramid.

#include "api/answers.h"

std::span<const PlatHandler> PyramidAnswers();
