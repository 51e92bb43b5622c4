#pragma once

#include <string>
#include <string_view>

// Makes a text safe to log: replaces the values of tokens, keys, passwords and verification codes by "***", in JSON
// (also nested in its strings) and in URL queries.
std::string MaskSecrets(std::string_view text);
