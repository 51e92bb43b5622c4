#pragma once
// Handlers of the server's notices about the pyramid.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> PyramidAnswers();
