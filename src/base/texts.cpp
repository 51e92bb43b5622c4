#include "base/texts.h"

#include <charconv>

#include "base/numbers.h"

namespace {

// A decimal number. `point` is the position of the decimal point in `digits`: 0.0123 has the digits "123" and the point
// at -1.
struct Digits {
  bool negative = false;
  std::string digits;
  int point = 0;
};

template <class T>
constexpr int kPrecision = std::is_same_v<T, float> ? 7 : 15;

Digits DigitsOf(double value, int precision) {
  char text[40];
  std::snprintf(text, sizeof text, "%.*e", precision - 1, std::abs(value));
  const std::string_view all = text;
  const std::size_t e = all.find('e');
  Digits result{std::signbit(value), {}, std::atoi(text + e + 1) + 1};
  for (char c : all.substr(0, e))
    if (c >= '0' && c <= '9') result.digits += c;
  return result;
}

std::string NotFiniteText(double value) {
  if (std::isnan(value)) return "NaN";
  return value < 0 ? "-Infinity" : "Infinity";
}

// Returns the digits from position `from` to position `to`, counted from the decimal point. Positions where the number
// has no digits give zeros.
std::string Slice(const Digits& number, int from, int to) {
  std::string result;
  for (int i = number.point + from; i < number.point + to; ++i)
    result += i >= 0 && i < int(number.digits.size()) ? number.digits[i] : '0';
  return result;
}

template <class T>
std::string Plain(T value) {
  if (!std::isfinite(value)) return NotFiniteText(value);
  if (value == 0) return "0";
  Digits number = DigitsOf(value, kPrecision<T>);
  number.digits.erase(number.digits.find_last_not_of('0') + 1);
  const int count = int(number.digits.size());
  std::string text = number.negative ? "-" : "";
  if (number.point > kPrecision<T> || number.point < -3) {
    text += number.digits[0];
    if (count > 1) text += "." + number.digits.substr(1);
    const int exponent = number.point - 1;
    return text + (exponent < 0 ? "E-" : "E+") + PaddedText(std::abs(exponent), 2);
  }
  text += number.point > 0 ? Slice(number, -number.point, 0) : "0";
  if (count > number.point) text += "." + Slice(number, 0, count - number.point);
  return text;
}

void RoundUpHalves(Digits& number, int decimals) {
  const int keep = number.point + decimals;
  if (keep >= int(number.digits.size())) return;
  const bool up = keep >= 0 && number.digits[keep] >= '5';
  number.digits.resize(std::max(keep, 0));
  if (!up) return;
  int i = keep - 1;
  while (i >= 0 && number.digits[i] == '9') number.digits[i--] = '0';
  if (i >= 0) {
    ++number.digits[i];
  } else {
    number.digits.insert(0, "1");
    ++number.point;
  }
}

template <class T>
std::string Fixed(T value, int decimals) {
  if (!std::isfinite(value)) return NotFiniteText(value);
  Digits number = DigitsOf(value, kPrecision<T>);
  RoundUpHalves(number, decimals);
  const bool zero = number.digits.find_first_not_of('0') == std::string::npos;
  std::string text = number.negative && !zero ? "-" : "";
  text += number.point > 0 ? Slice(number, -number.point, 0) : "0";
  if (decimals > 0) text += "." + Slice(number, 0, decimals);
  return text;
}

std::string PadDigits(std::string number, int digits) {
  const std::size_t sign = number.starts_with('-');
  const std::size_t have = number.size() - sign;
  if (have < std::size_t(digits)) number.insert(sign, digits - have, '0');
  return number;
}

struct AsText {
  std::string operator()(std::string_view text) const { return std::string(text); }
  std::string operator()(bool value) const { return value ? "True" : "False"; }
  std::string operator()(float value) const { return Plain(value); }
  std::string operator()(double value) const { return Plain(value); }
  std::string operator()(auto value) const { return std::to_string(value); }
};

std::string FixedOf(const TextValue& value, int decimals) {
  return std::visit(
      [&](auto number) -> std::string {
        if constexpr (std::is_same_v<decltype(number), std::string_view>)
          return std::string(number);
        else if constexpr (std::is_floating_point_v<decltype(number)>)
          return FixedText(number, decimals);
        else
          return std::to_string(number) + (decimals > 0 ? "." + std::string(decimals, '0') : "");
      },
      value.value());
}

std::string Formatted(const TextValue& value, std::string_view form) {
  if (form.empty() || std::holds_alternative<std::string_view>(value.value())) return TextOf(value);
  if (form.find_first_not_of('0') == form.npos) return PadDigits(FixedOf(value, 0), int(form.size()));
  const std::string_view count = form.substr(1);
  const auto digits = count.empty() ? std::nullopt : ParseNumber<int>(count);
  if (!count.empty() && (!digits || *digits < 0 || *digits > 99))
    throw BadFormat("Unknown number form: " + std::string(form));
  switch (form[0]) {
    case 'D':
    case 'd':
      return PadDigits(TextOf(value), digits.value_or(1));
    case 'F':
    case 'f':
      return FixedOf(value, digits.value_or(2));
    case 'N':
    case 'n':
      return GroupedText(std::string_view(FixedOf(value, digits.value_or(2))));
  }
  throw BadFormat("Unknown number form: " + std::string(form));
}

}  // namespace

std::string TextOf(const TextValue& value) { return std::visit(AsText(), value.value()); }
std::string FixedText(double value, int decimals) { return Fixed(value, decimals); }
std::string FixedText(float value, int decimals) { return Fixed(value, decimals); }
std::string PaddedText(std::int64_t value, int digits) { return PadDigits(std::to_string(value), digits); }

std::string GroupedText(std::int64_t value) { return GroupedText(std::string_view(std::to_string(value))); }

std::string GroupedText(std::string_view number) {
  const std::size_t start = number.starts_with('-');
  std::string text(number);
  for (std::size_t i = std::min(number.find('.'), number.size()); i > start + 3;) text.insert(i -= 3, ",");
  return text;
}

std::string HexText(std::string_view bytes, HexDigits digits) {
  const char* table = digits == HexDigits::Upper ? "0123456789ABCDEF" : "0123456789abcdef";
  std::string text;
  text.reserve(bytes.size() * 2);
  for (unsigned char byte : bytes) {
    text += table[byte >> 4];
    text += table[byte & 15];
  }
  return text;
}

std::string FormatTexts(std::string_view format, std::span<const TextValue> arguments) {
  std::string text;
  for (std::size_t i = 0; i < format.size(); ++i) {
    const char c = format[i];
    if (c != '{' && c != '}') {
      text += c;
      continue;
    }
    if (i + 1 < format.size() && format[i + 1] == c) {
      text += c;
      ++i;
      continue;
    }
    const std::size_t end = format.find('}', i);
    if (c == '}' || end == format.npos) throw BadFormat("A brace stands alone in the format");
    const std::string_view place = format.substr(i + 1, end - i - 1);
    const std::size_t colon = std::min(place.find(':'), place.size());
    const auto index = ParseNumber<std::uint32_t>(place.substr(0, colon));
    if (!index) throw BadFormat("The format holds a place without a number");
    if (*index >= arguments.size()) throw BadFormat("The format asks for argument " + std::to_string(*index));
    text += Formatted(arguments[*index], colon < place.size() ? place.substr(colon + 1) : "");
    i = end;
  }
  return text;
}

std::string LowerText(std::string_view text) {
  std::string lower(text);
  for (char& c : lower)
    if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
  return lower;
}

std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view by) {
  std::string result;
  std::size_t at = 0;
  for (std::size_t next; !what.empty() && (next = text.find(what, at)) != text.npos; at = next + what.size()) {
    result += text.substr(at, next - at);
    result += by;
  }
  return result += text.substr(at);
}

std::vector<std::string> Split(std::string_view text, char at) {
  std::vector<std::string> pieces;
  std::size_t from = 0;
  for (std::size_t next; (next = text.find(at, from)) != text.npos; from = next + 1)
    pieces.emplace_back(text.substr(from, next - from));
  pieces.emplace_back(text.substr(from));
  return pieces;
}
