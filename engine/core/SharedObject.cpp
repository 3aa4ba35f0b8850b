/*
 * Finds, while an object is constructed, the room it lies in and shares that room's lifetime;
 * nested makings form a stack per thread.
 */
#include "engine/core/SharedObject.h"

#include <cstdint>
#include <utility>

namespace Engine {
namespace {

thread_local SharedObject::Making* innermostMaking = nullptr;

}  // namespace

SharedObject::Making::Making(std::shared_ptr<void> room, size_t size)
    : _room(std::move(room)), _size(size), _outer(std::exchange(innermostMaking, this)) {}

SharedObject::Making::~Making() { innermostMaking = _outer; }

SharedObject::SharedObject() {
  for (const Making* making = innermostMaking; making; making = making->_outer) {
    // Unsigned subtraction wraps for addresses below the room, so one comparison checks both ends.
    if (reinterpret_cast<uintptr_t>(this) - reinterpret_cast<uintptr_t>(making->_room.get()) < making->_size) {
      _life = making->_room;
      return;
    }
  }
  _life = _ownLife = std::make_shared<char>();
}

}  // namespace Engine
