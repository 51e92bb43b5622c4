#pragma once
// Parses JSON that comes from outside of the game, such as replies of web servers and of the phone.

#include <nlohmann/json_fwd.hpp>
#include <string_view>

// Parses the text, and never throws. The result is `discarded` if the text is no JSON, or is unusually large or deep.
nlohmann::ordered_json ForeignJson(std::string_view text);
