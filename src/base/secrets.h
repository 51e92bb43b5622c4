#pragma once

#include <string>
#include <string_view>

// Makes a text safe for the log. Replaces the values of tokens, keys, passwords and verification codes by "***". Finds
// them in JSON, in JSON inside a JSON string, and in the query of an address.
std::string MaskSecrets(std::string_view text);
