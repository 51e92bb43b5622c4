#pragma once
// Changes a random field of a message into another value of the same type. Doesn't need to know the message's fields.

#include <algorithm>
#include <cstdint>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

class WrongWords {
 public:
  explicit WrongWords(unsigned seed) : chance_(seed) {}
  int Any(int below) { return int(chance_() % unsigned(below)); }

  std::string Change(std::string_view message) {
    std::optional<std::vector<Field>> fields = Read(message);
    if (!fields || fields->empty()) return std::string(message);
    const std::size_t at = std::size_t(Any(int(fields->size())));
    Field& field = (*fields)[at];
    const int how = Any(12);
    if (how == 0)
      fields->erase(fields->begin() + std::ptrdiff_t(at));
    else if (how == 1)
      fields->insert(fields->begin() + std::ptrdiff_t(at), CopiesOf(field, message.size()), Field(field));
    else if (how == 2)
      std::swap(field, (*fields)[std::size_t(Any(int(fields->size())))]);
    else
      ChangeValue(field);
    std::string changed;
    for (const Field& each : *fields) Write(each, changed);
    return changed;
  }

 private:
  enum Kind { Number = 0, Eight = 1, Bytes = 2, Four = 5 };
  struct Field {
    std::uint64_t tag = 0, number = 0;
    std::string bytes;
    Kind Is() const { return Kind(tag & 7); }
  };

  // Returns how many copies of a field to add. A large message gets fewer copies: otherwise, copies of copies would
  // fill the memory.
  std::size_t CopiesOf(const Field& field, std::size_t size) {
    constexpr std::size_t kMaxCopies = 300, kMaxSize = 500'000;
    const std::size_t fitting = (kMaxSize - std::min(size, kMaxSize)) / (field.bytes.size() + 1);
    return Any(3) == 0 ? std::clamp<std::size_t>(fitting, 1, kMaxCopies) : 1;
  }

  void ChangeValue(Field& field) {
    constexpr std::int64_t kNumbers[] = {
        0, 1, -1, 2, 3, 4, 5, 7, 100, 1000, 1 << 20, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN, std::int64_t(1) << 61};
    const std::int64_t number = kNumbers[Any(std::size(kNumbers))];
    if (field.Is() == Number) {
      field.number = Any(3) == 0 ? field.number + std::uint64_t(Any(5) - 2) : std::uint64_t(number);
    } else if (field.Is() != Bytes) {
      for (char& each : field.bytes) each = char(Any(256));
    } else if (const auto inner = Read(field.bytes); inner && !inner->empty()) {
      field.bytes = Change(field.bytes);
    } else {
      const std::string texts[] = {
          "", "-1", "999999999999999999999", "{}", "[[", std::string(3000, 'W'), "\xF0\x9F\x8E\xB0"};
      field.bytes = texts[Any(std::size(texts))];
    }
  }

  static std::optional<std::uint64_t> Varint(std::string_view& rest) {
    std::uint64_t value = 0;
    for (int shift = 0; shift < 64 && !rest.empty(); shift += 7) {
      const auto byte = std::uint8_t(rest.front());
      rest.remove_prefix(1);
      value |= std::uint64_t(byte & 127) << shift;
      if (byte < 128) return value;
    }
    return {};
  }
  static void Put(std::uint64_t value, std::string& to) {
    for (; value > 127; value >>= 7) to += char(value | 128);
    to += char(value);
  }

  // Splits a message into its fields. Returns none if the bytes aren't a message.
  static std::optional<std::vector<Field>> Read(std::string_view rest) {
    std::vector<Field> fields;
    while (!rest.empty()) {
      const auto tag = Varint(rest);
      if (!tag || *tag < 8 || *tag >> 3 > 2000) return {};
      Field field{.tag = *tag};
      std::size_t size = field.Is() == Eight ? 8 : 4;
      if (field.Is() == Number || field.Is() == Bytes) {
        const auto value = Varint(rest);
        if (!value) return {};
        field.number = *value;
        size = field.Is() == Bytes ? *value : 0;
      } else if (field.Is() != Eight && field.Is() != Four) {
        return {};
      }
      if (size > rest.size()) return {};
      field.bytes = rest.substr(0, size);
      rest.remove_prefix(size);
      fields.push_back(std::move(field));
    }
    return fields;
  }
  static void Write(const Field& field, std::string& to) {
    Put(field.tag, to);
    if (field.Is() == Number) return Put(field.number, to);
    if (field.Is() == Bytes) Put(field.bytes.size(), to);
    to += field.bytes;
  }

  std::mt19937 chance_;
};
