#pragma once

#include <deque>
#include <initializer_list>
#include <type_traits>
#include <vector>

#include "engine/core/CollectionHandle.h"

namespace Engine {

/// What a getter hands out of a list that its owner alone changes: everybody may read it, and sees every later change.
/// Any List converts to one, and `Clone()` makes a List of one's own. Every index is checked.
template <class T>
class ReadOnlyList {
 public:
  // std::vector<bool> has no items to refer to.
  using Storage = std::conditional_t<std::is_same_v<T, bool>, std::deque<T>, std::vector<T>>;
  /// A Ref, Shared or List comes as a copy, any other item is seen where it lies.
  using Item = std::conditional_t<IsHandle<T>, const T, const T&>;
  using Iterator = CollectionIterator<Storage, Item>;

  ReadOnlyList() = default;
  ReadOnlyList(std::nullptr_t) : _handle(nullptr) {}
  ReadOnlyList(std::initializer_list<T> items) { _handle.Change().assign(items); }

  bool IsNull() const { return _handle.IsAbsent(); }
  bool IsNullOrEmpty() const { return IsNull() || IsEmpty(); }
  bool IsEmpty() const { return Count() == 0; }
  explicit operator bool() const { return !IsNull(); }
  bool operator==(std::nullptr_t) const { return IsNull(); }
  bool IsSameAs(const ReadOnlyList& other) const { return _handle.IsSameAs(other._handle); }

  int Count() const {
    Storage* items = _handle.Peek();
    return items ? static_cast<int>(items->size()) : 0;
  }

  Item operator[](int index) const { return At(index); }
  Item First() const { return At(0); }
  Item Last() const { return At(Count() - 1); }

  /// Of the first equal item, or -1.
  int IndexOf(const T& item) const {
    for (int i = 0; i < Count(); ++i) {
      if ((*_handle.Peek())[i] == item) return i;
    }
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }

  /// Another list of the same items. That of an absent list is absent.
  List<T> Clone() const {
    if (IsNull()) return nullptr;
    return IsEmpty() ? List<T>() : List<T>(*_handle.Peek());
  }

  Iterator begin() const { return Iterator(_handle); }
  typename Iterator::End end() const { return {}; }
  /// `for (Ref<Prop> child : children.Backwards())`: from last to first, safely under removal.
  BackwardWalk<Storage, Item> Backwards() const { return BackwardWalk<Storage, Item>(_handle); }

 protected:
  T& At(int index) const {
    CheckIndex(index, Count());
    return (*_handle.Peek())[index];
  }
  static void CheckIndex(int index, int count) {
    if (index < 0 || index >= count) ThrowOutOfRange(index, count);
  }

  CollectionHandle<Storage> _handle;
};

/// A handle on a list: a copy is the same list, Clone() makes another, and const protects the handle only. Starts
/// empty; `nullptr` makes it absent, and using an absent one throws NullReferenceError. Every index is checked.
/// A Ref, Shared or List that is read out of it is a copy: Set writes one.
template <class T>
class List : public ReadOnlyList<T> {
 public:
  using typename ReadOnlyList<T>::Storage;
  using Iterator = CollectionIterator<Storage, ReadItem<T>>;
  using ReadOnlyList<T>::Count;
  using ReadOnlyList<T>::IsEmpty;

  List() = default;
  List(std::nullptr_t) : ReadOnlyList<T>(nullptr) {}
  List(std::initializer_list<T> items) : ReadOnlyList<T>(items) {}
  explicit List(Storage items) { Items() = std::move(items); }

  ReadItem<T> operator[](int index) const { return At(index); }
  ReadItem<T> First() const { return At(0); }
  ReadItem<T> Last() const { return At(Count() - 1); }

  void Set(int index, T item) const {
    std::swap(At(index), item);  // the old one ends when the list is whole again
  }
  void Add(T item) const { Items().push_back(std::move(item)); }
  void AddRange(const ReadOnlyList<T>& other) const {
    for (int i = 0, count = other.Count(); i < count; ++i) Add(other[i]);
  }
  void Insert(int index, T item) const {
    CheckIndex(index, Count() + 1);
    Items().insert(Items().begin() + index, std::move(item));
  }

  void RemoveAt(int index) const {
    [[maybe_unused]] T removed = std::move(At(index));  // ends when the list is whole again
    Items().erase(Items().begin() + index);
  }
  /// Removes the first equal item; false when there is none.
  bool Remove(const T& item) const {
    int index = this->IndexOf(item);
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

  /// The unchecked items, for the standard algorithms.
  Storage& Items() const { return _handle.Change(); }

  Iterator begin() const { return Iterator(_handle); }
  typename Iterator::End end() const { return {}; }
  /// As that of ReadOnlyList.
  BackwardWalk<Storage, ReadItem<T>> Backwards() const { return BackwardWalk<Storage, ReadItem<T>>(_handle); }

 private:
  using ReadOnlyList<T>::_handle;
  using ReadOnlyList<T>::At;
  using ReadOnlyList<T>::CheckIndex;
};

}  // namespace Engine
