#pragma once
// A hash map that keeps the order of insertion, except that new entries fill the gaps of removed ones.

#include <deque>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

template <class K>
struct SlotHash : std::hash<K> {};
template <>
struct SlotHash<std::string> {
  using is_transparent = void;
  std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
};

template <class K, class V, class Hash = SlotHash<K>>
class SlotMap {
 public:
  using value_type = std::pair<const K, V>;

  SlotMap() = default;
  SlotMap(std::initializer_list<value_type> entries) {
    for (const auto& [key, value] : entries) Set(key, value);
  }
  // Copies the entries without gaps, so that new entries go to the end.
  SlotMap(const SlotMap& other) {
    for (const auto& [key, value] : other) Add(key, value);
  }
  SlotMap(SlotMap&& other) noexcept { Swap(other); }
  SlotMap& operator=(SlotMap other) noexcept {
    Swap(other);
    return *this;
  }

  std::size_t Size() const { return places_.size(); }
  bool Empty() const { return places_.empty(); }

  template <class Key>
  V* Find(const Key& key) {
    const auto found = places_.find(key);
    return found == places_.end() ? nullptr : &slots_[found->second]->second;
  }
  template <class Key>
  const V* Find(const Key& key) const {
    return const_cast<SlotMap*>(this)->Find(key);
  }
  template <class Key>
  bool Contains(const Key& key) const {
    return Find(key) != nullptr;
  }
  template <class Key>
  V Get(const Key& key, V otherwise = {}) const {
    const V* found = Find(key);
    return found ? *found : std::move(otherwise);
  }

  // Adds an entry. If the map has the key already, changes nothing and returns false.
  bool Add(K key, V value) {
    const std::size_t place = free_.empty() ? slots_.size() : free_.back();
    if (!places_.try_emplace(key, place).second) return false;
    if (free_.empty())
      slots_.emplace_back();
    else
      free_.pop_back();
    slots_[place].emplace(std::move(key), std::move(value));
    return true;
  }
  // Adds an entry. If the key exists already, replaces only the value, and keeps the order.
  V& Set(K key, V value) {
    if (V* found = Find(key)) return *found = std::move(value);
    Add(key, std::move(value));
    return *Find(key);
  }
  V& operator[](const K& key) {
    if (V* found = Find(key)) return *found;
    Add(key, V());
    return *Find(key);
  }

  template <class Key>
  bool Remove(const Key& key) {
    const auto found = places_.find(key);
    if (found == places_.end()) return false;
    const std::size_t place = found->second;
    places_.erase(found);
    free_.push_back(place);
    slots_[place].reset();
    return true;
  }
  void Clear() {
    places_.clear();
    free_.clear();
    slots_.clear();
  }

  template <class Map, class Entry>
  class Walk {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = SlotMap::value_type;
    using difference_type = std::ptrdiff_t;
    using pointer = Entry*;
    using reference = Entry&;

    Walk() = default;
    Walk(Map* map, std::size_t place) : map_(map), place_(place) { SkipFree(); }
    Entry& operator*() const { return *map_->slots_[place_]; }
    Entry* operator->() const { return &**this; }
    Walk& operator++() {
      ++place_;
      SkipFree();
      return *this;
    }
    Walk operator++(int) {
      Walk before = *this;
      ++*this;
      return before;
    }
    friend bool operator==(const Walk& a, const Walk& b) {
      return a.AtEnd() || b.AtEnd() ? a.AtEnd() == b.AtEnd() : a.place_ == b.place_;
    }

   private:
    bool AtEnd() const { return !map_ || place_ >= map_->slots_.size(); }
    void SkipFree() {
      while (!AtEnd() && !map_->slots_[place_]) ++place_;
    }
    Map* map_ = nullptr;
    std::size_t place_ = 0;
  };
  using iterator = Walk<SlotMap, value_type>;
  using const_iterator = Walk<const SlotMap, const value_type>;
  iterator begin() { return {this, 0}; }
  iterator end() { return {}; }
  const_iterator begin() const { return {this, 0}; }
  const_iterator end() const { return {}; }

 private:
  void Swap(SlotMap& other) noexcept {
    places_.swap(other.places_);
    slots_.swap(other.slots_);
    free_.swap(other.free_);
  }
  std::unordered_map<K, std::size_t, Hash, std::equal_to<>> places_;
  std::deque<std::optional<value_type>> slots_;
  std::vector<std::size_t> free_;  // free places in slots_; the last one is filled first
};
