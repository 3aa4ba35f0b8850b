#pragma once

#include <atomic>
#include <cstddef>
#include <utility>

#include "engine/core/Errors.h"

namespace Engine {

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
    if (_block) return &_block->Value;
    if (_isAbsent) ThrowNullReference();
    return nullptr;
  }

  Contents& Change() const {
    if (!Peek()) _block = new Block;
    return _block->Value;
  }

 private:
  struct Block {
    std::atomic<int> Handles = 1;
    Contents Value;
  };

  mutable Block* _block = nullptr;
  bool _isAbsent = false;
};

/// Walks a List or an OrderedMap by position, and keeps it alive: a loop whose body changes the collection may skip
/// or repeat an item, but never leaves it.
template <class Contents, class Item>
class CollectionIterator {
 public:
  struct End {};

  explicit CollectionIterator(const CollectionHandle<Contents>& handle) {
    if (handle.Peek()) _handle = handle;
  }

  Item& operator*() const { return (*_handle.Peek())[_position]; }
  void operator++() { ++_position; }
  bool operator==(End) const {
    Contents* contents = _handle.Peek();
    return !contents || _position >= contents->size();
  }

 private:
  CollectionHandle<Contents> _handle;
  size_t _position = 0;
};

}  // namespace Engine
