#include "engine/random.h"

namespace {

std::mt19937_64 source;

}  // namespace

void Random::Seed(std::uint64_t seed) { source.seed(seed ? seed : std::random_device()()); }

// The distributions of the standard library aren't used, since they give other numbers on other systems.
int Random::Int(int from, int below) {
  const std::int64_t count = std::int64_t(below) - from;
  if (count <= 1) return from;
  return int(from + std::int64_t((source() >> 32) * std::uint64_t(count) >> 32));
}

float Random::Float(float from, float to) {
  constexpr double kSteps = 1 << 24;
  return float(from + (double(to) - from) * (double(source() >> 40) / (kSteps - 1)));
}
