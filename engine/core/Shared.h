#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <new>

#include "engine/core/Errors.h"
#include "engine/core/SharedObject.h"

namespace Engine {

/// Data that raises no events, so that nothing can let go of it in the middle of its own call: a struct of public
/// members, or what has a JSON form.
template <class T>
concept PlainRecord = std::is_aggregate_v<T> || requires(std::remove_const_t<T>& record, int& json) {
  record.Members(json);
};

/// What `->` goes through: it keeps the object to the end of the statement.
template <class T>
class HeldForCall {
 public:
  explicit HeldForCall(std::shared_ptr<T> pointer) : _pointer(std::move(pointer)) {
    if (!_pointer) ThrowNullReference();
  }
  T* operator->() const { return _pointer.get(); }

 private:
  std::shared_ptr<T> _pointer;
};

/// Shared ownership of a record or a manager. Starts as none; reading through none throws NullReferenceError.
/// What is called through it lives until the call returns. Two are equal when they hold the same object.
template <class T>
class Shared {
 public:
  Shared() = default;
  Shared(std::nullptr_t) {}
  Shared(std::shared_ptr<T> pointer) : _pointer(std::move(pointer)) {}
  template <class U>
  requires std::convertible_to<U*, T*> Shared(const Shared<U>& other) : _pointer(other.GetOwner()) {}
  /// Of `this`. None in its destructor.
  template <std::derived_from<SharedObject> U>
  requires std::convertible_to<U*, T*> Shared(U* object) {
    if (auto owner = object ? object->GetLife().lock() : nullptr) _pointer = {std::move(owner), object};
  }

  auto operator->() const {
    if constexpr (PlainRecord<T>) {
      return &**this;
    } else {
      return HeldForCall<T>(_pointer);
    }
  }
  T& operator*() const {
    if (!_pointer) ThrowNullReference();
    return *_pointer;
  }
  explicit operator bool() const { return _pointer != nullptr; }

  /// The same object as another type, or none.
  template <class U>
  Shared<U> As() const {
    return std::dynamic_pointer_cast<U>(_pointer);
  }

  /// For the engine.
  const std::shared_ptr<T>& GetOwner() const { return _pointer; }

  template <class U>
  bool operator==(const Shared<U>& other) const {
    return _pointer == other.GetOwner();
  }
  bool operator==(std::nullptr_t) const { return !_pointer; }

 private:
  std::shared_ptr<T> _pointer;
};

template <class T>
Shared(T*) -> Shared<T>;

/// How the owned point back at their owner. It owns nothing and reads as none once its object is gone; reading
/// through none throws NullReferenceError. T may be only declared.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  template <class U>
  requires std::convertible_to<U*, T*> Weak(const Shared<U>& shared) : _pointer(shared.GetOwner()) {}
  template <class U>
  requires std::convertible_to<U*, T*> Weak(const Weak<U>& other) : Weak(other.Lock()) {}
  /// Of `this`, also in its constructor.
  template <std::derived_from<SharedObject> U>
  requires std::convertible_to<U*, T*> Weak(U* object) : Weak(Shared<T>(object)) {}

  HeldForCall<T> operator->() const { return HeldForCall<T>(_pointer.lock()); }
  explicit operator bool() const { return !_pointer.expired(); }
  /// The object, or none.
  Shared<T> Lock() const { return _pointer.lock(); }

  bool operator==(const Weak& other) const { return Lock() == other.Lock(); }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  std::weak_ptr<T> _pointer;
};

template <class T>
Weak(T*) -> Weak<T>;
template <class T>
Weak(Shared<T>) -> Weak<T>;

template <class T, class... Arguments>
Shared<T> MakeShared(Arguments&&... arguments) {
  if constexpr (std::derived_from<T, SharedObject>) {
    // The count exists before the object, so that its constructor can hand out references to it.
    struct Room {
      Room() {}
      ~Room() {
        if (Occupant) Occupant->~T();
      }
      alignas(T) std::byte Bytes[sizeof(T)];
      T* Occupant = nullptr;
    };
    auto room = std::make_shared<Room>();
    SharedObject::Making making(room, sizeof(T));
    room->Occupant = new (room->Bytes) T(std::forward<Arguments>(arguments)...);
    return std::shared_ptr<T>(room, room->Occupant);
  } else {
    return std::make_shared<T>(std::forward<Arguments>(arguments)...);
  }
}

}  // namespace Engine

template <class T>
struct std::hash<Engine::Shared<T>> {
  size_t operator()(const Engine::Shared<T>& shared) const { return std::hash<T*>()(shared.GetOwner().get()); }
};
