#include "startup/plat_action_id.h"

#include "base/reflection/type_info.h"
#include "base/texts.h"

namespace {

constexpr int kCodes = 2057;

// The names of all actions and events, by number. If an action and an event share a number, this is the action's name.
template <int... codes>
constexpr auto NamesOf(std::integer_sequence<int, codes...>) {
  return std::array<std::string_view, kCodes>{describe::NameOf<platActionID::Code(codes)>()...};
}

}  // namespace

std::string platActionID::NameOf(int code) {
  static constexpr auto kNames = NamesOf(std::make_integer_sequence<int, kCodes>());
  return code >= 0 && code < kCodes ? std::string(kNames[std::size_t(code)]) : TextOf(code);
}
