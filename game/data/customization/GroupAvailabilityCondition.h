#pragma once

#include "engine/types/Fields.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

/// Decides by what a character wears whether a group or an option is offered for it.
class GroupAvailabilityCondition : public Record {
 public:
  virtual bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const = 0;

  FIELDS(Record)
};

}  // namespace Corvane::World
