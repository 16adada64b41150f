// A map and a set that keep the order of insertion: what the player sees and what is saved depends on it.
#pragma once
#include <initializer_list>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Hash.h"

namespace sixfold {

// A vector of entries with a hash index. Removing shifts the later entries. Any insertion or removal invalidates
// references.
template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<K, V>;
  using value_type = Entry;
  using iterator = typename std::vector<Entry>::iterator;
  using const_iterator = typename std::vector<Entry>::const_iterator;

  OrderedMap() = default;
  // A key listed twice keeps its first place and takes the last value: {a, 1}, {b, 2}, {a, 3}
  // gives a = 3, then b = 2.
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Set(entry.first, entry.second);
  }

  V& operator[](const K& key) {
    // A new key is indexed at the current size, which is the place that emplace_back then fills. A
    // key that is already there keeps its place, and the size passed in is ignored.
    const auto [at, added] = index_.try_emplace(key, entries_.size());
    if (added) entries_.emplace_back(key, V{});
    return entries_[at->second].second;
  }
  void Set(const K& key, V value) { (*this)[key] = std::move(value); }
  bool Add(const K& key, V value) {  // false and no change when the key is there
    if (Contains(key)) return false;
    Set(key, std::move(value));
    return true;
  }
  template <class Q>
  V* Find(const Q& key) {
    const auto at = index_.find(key);
    return at == index_.end() ? nullptr : &entries_[at->second].second;
  }
  template <class Q>
  const V* Find(const Q& key) const {
    // The other Find only looks up, so the cast changes nothing in the map.
    return const_cast<OrderedMap*>(this)->Find(key);
  }
  template <class Q>
  V Get(const Q& key, V otherwise = V{}) const {
    const V* value = Find(key);
    return value ? *value : otherwise;
  }
  template <class Q>
  bool Contains(const Q& key) const {
    return index_.find(key) != index_.end();
  }
  template <class Q>
  bool Remove(const Q& key) {
    const auto at = index_.find(key);
    if (at == index_.end()) return false;
    // Copied because the erase ends the iterator. key is not used after the lookup, so it may
    // refer to the key inside the entry that is being removed.
    const size_t place = at->second;
    index_.erase(at);
    entries_.erase(entries_.begin() + place);
    // The entries behind the gap have moved down by one and their indices must follow: removing b
    // from a, b, c, d takes c from 2 to 1 and d from 3 to 2.
    for (size_t i = place; i < entries_.size(); ++i) index_.find(entries_[i].first)->second = i;
    return true;
  }
  void Clear() { entries_.clear(), index_.clear(); }

  size_t Size() const { return entries_.size(); }
  bool Empty() const { return entries_.empty(); }
  const Entry& At(size_t place) const { return entries_[place]; }
  // An entry's value may be changed through these but not its key, because index_ holds its own
  // copy of the key.
  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }
  // Order counts: the same pairs inserted in another order are not equal.
  bool operator==(const OrderedMap& other) const { return entries_ == other.entries_; }

 private:
  std::vector<Entry> entries_;
  // Maps each key to its place in entries_; both must change together.
  std::unordered_map<K, size_t, KeyHash, KeyEqual> index_;
};

// Works like OrderedMap without values. Iteration is read-only, since a changed key would no
// longer match the index.
template <class K>
class OrderedSet {
 public:
  using value_type = K;
  using const_iterator = typename std::vector<K>::const_iterator;
  OrderedSet() = default;
  OrderedSet(std::initializer_list<K> keys) {
    for (const K& key : keys) Add(key);
  }
  bool Add(const K& key) {
    // try_emplace does the test and the indexing in one lookup; a key that is already there keeps
    // its place.
    if (!index_.try_emplace(key, keys_.size()).second) return false;
    keys_.push_back(key);
    return true;
  }
  template <class Q>
  bool Contains(const Q& key) const {
    return index_.find(key) != index_.end();
  }
  template <class Q>
  bool Remove(const Q& key) {
    const auto at = index_.find(key);
    if (at == index_.end()) return false;
    const size_t place = at->second;
    index_.erase(at);
    keys_.erase(keys_.begin() + place);
    for (size_t i = place; i < keys_.size(); ++i) index_.find(keys_[i])->second = i;
    return true;
  }
  void Clear() { keys_.clear(), index_.clear(); }
  size_t Size() const { return keys_.size(); }
  bool Empty() const { return keys_.empty(); }
  const K& At(size_t place) const { return keys_[place]; }
  auto begin() const { return keys_.begin(); }
  auto end() const { return keys_.end(); }
  bool operator==(const OrderedSet& other) const { return keys_ == other.keys_; }

 private:
  std::vector<K> keys_;
  std::unordered_map<K, size_t, KeyHash, KeyEqual> index_;
};

}  // namespace sixfold
