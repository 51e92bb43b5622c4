#pragma once
// Messages as people write them, in Protocol Buffers' text form. A bytes field may hold a message of its own, also
// written out: msgBytes: <TPiggyMapInfo { stage: 1 }>

#include <stdexcept>
#include <string>
#include <string_view>

namespace TextForm {

struct Mistake : std::runtime_error {
  Mistake(int line, const std::string& what) : std::runtime_error(what), line(line) {}
  int line;  // in the text, from 0 on
};

// The encoded message. Throws Mistake, also for an unknown type.
std::string Encode(const std::string& type, std::string_view text);

// Whether the encoded message has all values that the encoded pattern has.
bool Fits(const std::string& type, const std::string& pattern, const std::string& message);

}  // namespace TextForm
