#pragma once
// How times, levels and counts are worded, the same on every screen. Amounts of coins are written by ui/coins/coins.h.

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace Words {

// "05:07:09", from a day on "1 Day", "2 Days". `afterDays` follows the days only: " left", where nothing in front of
// it says so.
std::string Left(std::chrono::seconds left, std::string_view afterDays = "");
std::string Length(std::chrono::seconds length);                 // "30 Mins", "1 Hr", "1.5 Hrs", "30 Days"
std::string Level(std::int64_t level);                           // "LV.12"
std::string Vip(std::int64_t tier);                              // "VIP 3"
std::string Count(std::int64_t number, std::string_view thing);  // "1 Day", "2 Days"; "1 SPIN", "2 SPINS"

}  // namespace Words
