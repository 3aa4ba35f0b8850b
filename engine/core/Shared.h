#pragma once

#include <concepts>
#include <memory>

#include "engine/core/Errors.h"

namespace Engine {

/// Shared ownership of a record or a manager. Starts as none; reading through none throws NullReferenceError.
/// Two are equal when they hold the same object.
template <class T>
class Shared {
 public:
  Shared() = default;
  Shared(std::nullptr_t) {}
  Shared(std::shared_ptr<T> pointer) : _pointer(std::move(pointer)) {}
  template <class U>
  requires std::convertible_to<U*, T*> Shared(const Shared<U>& other) : _pointer(other.GetOwner()) {}

  T* operator->() const {
    if (!_pointer) ThrowNullReference();
    return _pointer.get();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return _pointer != nullptr; }

  /// The same object as another type, or none.
  template <class U>
  Shared<U> As() const {
    return std::dynamic_pointer_cast<U>(_pointer);
  }

  /// For the engine, and for making a std::weak_ptr where two objects would hold each other.
  const std::shared_ptr<T>& GetOwner() const { return _pointer; }

  template <class U>
  bool operator==(const Shared<U>& other) const {
    return _pointer == other.GetOwner();
  }
  bool operator==(std::nullptr_t) const { return !_pointer; }

 private:
  std::shared_ptr<T> _pointer;
};

template <class T, class... Arguments>
Shared<T> MakeShared(Arguments&&... arguments) {
  return std::make_shared<T>(std::forward<Arguments>(arguments)...);
}

}  // namespace Engine

template <class T>
struct std::hash<Engine::Shared<T>> {
  size_t operator()(const Engine::Shared<T>& shared) const { return std::hash<T*>()(shared.GetOwner().get()); }
};
