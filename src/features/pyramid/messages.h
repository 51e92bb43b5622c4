#pragma once
// What becomes of the platform's notices about the pyramid.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> PyramidAnswers();
