#pragma once
// Dict, the map type of the base library, and functions that change maps.

#include <any>
#include <functional>
#include <list>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "base/slot_map.h"
#include "base/texts.h"
#include "base/type_name.h"

// The interface of maps for code that doesn't know the types of keys and values. A wrong type throws std::bad_any_cast.
class IDict {
 public:
  virtual ~IDict() = default;
  virtual void AddObject(const std::any& key, const std::any& value) = 0;
  virtual int Count() const = 0;
  virtual std::vector<std::pair<std::any, std::any>> Objects() const = 0;  // copies of all entries, in the map's order
};

template <class K, class V>
class CKeyValuePair {
 public:
  CKeyValuePair(K key, V value) : Key(std::move(key)), Value(std::move(value)) {}
  K Key;
  V Value;
  std::string ToString() const {
    return FormatText("CKeyValuePair<{0},{1}>({2}, {3})", ShortTypeName(typeid(K)), ShortTypeName(typeid(V)), Key,
                      Value);
  }
};

template <class K, class V>
class Dict : public IDict {
 public:
  using Pair = CKeyValuePair<K, V>;

  void Add(K key, V value) {
    if (!entries_.Add(std::move(key), std::move(value))) throw std::invalid_argument("The key is in the map already");
  }
  void AddObject(const std::any& key, const std::any& value) override {
    Add(std::any_cast<K>(key), std::any_cast<V>(value));
  }
  // Returns the value for a key. If the key is missing, returns a default value and doesn't add the key.
  template <class Key>
  V Get(const Key& key) const {
    return entries_.Get(key);
  }
  void Set(K key, V value) { entries_.Set(std::move(key), std::move(value)); }
  template <class Key>
  V* Find(const Key& key) {
    return entries_.Find(key);
  }
  template <class Key>
  const V* Find(const Key& key) const {
    return entries_.Find(key);
  }
  template <class Key>
  bool TryGetValue(const Key& key, V& value) const {
    const V* found = Find(key);
    value = found ? *found : V();
    return found;
  }
  template <class Key>
  bool ContainsKey(const Key& key) const {
    return entries_.Contains(key);
  }
  bool ContainValue(const V& value) const {
    for (const auto& [key, other] : entries_)
      if (other == value) return true;
    return false;
  }

  int Count() const override { return int(entries_.Size()); }
  SlotMap<K, V>& OriginCollection() { return entries_; }
  const SlotMap<K, V>& OriginCollection() const { return entries_; }
  std::vector<std::pair<std::any, std::any>> Objects() const override { return {entries_.begin(), entries_.end()}; }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

  template <class Key>
  bool Remove(const Key& key) {
    return entries_.Remove(key);
  }
  void Clear() { entries_.Clear(); }
  Dict Clone() const { return *this; }

  // The first and the last entry. In an empty map, First and Last return none, and the other functions throw
  // std::out_of_range.
  const K& FirstKey() const { return End(First_).first; }
  const V& FirstValue() const { return End(First_).second; }
  const K& LastKey() const { return End(Last_).first; }
  const V& LastValue() const { return End(Last_).second; }
  std::optional<Pair> First() const { return Count() ? std::optional(Pair(FirstKey(), FirstValue())) : std::nullopt; }
  std::optional<Pair> Last() const { return Count() ? std::optional(Pair(LastKey(), LastValue())) : std::nullopt; }
  void RemoveFirst() { Remove(K(FirstKey())); }
  void RemoveLast() { Remove(K(LastKey())); }

  // Sorts the entries. `compare` returns a number below 0 if its first argument comes first. If `compare` throws, the
  // map doesn't change.
  Dict& Sort(const std::function<int(const Pair&, const Pair&)>& compare) {
    std::list<Pair> pairs;  // std::list sorts safely even if `compare` gives contradictory results
    for (const auto& [key, value] : entries_) pairs.emplace_back(key, value);
    pairs.sort([&](const Pair& a, const Pair& b) { return compare(a, b) < 0; });
    Clear();
    for (Pair& pair : pairs) Add(std::move(pair.Key), std::move(pair.Value));
    return *this;
  }

 private:
  enum Which { First_, Last_ };
  const std::pair<const K, V>& End(Which which) const {
    const std::pair<const K, V>* found = nullptr;
    for (const auto& entry : entries_) {
      found = &entry;
      if (which == First_) break;
    }
    if (!found) throw std::out_of_range("The map is empty");
    return *found;
  }
  SlotMap<K, V> entries_;
};

// Functions that change a map, and return it, so that calls can be chained.
namespace DictionaryExtension {

template <class K, class V>
SlotMap<K, V>& AddOrReplace(SlotMap<K, V>& map, std::type_identity_t<K> key, std::type_identity_t<V> value) {
  map.Set(std::move(key), std::move(value));
  return map;
}
template <class K, class V>
SlotMap<K, V>& AddAndReplace(SlotMap<K, V>& map, std::type_identity_t<K> key, std::type_identity_t<V> value) {
  return AddOrReplace(map, std::move(key), std::move(value));
}
template <class K, class V>
SlotMap<K, V>& TryAdd(SlotMap<K, V>& map, std::type_identity_t<K> key, std::type_identity_t<V> value) {
  map.Add(std::move(key), std::move(value));
  return map;
}

}  // namespace DictionaryExtension
