#include "app/sdk/link_parameters.h"

#include "base/numbers.h"
#include "base/texts.h"

namespace {

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  const char lower = char(c | 0x20);
  return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

std::string PercentDecoded(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const bool coded = text[i] == '%' && i + 2 < text.size();
    const int high = coded ? HexDigit(text[i + 1]) : -1, low = coded ? HexDigit(text[i + 2]) : -1;
    if (high < 0 || low < 0) {
      decoded += text[i];
      continue;
    }
    decoded += char(high * 16 + low);
    i += 2;
  }
  return decoded;
}

}  // namespace

std::optional<std::string> LinkParameter(std::string_view url, std::string_view name) {
  const std::string decoded = PercentDecoded(url);
  const std::size_t query = decoded.find('?');
  if (query == decoded.npos || query + 1 == decoded.size()) return {};
  for (const std::string& piece : Split(std::string_view(decoded).substr(query + 1), '&')) {
    const auto parts = Split(piece, '=');
    if (LowerText(parts[0]) == LowerText(name)) return parts.size() > 1 ? parts[1] : "";
  }
  return {};
}
