#pragma once

#include <cstddef>
#include <memory>

namespace Engine {

/// Base of what has behaviour and is held by Shared: managers, sessions, services. `this` of one converts to Shared
/// and Weak, its coroutines keep it, and an event keeps it during its handler and forgets it when it is gone.
///
/// It is made by MakeShared, or is a member of one that is, and then shares its life. One that lives elsewhere, as
/// on a test's stack, is still known to be gone, but nothing can keep it.
class SharedObject {
 public:
  /// For the engine: locking it keeps the object.
  const std::weak_ptr<void>& GetLife() const { return _life; }

  /// For MakeShared: while this exists, what is constructed in the room lives as long as the room.
  class Making {
   public:
    Making(std::shared_ptr<void> room, size_t size);
    ~Making();
    Making(const Making&) = delete;

   private:
    friend class SharedObject;

    std::shared_ptr<void> _room;
    size_t _size;
    Making* _outer;
  };

 protected:
  SharedObject();
  SharedObject(const SharedObject&) : SharedObject() {}
  SharedObject& operator=(const SharedObject&) { return *this; }
  ~SharedObject() = default;

 private:
  std::weak_ptr<void> _life;
  std::shared_ptr<void> _ownLife;  // only outside a room
};

}  // namespace Engine
