#pragma once

#include <cstdint>
#include <string>

// Writes the value of a pack in percent. Only the first two digits are kept: 1234 gives "1200%".
inline std::string ValueLabel(std::int64_t percent) {
  std::int64_t unit = 1;
  while (percent / unit >= 100) unit *= 10;
  return std::to_string(percent / unit * unit) + "%";
}
