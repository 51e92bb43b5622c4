#pragma once
// The text with which a purchase's number begins if the server repeats the purchase's result until the player has seen
// it. The game compares these numbers, so that it shows each result only once. Other servers may send other texts.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
