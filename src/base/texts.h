#pragma once
// Converts values into text. The result is the same on all devices and in all languages.

#include <concepts>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A parameter type for functions that accept texts, numbers and truth values. Don't store it: it refers to the caller's
// text.
class TextValue {
 public:
  TextValue(std::nullptr_t) : value_(std::string_view()) {}
  TextValue(const char* text) : value_(std::string_view(text ? text : "")) {}
  TextValue(std::string_view text) : value_(text) {}
  TextValue(const std::string& text) : value_(std::string_view(text)) {}
  template <std::integral T>
  requires(!std::same_as<T, char>) TextValue(T value) : value_(Widest<T>(value)) {}
  TextValue(float value) : value_(value) {}
  TextValue(double value) : value_(value) {}

  const auto& value() const { return value_; }

 private:
  template <class T>
  using Widest = std::conditional_t<std::same_as<T, bool>, bool,
                                    std::conditional_t<std::signed_integral<T>, std::int64_t, std::uint64_t>>;
  std::variant<std::string_view, bool, std::int64_t, std::uint64_t, float, double> value_;
};

// Converts a value into text, such as "True". Rounds a float to 7 digits and a double to 15: 1.15f * 100 gives 115.
std::string TextOf(const TextValue& value);

// Text with exactly this number of decimals. Halves are rounded up: 0.125 gives 0.13, and 1.005 gives 1.01.
std::string FixedText(double value, int decimals);
std::string FixedText(float value, int decimals);

// Text with commas between thousands: 1234567 gives 1,234,567. Decimals stay as they are.
std::string GroupedText(std::int64_t value);
std::string GroupedText(std::string_view number);

// Text with at least this number of digits: PaddedText(7, 2) gives 07.
std::string PaddedText(std::int64_t value, int digits);

enum class HexDigits { Lower, Upper };
std::string HexText(std::string_view bytes, HexDigits digits = HexDigits::Lower);

struct BadFormat : std::invalid_argument {
  using std::invalid_argument::invalid_argument;
};

// Replaces {0}, {1} and so on by the arguments. Throws BadFormat if an argument is missing. Special forms:
// - {0:D2}, {0:00}: zeros in front
// - {0:F2}: two decimals
// - {0:N0}: commas between thousands
// - {{, }}: single braces
std::string FormatTexts(std::string_view format, std::span<const TextValue> arguments);
template <class... Args>
std::string FormatText(std::string_view format, const Args&... arguments) {
  if constexpr (sizeof...(Args) == 0)
    return FormatTexts(format, {});
  else {
    const TextValue values[] = {TextValue(arguments)...};
    return FormatTexts(format, values);
  }
}

std::string LowerText(std::string_view text);  // changes only the letters A to Z, on all devices in the same way
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view by);
// Keeps empty pieces; an empty text gives one empty piece.
std::vector<std::string> Split(std::string_view text, char at);
