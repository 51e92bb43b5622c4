#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace TimestampConverter {

std::string ConvertTimestamp(std::int64_t timestamp);  // writes Unix seconds as a date: "Apr.03rd, 2024"
std::string_view GetDaySuffix(int day);                // "st", "nd", "rd", "th"

}  // namespace TimestampConverter
