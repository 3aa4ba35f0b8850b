#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <new>

#include "engine/core/Errors.h"
#include "engine/core/IsAlso.h"
#include "engine/core/SharedObject.h"

namespace Engine {

template <class T>
class Shared;

/// Data that raises no events, so that nothing can let go of it in the middle of its own call: a struct of public
/// members, or what has a JSON form.
template <class T>
concept PlainRecord = std::is_aggregate_v<T> || requires(std::remove_const_t<T>& record, int& json) {
  record.Members(json);
};

/// Owns an object without naming its class, which spares the compiler a std::shared_ptr for each.
using AnyOwner = std::shared_ptr<const void>;

/// What `->` goes through: it keeps the object to the end of the statement.
template <class T>
class HeldForCall {
 public:
  explicit HeldForCall(Shared<T> object) : _object(std::move(object)) {
    if (!_object) ThrowNullReference();
  }
  T* operator->() const { return _object.Get(); }

 private:
  Shared<T> _object;
};

/// Shared ownership of a record or a manager. Starts as none; reading through none throws NullReferenceError.
/// What is called through it lives until the call returns. Two are equal when they hold the same object.
template <class T>
class Shared {
 public:
  Shared() = default;
  Shared(std::nullptr_t) {}
  template <class U>
  requires IsAlso<U, T> Shared(std::shared_ptr<U> pointer) {
    T* object = pointer.get();
    *this = Shared(std::move(pointer), object);
  }
  template <class U>
  requires IsAlso<U, T> Shared(const Shared<U>& other) : Shared(other.GetOwner(), other.Get()) {}
  /// Of `this`. None in its destructor.
  template <std::derived_from<SharedObject> U>
  requires IsAlso<U, T> Shared(U* object) {
    if (auto owner = object ? object->GetLife().lock() : nullptr) *this = Shared(std::move(owner), object);
  }
  /// For the engine: the object lives as long as its owner.
  Shared(AnyOwner owner, T* object) : _owner(std::move(owner), object) {}

  auto operator->() const {
    if constexpr (PlainRecord<T>) {
      return &**this;
    } else {
      return HeldForCall<T>(*this);
    }
  }
  T& operator*() const {
    if (!_owner) ThrowNullReference();
    return *Get();
  }
  explicit operator bool() const { return _owner != nullptr; }

  /// The same object as another type, or none.
  template <class U>
  Shared<U> As() const {
    U* object = dynamic_cast<U*>(Get());
    return object ? Shared<U>(_owner, object) : nullptr;
  }

  /// For the engine: the unchecked object, or null.
  T* Get() const { return static_cast<T*>(const_cast<void*>(_owner.get())); }
  const AnyOwner& GetOwner() const { return _owner; }

  template <class U>
  bool operator==(const Shared<U>& other) const {
    return Get() == other.Get();
  }
  bool operator==(std::nullptr_t) const { return !_owner; }

 private:
  AnyOwner _owner;  // points to the T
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
  requires IsAlso<U, T> Weak(const Shared<U>& shared) : _life(Shared<T>(shared).GetOwner()) {}
  template <class U>
  requires IsAlso<U, T> Weak(const Weak<U>& other) : Weak(other.Lock()) {}
  /// Of `this`, also in its constructor.
  template <std::derived_from<SharedObject> U>
  requires IsAlso<U, T> Weak(U* object) : Weak(Shared<T>(object)) {}

  HeldForCall<T> operator->() const { return HeldForCall<T>(Lock()); }
  explicit operator bool() const { return !_life.expired(); }
  /// The object, or none.
  Shared<T> Lock() const {
    AnyOwner owner = _life.lock();
    T* object = static_cast<T*>(const_cast<void*>(owner.get()));
    return Shared<T>(std::move(owner), object);
  }

  bool operator==(const Weak& other) const { return Lock() == other.Lock(); }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  std::weak_ptr<const void> _life;  // points to the T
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
    T* object = room->Occupant;
    return Shared<T>(std::move(room), object);
  } else {
    return std::make_shared<T>(std::forward<Arguments>(arguments)...);
  }
}

}  // namespace Engine

template <class T>
struct std::hash<Engine::Shared<T>> {
  size_t operator()(const Engine::Shared<T>& shared) const { return std::hash<T*>()(shared.Get()); }
};
