#pragma once
// JSON that others wrote: the servers' web answers, and the phone's. All of them are read here.

#include <nlohmann/json_fwd.hpp>
#include <string_view>

// Discarded when the text is no JSON, or so large, so deep or so full of keys that no answer of ours can be. It never
// throws, and what it returns is quick to search and to copy.
nlohmann::ordered_json ForeignJson(std::string_view text);
