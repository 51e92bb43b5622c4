#pragma once
// Writes times, levels and numbers as texts, so that they look the same on all pages. For amounts of coins see
// ui/coins/coins.h.

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace Words {

// Writes how much time is left: "05:07:09", "1 Day", "2 Days". `afterDays`: text after the days, such as " left".
std::string RemainingTime(std::chrono::seconds left, std::string_view afterDays = "");
std::string DurationText(std::chrono::seconds length);           // "30 Mins", "1 Hr", "1.5 Hrs", "30 Days"
std::string Level(std::int64_t level);                           // "LV.12"
std::string Vip(std::int64_t tier);                              // "VIP 3"
std::string Count(std::int64_t number, std::string_view thing);  // "1 Day", "2 Days"; "1 SPIN", "2 SPINS"

}  // namespace Words
