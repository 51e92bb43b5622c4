#pragma once

#include <string>
#include <string_view>

// Makes a text safe for the log: replaces the values of tokens, keys, passwords and verification codes by "***".
std::string MaskSecrets(std::string_view text);
