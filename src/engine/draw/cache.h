#pragma once
// A cache for values that take long to make. When it is full, it drops values that weren't used lately.

#include <cstdint>
#include <string_view>
#include <unordered_map>

#include "engine/math.h"

class Hash {
 public:
  Hash& operator<<(std::uint64_t value) {
    sum_ = (sum_ ^ value) * 0x9e3779b97f4a7c15u;
    sum_ ^= sum_ >> 32;
    return *this;
  }
  Hash& operator<<(bool value) { return *this << std::uint64_t(value); }
  Hash& operator<<(Vec2 value) { return *this << value.x << value.y; }
  Hash& operator<<(float value) { return *this << std::uint64_t(std::bit_cast<std::uint32_t>(value)); }
  Hash& operator<<(std::string_view text) {
    for (; text.size() >= 8; text.remove_prefix(8)) {
      std::uint64_t part;
      std::memcpy(&part, text.data(), 8);
      *this << part;
    }
    std::uint64_t rest = text.size();
    for (char c : text) rest = rest << 8 | static_cast<unsigned char>(c);
    return *this << rest;
  }
  operator std::uint64_t() const { return sum_; }

 private:
  std::uint64_t sum_ = 0x2545f4914f6cdd1d;
};

template <class Value>
class Cache {
 public:
  explicit Cache(std::size_t most) : most_(most) {}
  Value* Find(std::uint64_t key) {
    if (auto at = young_.find(key); at != young_.end()) return &at->second.value;
    auto old = old_.find(key);
    if (old == old_.end()) return nullptr;
    weight_ += old->second.weight;
    Value* kept = &young_.insert(old_.extract(old)).position->second.value;
    return kept;
  }
  // Adds a value. `weight`: the value's size, in the unit of the cache's limit.
  Value& Add(std::uint64_t key, Value value, std::size_t weight = 1) {
    weight_ += weight;
    return young_.insert_or_assign(key, Entry{std::move(value), weight}).first->second.value;
  }
  // If the cache is full, drops the values that weren't used lately. Pointers to these values become invalid.
  void Trim() {
    if (weight_ <= most_) return;
    old_ = std::move(young_);
    young_.clear();
    weight_ = 0;
  }

 private:
  struct Entry {
    Value value;
    std::size_t weight;
  };
  std::unordered_map<std::uint64_t, Entry> young_, old_;
  std::size_t most_, weight_ = 0;
};
