#pragma once

#include "engine/assets/AssetReference.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// Base of the conditions under which an action is offered.
class AvailabilityCondition : public Record {
 protected:
  AvailabilityCondition() = default;

  FIELDS(Record)
};

/// Something that a character can be told to do.
class CharacterActionBase : public CatalogEntry {
 public:
  AssetReference GetActionSpriteReference() const { return _actionSpriteReference; }
  Shared<AvailabilityCondition> GetAvailabilityCondition() const { return _availabilityCondition; }
  bool CanInterruptSelf() const { return _canInterruptSelf; }
  void SetCanInterruptSelf(bool value) { _canInterruptSelf = value; }
  int GetActionAnimationIndex() const { return _actionAnimationIndex; }
  void SetActionAnimationIndex(int value) { _actionAnimationIndex = value; }

 protected:
  CharacterActionBase() = default;

 private:
  AssetReference _actionSpriteReference;
  Shared<AvailabilityCondition> _availabilityCondition;  // none: always
  bool _canInterruptSelf = false;                        // asked for while it runs, it starts again
  int _actionAnimationIndex = 0;                         // in the character's animator; negative for none

  FIELDS(CatalogEntry, _actionSpriteReference, _availabilityCondition, _canInterruptSelf, _actionAnimationIndex)
};

/// Every action. Characters save an action by its place here: entries are appended, never moved or removed.
class CharacterActionCatalog : public Catalog<CharacterActionBase> {
 public:
  Ref<CharacterActionBase> GetNoneAction() const { return _noneAction; }

 private:
  Ref<CharacterActionBase> _noneAction;  // stops what a character is doing

  FIELDS(Catalog<CharacterActionBase>, _noneAction)
};

}  // namespace Corvane::World
