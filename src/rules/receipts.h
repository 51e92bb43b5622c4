#pragma once
// A server that tells a purchase again until it has been seen numbers it, so that the game shows it once. Others may
// write anything there.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
