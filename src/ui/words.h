#pragma once
// Texts for times, levels and counts, the same on all pages. ui/coins/coins.h writes amounts of coins.

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace Words {

// Writes a remaining time: "05:07:09"; from one day on "1 Day", "2 Days". `afterDays` is only added to days, for
// example " left".
std::string RemainingTime(std::chrono::seconds left, std::string_view afterDays = "");
std::string DurationText(std::chrono::seconds length);           // "30 Mins", "1 Hr", "1.5 Hrs", "30 Days"
std::string Level(std::int64_t level);                           // "LV.12"
std::string Vip(std::int64_t tier);                              // "VIP 3"
std::string Count(std::int64_t number, std::string_view thing);  // "1 Day", "2 Days"; "1 SPIN", "2 SPINS"

}  // namespace Words
