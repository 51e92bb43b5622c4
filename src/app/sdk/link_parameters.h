#pragma once

#include <optional>
#include <string>
#include <string_view>

// Returns the value of a parameter in a web address, such as "42" for "linkId" in "app://a?linkId=42". Ignores the case
// of the name.
std::optional<std::string> LinkParameter(std::string_view url, std::string_view name);
