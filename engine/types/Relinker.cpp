/*
 * Keeps the copies in one table for the whole program, indexed by the slot of the original.
 */
#include "engine/types/Relinker.h"

#include "engine/types/Type.h"

namespace Engine {
namespace {

std::vector<Object*> copiesBySlot;  // all null between two copies; kept, so that a copy allocates no table

}  // namespace

Relinker::~Relinker() {
  // Clears only the slots that were used, so the cost follows the copied tree, not the table.
  for (uint32_t slot : _slots) copiesBySlot[slot] = nullptr;
}

void Relinker::Add(const Object& original, Object& copy) {
  const uint32_t slot = original.GetObjectId().Slot;
  // Grows past what is needed: slot 10 makes 21 entries.
  if (slot >= copiesBySlot.size()) copiesBySlot.resize(slot * 2 + 1);
  copiesBySlot[slot] = &copy;
  _slots.push_back(slot);
}

Object* Relinker::FindCopy(ObjectId original) const {
  return original.Slot < copiesBySlot.size() && original.IsAlive() ? copiesBySlot[original.Slot] : nullptr;
}

void Relinker::CopyFields(Record& to, const Record& from, const Type& type) const {
  for (const Field& field : type.GetFields(from)) field.Type->Copy(field.In(to), field.In(from), *this);
}

}  // namespace Engine
