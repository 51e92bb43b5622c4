#pragma once
// Reads and sets single bits of a number.

#include <cstdint>
#include <stdexcept>

namespace MathHelper {

inline std::uint32_t SwitchBit(int switchIndex) {
  if (switchIndex < 0 || switchIndex > 31) throw std::out_of_range("switchIndex must be between 0 and 31");
  return std::uint32_t(1) << switchIndex;
}
inline bool IsSwitchOn(std::int32_t switches, int switchIndex) {
  return std::uint32_t(switches) & SwitchBit(switchIndex);
}
inline std::int32_t SetSwitch(std::int32_t switches, int switchIndex, bool on) {
  const std::uint32_t bit = SwitchBit(switchIndex), others = std::uint32_t(switches) & ~bit;
  return std::int32_t(on ? others | bit : others);
}

}  // namespace MathHelper
