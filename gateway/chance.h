#pragma once
// What the gateway draws with. Each part has its own, from the seed of the run.

#include <random>

using Chance = std::mt19937_64;
