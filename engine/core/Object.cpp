/*
 * Gives each object a slot in a growing table and an id of slot and generation, so that an old id
 * stops matching once its object leaves. Free slots form a linked list that ends with 0. Retiring
 * empties the slot at once, while the memory waits for FreeRetired.
 */
#include "engine/core/Object.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Engine {
namespace {

constinit uint32_t objectSlotCount = 1;
constinit uint32_t objectSlotCapacity = 1;
constinit uint32_t firstFreeObjectSlot = 0;

// Never destroyed, like the slots: objects may end while the program's statics do.
std::vector<Object*>& RetiredObjects() {
  static auto* retired = new std::vector<Object*>;
  return *retired;
}

}  // namespace

constinit Object::Slot Object::_firstSlot = {nullptr, 1, 0};
constinit Object::Slot* Object::_slots = &_firstSlot;

Object::Object() {
  if (firstFreeObjectSlot == 0) {
    if (objectSlotCount == objectSlotCapacity) {
      objectSlotCapacity = std::max(4096u, objectSlotCapacity * 2);
      Slot* old = std::exchange(_slots, new Slot[objectSlotCapacity]);
      std::copy_n(old, objectSlotCount, _slots);
      if (old != &_firstSlot) delete[] old;
    }
    firstFreeObjectSlot = objectSlotCount++;
    _slots[firstFreeObjectSlot] = {nullptr, 1, 0};
  }

  Slot& slot = _slots[firstFreeObjectSlot];
  slot.Occupant = this;
  _objectId = {firstFreeObjectSlot, slot.Generation};
  firstFreeObjectSlot = slot.NextFree;
}

Object::~Object() {
  // A retired object has left its slot already, and another object may hold it by now.
  if (IsAlive()) LeaveSlot();
}

void Object::Retire() {
  if (!IsAlive()) return;
  LeaveSlot();
  RetiredObjects().push_back(this);
}

void Object::LeaveSlot() {
  // The generation skips 0 when it wraps, so an id of generation 0 matches no slot.
  _slots[_objectId.Slot] = {nullptr, std::max(_objectId.Generation + 1, 1u), firstFreeObjectSlot};
  firstFreeObjectSlot = _objectId.Slot;
}

void Object::ForEachAlive(const std::function<void(const Object&)>& visit) {
  for (uint32_t slot = 1; slot < objectSlotCount; ++slot) {
    if (_slots[slot].Occupant) visit(*_slots[slot].Occupant);
  }
}

void Object::FreeRetired() {
  // By index: a destructor may retire what its object owned.
  std::vector<Object*>& retired = RetiredObjects();
  // Pinned objects move to the front, where kept never passes i; those retired during the loop are
  // reached in the same pass.
  size_t kept = 0;
  for (size_t i = 0; i < retired.size(); ++i) {
    Object* object = retired[i];
    if (object->_pins > 0) {
      retired[kept++] = object;
    } else {
      delete object;
    }
  }
  retired.resize(kept);
}

}  // namespace Engine
