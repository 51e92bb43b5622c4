#pragma once
// Functions for numbers: rounding, sums that may overflow, and reading numbers from texts.

#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>

// Rounds to a whole number. A half is rounded to the nearest even number: 2.5 gives 2, and 3.5 gives 4.
inline double RoundEven(double value) { return std::nearbyint(value); }
double RoundEven(double value, int decimals);

// Sums and products that wrap around on overflow, as servers and saved values expect.
template <std::integral T>
constexpr T WrapAdd(T a, T b) {
  return T(std::uint64_t(a) + std::uint64_t(b));
}
template <std::integral T>
constexpr T WrapSub(T a, T b) {
  return T(std::uint64_t(a) - std::uint64_t(b));
}
template <std::integral T>
constexpr T WrapMul(T a, T b) {
  return T(std::uint64_t(a) * std::uint64_t(b));
}

// Add and subtract coins. If a result is too large for its type, the type's limit is returned.
constexpr std::int64_t BoundedAdd(std::int64_t a, std::int64_t b) {
  std::int64_t sum = 0;
  return !__builtin_add_overflow(a, b, &sum) ? sum : a < 0 ? INT64_MIN : INT64_MAX;
}
constexpr std::int64_t BoundedSub(std::int64_t a, std::int64_t b) {
  std::int64_t difference = 0;
  return !__builtin_sub_overflow(a, b, &difference) ? difference : a < 0 ? INT64_MIN : INT64_MAX;
}
constexpr std::int64_t BoundedMul(std::int64_t a, std::int64_t b) {
  std::int64_t product = 0;
  return !__builtin_mul_overflow(a, b, &product) ? product : (a < 0) != (b < 0) ? INT64_MIN : INT64_MAX;
}
constexpr std::int64_t BoundedAmount(double amount) {
  constexpr double kEnd = 9.2e18;
  return amount >= kEnd ? INT64_MAX : amount <= -kEnd ? INT64_MIN : amount == amount ? std::int64_t(amount) : 0;
}
// The amount that a counter shows while it runs from `start` to `end`. `part`: the progress, from 0 to 1.
constexpr std::int64_t RollingAmount(std::int64_t start, std::int64_t end, double part) {
  return part >= 1 ? end : BoundedAdd(start, BoundedAmount((double(end) - double(start)) * part));
}

std::string_view TrimBlanks(std::string_view text);

// Reads a number from a text. Returns none if the text contains anything else, or if the number doesn't fit into a T.
template <class T>
requires std::is_arithmetic_v<T> std::optional<T> ParseNumber(std::string_view text) {
  text = TrimBlanks(text);
  const bool plus = text.starts_with('+');
  if (plus) text.remove_prefix(1);
  const std::string_view digits = text.substr(!plus && text.starts_with('-') ? 1 : 0);
  // Refuses words that std::from_chars would accept, such as "inf", and a second sign as in "+-1".
  if (digits.empty() || !(digits[0] == '.' || (digits[0] >= '0' && digits[0] <= '9'))) return {};
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc{} || end != text.data() + text.size()) return {};
  return value;
}

// Reads a number from a text. Returns `otherwise` if the text is no number.
template <class T>
T NumberOr(std::string_view text, T otherwise = 0) {
  return ParseNumber<T>(text).value_or(otherwise);
}
