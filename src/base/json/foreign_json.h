#pragma once
// JSON from outside: replies of web servers and of the phone. All of it is parsed here.

#include <nlohmann/json_fwd.hpp>
#include <string_view>

// Parses the text, and never throws. The result is `discarded` if the text is no JSON, or is larger, deeper or has more
// keys than any reply that the game expects. So the result is fast to search and to copy.
nlohmann::ordered_json ForeignJson(std::string_view text);
