#pragma once
// The game's one source of chance. The same seed gives the same numbers in every run, on every machine.

#include <cstdint>

namespace Random {

void Seed(std::uint64_t seed);  // 0: another one each time
int Int(int from, int below);   // never `below` itself; `from` when there is nothing between
float Float(float from, float to);

}  // namespace Random
