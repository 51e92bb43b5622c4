#pragma once
// Messages in the text format of Protocol Buffers. A field of bytes may contain another message:
//
//   msgBytes: <TPiggyMapInfo { stage: 1 }>

#include <stdexcept>
#include <string>
#include <string_view>

namespace TextForm {

struct Mistake : std::runtime_error {
  Mistake(int line, const std::string& what) : std::runtime_error(what), line(line) {}
  int line;  // number of the line in the text, from 0
};

// Encodes a message. Throws Mistake if the text is wrong or the type is unknown.
std::string Encode(const std::string& type, std::string_view text);

// Returns true if the encoded message has all values of the encoded pattern.
bool Fits(const std::string& type, const std::string& pattern, const std::string& message);

}  // namespace TextForm
