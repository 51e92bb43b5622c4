#pragma once

#include <optional>
#include <string>
#include <string_view>

// The value of a parameter in an address's query, whatever the case of its name. A value ends at a second "=".
std::optional<std::string> LinkParameter(std::string_view url, std::string_view name);
