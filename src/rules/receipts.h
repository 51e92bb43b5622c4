#pragma once
// Each purchase has a number such as "receipt 12", so that its award is shown only once.

#include <string_view>

inline constexpr std::string_view kReceipt = "receipt ";
