#include "startup/plat_action_id.h"

#include "base/reflection/type_info.h"
#include "base/texts.h"

namespace {

constexpr int kCodes = 2057;

// All names by number. If an action and an event have the same number, it is the action's, which comes first above.
template <int... codes>
constexpr auto NamesOf(std::integer_sequence<int, codes...>) {
  return std::array<std::string_view, kCodes>{describe::NameOf<platActionID::Code(codes)>()...};
}

}  // namespace

std::string platActionID::NameOf(int code) {
  static constexpr auto kNames = NamesOf(std::make_integer_sequence<int, kCodes>());
  return code >= 0 && code < kCodes ? std::string(kNames[std::size_t(code)]) : TextOf(code);
}
