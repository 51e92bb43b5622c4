#pragma once
// The server repeats a purchase's result until the player has seen it. The number of such a purchase begins with this
// text.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
