#pragma once
// The start of a purchase's number. A server that repeats a purchase's result until the player has seen it sends this
// number, so that the game shows it only once. Other servers may send any other text.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
