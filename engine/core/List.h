#pragma once

#include <deque>
#include <initializer_list>
#include <type_traits>
#include <vector>

#include "engine/core/CollectionHandle.h"

namespace Engine {

/// A handle on a list: a copy is the same list, Clone() makes another, and const protects the handle only. Starts
/// empty; `nullptr` makes it absent, and using an absent one throws NullReferenceError. Every index is checked.
/// A Ref, Shared or List that is read out of it is a copy: Set writes one.
template <class T>
class List {
 public:
  // std::vector<bool> has no items to refer to.
  using Storage = std::conditional_t<std::is_same_v<T, bool>, std::deque<T>, std::vector<T>>;
  using Iterator = CollectionIterator<Storage, ReadItem<T>>;

  List() = default;
  List(std::nullptr_t) : _handle(nullptr) {}
  List(std::initializer_list<T> items) { Items().assign(items); }
  explicit List(Storage items) { Items() = std::move(items); }

  bool IsNull() const { return _handle.IsAbsent(); }
  bool IsNullOrEmpty() const { return IsNull() || IsEmpty(); }
  bool IsEmpty() const { return Count() == 0; }
  explicit operator bool() const { return !IsNull(); }
  bool operator==(std::nullptr_t) const { return IsNull(); }
  bool IsSameAs(const List& other) const { return _handle.IsSameAs(other._handle); }

  int Count() const {
    Storage* items = _handle.Peek();
    return items ? static_cast<int>(items->size()) : 0;
  }

  ReadItem<T> operator[](int index) const {
    CheckIndex(index, Count());
    return Items()[index];
  }
  ReadItem<T> First() const { return (*this)[0]; }
  ReadItem<T> Last() const { return (*this)[Count() - 1]; }

  /// Of the first equal item, or -1.
  int IndexOf(const T& item) const {
    for (int i = 0; i < Count(); ++i) {
      if (Items()[i] == item) return i;
    }
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }

  void Set(int index, T item) const {
    CheckIndex(index, Count());
    std::swap(Items()[index], item);  // the old one ends when the list is whole again
  }
  void Add(T item) const { Items().push_back(std::move(item)); }
  void AddRange(const List& other) const {
    for (int i = 0, count = other.Count(); i < count; ++i) Add(other[i]);
  }
  void Insert(int index, T item) const {
    CheckIndex(index, Count() + 1);
    Items().insert(Items().begin() + index, std::move(item));
  }

  void RemoveAt(int index) const {
    CheckIndex(index, Count());
    [[maybe_unused]] T removed = std::move(Items()[index]);  // ends when the list is whole again
    Items().erase(Items().begin() + index);
  }
  /// Removes the first equal item; false when there is none.
  bool Remove(const T& item) const {
    int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  /// Returns how many were removed.
  template <class Test>
  int RemoveAll(Test test) const {
    return IsEmpty() ? 0 : static_cast<int>(std::erase_if(Items(), test));
  }
  void Clear() const {
    if (!IsEmpty()) Items().clear();
  }

  /// Another list of the same items. That of an absent list is absent.
  List Clone() const {
    if (IsNull()) return nullptr;
    return IsEmpty() ? List() : List(Items());
  }

  /// The unchecked items, for the standard algorithms.
  Storage& Items() const { return _handle.Change(); }

  Iterator begin() const { return Iterator(_handle); }
  typename Iterator::End end() const { return {}; }
  /// `for (Ref<Prop> child : children.Backwards())`: from last to first, safely under removal.
  BackwardWalk<Storage, ReadItem<T>> Backwards() const { return BackwardWalk<Storage, ReadItem<T>>(_handle); }

 private:
  static void CheckIndex(int index, int count) {
    if (index < 0 || index >= count) ThrowOutOfRange(index, count);
  }

  CollectionHandle<Storage> _handle;
};

}  // namespace Engine
