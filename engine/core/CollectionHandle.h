#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

#include "engine/core/Errors.h"

namespace Engine {

template <class T>
class Ref;
template <class T>
class Shared;
template <class T>
class Weak;
template <class T>
class List;
template <class T>
class ReadOnlyList;
template <class K, class V>
class OrderedMap;

template <class T>
constexpr bool IsHandle = false;
template <class T>
constexpr bool IsHandle<Ref<T>> = true;
template <class T>
constexpr bool IsHandle<Shared<T>> = true;
template <class T>
constexpr bool IsHandle<Weak<T>> = true;
template <class T>
constexpr bool IsHandle<List<T>> = true;
template <class T>
constexpr bool IsHandle<ReadOnlyList<T>> = true;
template <class K, class V>
constexpr bool IsHandle<OrderedMap<K, V>> = true;

/// How an item is read out of a collection. A handle comes as a copy, which stays what it is whatever happens to the
/// collection, and can't be assigned to by mistake. Any other item is reached where it lies, until the next change.
template <class T>
using ReadItem = std::conditional_t<IsHandle<T>, const T, T&>;

/// Counted contents of any type. Being virtual, their end is compiled once, where they are made, and not wherever a
/// handle ends.
struct CollectionBlock {
  virtual ~CollectionBlock() = default;
  std::atomic<int> Handles = 1;
};

/// What List and OrderedMap have in common: a counted handle on contents that are made at the first change or
/// copy, and that may be absent.
template <class Contents>
class CollectionHandle {
 public:
  CollectionHandle() = default;
  CollectionHandle(std::nullptr_t) : _isAbsent(true) {}
  CollectionHandle(const CollectionHandle& other) : _isAbsent(other._isAbsent) {
    if (_isAbsent) return;
    other.Change();
    _block = other._block;
    _block->Handles.fetch_add(1, std::memory_order_relaxed);
  }
  CollectionHandle(CollectionHandle&& other) noexcept
      : _block(std::exchange(other._block, nullptr)), _isAbsent(other._isAbsent) {}
  CollectionHandle& operator=(CollectionHandle other) noexcept {
    std::swap(_block, other._block);
    _isAbsent = other._isAbsent;
    return *this;
  }
  ~CollectionHandle() {
    if (_block && _block->Handles.fetch_sub(1, std::memory_order_acq_rel) == 1) delete _block;
  }

  bool IsAbsent() const { return _isAbsent; }
  bool IsSameAs(const CollectionHandle& other) const {
    return this == &other || (_block && _block == other._block) || (_isAbsent && other._isAbsent);
  }

  /// None while nothing has been made.
  Contents* Peek() const {
    if (_block) return &static_cast<Block*>(_block)->Value;
    if (_isAbsent) ThrowNullReference();
    return nullptr;
  }

  Contents& Change() const {
    if (!Peek()) _block = new Block;
    return static_cast<Block*>(_block)->Value;
  }

 private:
  struct Block : CollectionBlock {
    Contents Value;
  };

  mutable CollectionBlock* _block = nullptr;
  bool _isAbsent = false;
};

/// Walks a List or an OrderedMap by position, and keeps it alive: a loop whose body changes the collection may skip
/// or repeat an item, but never leaves it.
template <class Contents, class Read>
class CollectionIterator {
 public:
  struct End {};

  explicit CollectionIterator(const CollectionHandle<Contents>& handle) {
    if (handle.Peek()) _handle = handle;
  }

  Read operator*() const { return (*_handle.Peek())[_position]; }
  void operator++() { ++_position; }
  bool operator==(End) const {
    Contents* contents = _handle.Peek();
    return !contents || _position >= contents->size();
  }

 private:
  CollectionHandle<Contents> _handle;
  size_t _position = 0;
};

/// A walk from last to first, which is its own iterator. The body may remove the item in hand and any that were
/// passed; what it adds at the end is not met.
template <class Contents, class Read>
class BackwardWalk {
 public:
  struct End {};

  explicit BackwardWalk(const CollectionHandle<Contents>& handle) {
    if (!handle.Peek()) return;
    _handle = handle;
    _left = handle.Peek()->size();
  }

  BackwardWalk begin() const { return *this; }
  End end() const { return {}; }

  Read operator*() const { return (*_handle.Peek())[_left - 1]; }
  void operator++() { _left = std::min(_left - 1, _handle.Peek()->size()); }
  bool operator==(End) const { return _left == 0; }

 private:
  CollectionHandle<Contents> _handle;
  size_t _left = 0;
};

}  // namespace Engine
