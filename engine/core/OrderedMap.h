#pragma once

#include <bit>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <vector>

#include "engine/core/List.h"

namespace Engine {

/// A handle on a map that keeps the order of insertion; shared, absent and empty as a List is.
/// Walk it with `for (auto& [key, value] : map)`. A Ref, Shared or List that is read out of it is a copy: Set writes
/// one.
template <class K, class V>
class OrderedMap {
 public:
  struct Entry {
    K Key;  // never changed in place
    V Value;
  };

 private:
  /// Small maps are searched from the front; larger ones get a table of positions, probed linearly.
  struct Table {
    static constexpr size_t LargestUnindexed = 8;

    std::vector<Entry> Entries;
    std::vector<int> Positions;  // -1 is free; at most half full

    size_t size() const { return Entries.size(); }
    Entry& operator[](size_t position) { return Entries[position]; }

    int& PlaceOf(const K& key) {
      size_t mask = Positions.size() - 1;
      size_t place = (std::hash<K>()(key) * UINT64_C(0x9E3779B97F4A7C15) >> 32) & mask;
      while (Positions[place] >= 0 && !(Entries[Positions[place]].Key == key)) place = (place + 1) & mask;
      return Positions[place];
    }

    int Find(const K& key) {
      if (!Positions.empty()) return PlaceOf(key);
      for (size_t i = 0; i < size(); ++i) {
        if (Entries[i].Key == key) return static_cast<int>(i);
      }
      return -1;
    }

    void Append(K key, V value) {
      Entries.push_back({std::move(key), std::move(value)});
      if (size() * 2 > Positions.size()) return Reindex();
      PlaceOf(Entries.back().Key) = static_cast<int>(size() - 1);
    }

    void Reindex() {
      if (size() <= LargestUnindexed) return Positions.clear();
      Positions.assign(std::bit_ceil(size() * 3), -1);
      for (size_t i = 0; i < size(); ++i) PlaceOf(Entries[i].Key) = static_cast<int>(i);
    }
  };

 public:
  using Iterator = CollectionIterator<Table, std::conditional_t<IsHandle<K> || IsHandle<V>, const Entry, Entry&>>;

  OrderedMap() = default;
  OrderedMap(std::nullptr_t) : _handle(nullptr) {}
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Set(entry.Key, entry.Value);
  }

  bool IsNull() const { return _handle.IsAbsent(); }
  bool IsNullOrEmpty() const { return IsNull() || IsEmpty(); }
  bool IsEmpty() const { return Count() == 0; }
  explicit operator bool() const { return !IsNull(); }
  bool operator==(std::nullptr_t) const { return IsNull(); }
  bool IsSameAs(const OrderedMap& other) const { return _handle.IsSameAs(other._handle); }

  int Count() const {
    Table* table = _handle.Peek();
    return table ? static_cast<int>(table->size()) : 0;
  }
  bool ContainsKey(const K& key) const { return PositionOf(key) >= 0; }

  /// Never adds: throws KeyNotFoundError.
  ReadItem<V> operator[](const K& key) const {
    int position = PositionOf(key);
    if (position < 0) throw KeyNotFoundError();
    return ValueAt(position);
  }
  std::optional<V> TryGet(const K& key) const {
    int position = PositionOf(key);
    if (position < 0) return std::nullopt;
    return ValueAt(position);
  }
  V GetOrDefault(const K& key, V otherwise = V()) const {
    int position = PositionOf(key);
    return position < 0 ? otherwise : ValueAt(position);
  }
  ReadItem<V> GetOrAdd(const K& key) const {
    TryAdd(key, V());
    return (*this)[key];
  }

  /// Adds, or replaces the value where it stands.
  void Set(K key, V value) const {
    int position = PositionOf(key);
    if (position < 0) return _handle.Change().Append(std::move(key), std::move(value));
    std::swap(ValueAt(position), value);  // the old one ends when the map is whole again
  }
  /// False, and no change, when the key is there.
  bool TryAdd(K key, V value) const {
    if (ContainsKey(key)) return false;
    _handle.Change().Append(std::move(key), std::move(value));
    return true;
  }
  /// Throws ArgumentError when the key is there.
  void Add(K key, V value) const {
    if (!TryAdd(std::move(key), std::move(value)))
      throw ArgumentError("An item with the same key has already been added.");
  }

  /// Takes time in proportion to the size of the map.
  bool Remove(const K& key) const {
    int position = PositionOf(key);
    if (position < 0) return false;

    Table& table = _handle.Change();
    [[maybe_unused]] Entry removed = std::move(table[position]);  // ends when the table is whole again
    table.Entries.erase(table.Entries.begin() + position);
    table.Reindex();
    return true;
  }
  void Clear() const {
    if (!IsEmpty()) std::exchange(_handle.Change(), {});
  }

  List<K> Keys() const {
    List<K> keys;
    for (const Entry& entry : *this) keys.Add(entry.Key);
    return keys;
  }
  List<V> Values() const {
    List<V> values;
    for (const Entry& entry : *this) values.Add(entry.Value);
    return values;
  }

  /// Another map of the same entries. That of an absent map is absent.
  OrderedMap Clone() const {
    if (IsNull()) return nullptr;
    OrderedMap clone;
    if (!IsEmpty()) clone._handle.Change() = _handle.Change();
    return clone;
  }

  Iterator begin() const { return Iterator(_handle); }
  typename Iterator::End end() const { return {}; }

 private:
  int PositionOf(const K& key) const {
    Table* table = _handle.Peek();
    return table ? table->Find(key) : -1;
  }
  V& ValueAt(int position) const { return _handle.Change()[position].Value; }

  CollectionHandle<Table> _handle;
};

}  // namespace Engine
