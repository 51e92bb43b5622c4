#pragma once
// Functions for UTF-8 texts. Their length is measured in UTF-16 units: most characters have one, and emoji have two.

#include <string>
#include <string_view>

std::string CleanUtf8(std::string_view text);  // replaces malformed sequences by U+FFFD
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view units);

int Utf16Length(std::string_view text);
// The beginning of the text, at most `units` UTF-16 units long. Never cuts a character in half.
std::string Utf16Cut(std::string_view text, int units);
