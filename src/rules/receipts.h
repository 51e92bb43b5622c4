#pragma once
// Prefix of a purchase's number, such as "receipt 12". The server repeats the purchase's result until the player has
// seen it.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
