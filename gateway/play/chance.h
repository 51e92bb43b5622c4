#pragma once
// What the gateway draws with. Each part has its own, from the seed of the run.

#include <random>

struct Chance : std::mt19937_64 {
  using std::mt19937_64::mt19937_64;
};
