#pragma once

#include <string>
#include <string_view>

// The text as it may be logged: the values of tokens, keys, passwords and verification codes become "***", in JSON
// (also inside its texts) and in queries.
std::string MaskSecrets(std::string_view text);
