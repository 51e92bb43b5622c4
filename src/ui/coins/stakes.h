#pragma once
// What a spin costs, as text: "60,000,000", "1.5B", "2.175B".

#include <cstdint>
#include <string>
#include <vector>

namespace Coins {

// The bet, and what features add to it, in one unit; whole up to so many digits.
std::vector<std::string> Stakes(const std::vector<std::int64_t>& parts, int digits);

}  // namespace Coins
