#pragma once
// The gateway's random numbers. All generators start with the same seed, so that a run can be repeated.

#include <initializer_list>
#include <random>
#include <span>
#include <utility>
#include <vector>

struct Rng : std::mt19937_64 {
  using std::mt19937_64::mt19937_64;

  // Draws one of several values. The larger its share, the more often it comes:
  //
  //   constexpr double kSizes[] = {60, 30, 10};                             rng.Draw(kSizes): 0, 1 or 2
  //   constexpr std::pair<Prize, int> kPrizes[] = {{Coins, 9}, {Wheel, 1}}; rng.Draw(kPrizes): Coins or Wheel
  auto Draw(const auto& shares) {
    if constexpr (requires { std::begin(shares)->second; }) {
      std::vector<double> all;
      for (const auto& [what, share] : shares) all.push_back(double(share));
      return std::next(std::begin(shares), std::discrete_distribution<int>(all.begin(), all.end())(*this))->first;
    } else {
      return std::discrete_distribution<int>(std::begin(shares), std::end(shares))(*this);
    }
  }
  std::int32_t Draw(std::initializer_list<std::pair<std::int32_t, int>> shares) { return Draw(std::span(shares)); }
};
