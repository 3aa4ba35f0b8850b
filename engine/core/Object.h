#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <type_traits>

#include "engine/core/Record.h"

namespace Engine {

class Object;

/// Names one object for all time, also after it is gone. Starts naming none.
struct ObjectId {
  uint32_t Slot = 0;
  uint32_t Generation = 0;

  bool IsAlive() const;
  /// The object, while it is alive.
  Object* Find() const;

  friend bool operator==(ObjectId, ObjectId) = default;
};

/// Base of all that a Ref refers to: scene objects, components, assets. They are made with `new` and on the main
/// thread, and ended by Retire(). Their memory outlasts them to the end of the frame, and for as long as one of
/// their tasks runs.
class Object : public Record {
 public:
  /// Tells whether an object is of the type that a field wants.
  using Test = std::function<bool(const Object&)>;

  Object();
  ~Object() override;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  ObjectId GetObjectId() const { return _objectId; }
  bool IsAlive() const { return _objectId.IsAlive(); }

  /// For whoever owns the object: from now on every reference to it reads as none. Scene objects and components
  /// are ended by Destroy instead.
  void Retire();

  /// What stands for this object where content names it for a field of another type: for a template its root,
  /// for a scene object a component.
  virtual Object* FindStandIn(const Test&) { return nullptr; }
  /// What content means by the text after "#".
  virtual Object* FindInside(std::string_view /*path*/) { return nullptr; }

  /// For whoever looks for a leak.
  static void ForEachAlive(const std::function<void(const Object&)>& visit);

  /// Frees the retired objects that nothing pins. Runs at the end of every frame.
  static void FreeRetired();

 private:
  friend struct ObjectId;
  friend class ObjectPin;

  struct Slot {
    Object* Occupant;
    uint32_t Generation;  // never 0
    uint32_t NextFree;
  };

  void LeaveSlot();

  static Slot _firstSlot;  // stays empty, for the ids that name none
  static Slot* _slots;

  ObjectId _objectId;
  mutable int _pins = 0;
};

inline bool ObjectId::IsAlive() const { return Object::_slots[Slot].Generation == Generation; }

inline Object* ObjectId::Find() const { return IsAlive() ? Object::_slots[Slot].Occupant : nullptr; }

/// Whether the object is of that class or interface.
template <class T>
bool IsObjectOf(const Object& object) {
  if constexpr (std::is_convertible_v<Object*, const T*>) {
    return true;
  } else {
    return dynamic_cast<const T*>(&object) != nullptr;
  }
}

/// Keeps the memory of an object, though not its life.
class ObjectPin {
 public:
  explicit ObjectPin(const Object& object) : _object(object) { ++_object._pins; }
  ~ObjectPin() { --_object._pins; }
  ObjectPin(const ObjectPin&) = delete;
  ObjectPin& operator=(const ObjectPin&) = delete;

 private:
  const Object& _object;
};

}  // namespace Engine
