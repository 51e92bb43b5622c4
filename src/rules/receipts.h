#pragma once
// The server repeats a purchase's result until the player has seen it. Such a purchase has a number that begins with
// this text. The game compares the numbers, so that it shows each result only once. Other servers may send other texts.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
