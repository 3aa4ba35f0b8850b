#pragma once

#include <concepts>
#include <functional>

#include "engine/core/Errors.h"
#include "engine/core/IsAlso.h"
#include "engine/core/Object.h"

namespace Engine {

/// A reference to a scene object, a component, an asset, or an interface of one. It owns nothing and reads as none
/// once its object is gone; reading through none throws NullReferenceError. T may be only declared.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  /// Usually of `this`.
  template <class U>
  requires IsAlso<U, T> Ref(U* object) : _pointer(object) {
    if constexpr (std::derived_from<U, Object>) {
      if (object) _id = object->GetObjectId();
    } else {
      if (object) _id = dynamic_cast<const Object&>(*object).GetObjectId();
    }
  }
  template <class U>
  requires IsAlso<U, T> Ref(const Ref<U>& other) : _pointer(other.Get()), _id(other.GetId()) {}

  T* operator->() const {
    if (!_id.IsAlive()) ThrowNullReference();
    return _pointer;
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return _id.IsAlive(); }
  /// Whether it names an object, be it alive or gone.
  bool IsSet() const { return _id != ObjectId(); }

  /// The same object as another class or interface, or none.
  template <class U>
  Ref<U> As() const {
    return dynamic_cast<U*>(_id.Find());
  }
  /// Like As, but an object of another type throws InvalidCastError.
  template <class U>
  Ref<U> Cast() const {
    Ref<U> cast = As<U>();
    if (*this && !cast) throw InvalidCastError();
    return cast;
  }

  /// For the engine: the unchecked object, or null.
  T* Get() const { return _id.IsAlive() ? _pointer : nullptr; }
  ObjectId GetId() const { return _id; }

  /// Whether both name the same object, alive or gone: a reference stays a good key of a map.
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return _id == other.GetId();
  }
  bool operator==(const Object* object) const { return object ? _id == object->GetObjectId() : !*this; }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  T* _pointer = nullptr;
  ObjectId _id;
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
  size_t operator()(const Engine::Ref<T>& ref) const { return ref.GetId().Slot; }
};
