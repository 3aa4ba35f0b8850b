#pragma once

#include "engine/assets/AssetReference.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/GroupAvailabilityCondition.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

class CharacterCustomizationSubcategory;
class CharacterOption;

ENUM(GroupType, SkinPart, BodyType, Prop);

/// Options of which a character wears one at a time: hair, shoes, hats.
class CharacterCustomizationGroup : public ExtendedCatalogEntry {
 public:
  bool GetIsAvailable(const GroupIdToSlotMap& groupIdToSlot) const {
    return !_availabilityCondition || _availabilityCondition->Evaluate(groupIdToSlot);
  }

  Ref<CharacterCustomizationSubcategory> GetSubcategory() const { return _subcategory; }
  GroupType GetType() const { return _type; }
  bool HasNoneOption() const { return _hasNoneOption; }
  AssetReference GetCustomNoneOptionIconReference() const { return _customNoneOptionIconReference; }
  bool GetRespawnCharacterWhenOptionChanged() const { return _respawnCharacterWhenOptionChanged; }
  Ref<CharacterOption> GetDefaultOption() const { return _defaultOption; }
  ReadOnlyList<Ref<CharacterCustomizationGroup>> GetGroupsToDrop() const { return _groupsToDrop; }
  Ref<CharacterCustomizationGroup> GetCoveringGroup() const { return _coveringGroup; }
  bool GetRepopulateActiveTabWhenOptionChanged() const { return _repopulateActiveTabWhenOptionChanged; }

 private:
  Ref<CharacterCustomizationSubcategory> _subcategory;
  GroupType _type = GroupType::SkinPart;
  bool _hasNoneOption = false;  // it may be left empty
  AssetReference _customNoneOptionIconReference;
  Shared<GroupAvailabilityCondition> _availabilityCondition;
  bool _respawnCharacterWhenOptionChanged = false;
  Ref<CharacterOption> _defaultOption;  // takes the place of one that is missing or doesn't fit any more
  List<Ref<CharacterCustomizationGroup>> _groupsToDrop;  // emptied before an option of this group is put on
  Ref<CharacterCustomizationGroup> _coveringGroup;  // worn over this one, and taken off when it would hide all of it
  bool _repopulateActiveTabWhenOptionChanged = false;

  FIELDS(ExtendedCatalogEntry, _subcategory, _type, _hasNoneOption, _customNoneOptionIconReference,
         _availabilityCondition, _respawnCharacterWhenOptionChanged, _defaultOption, _groupsToDrop, _coveringGroup,
         _repopulateActiveTabWhenOptionChanged)
};

/// A group whose options are props that the character carries.
class CharacterCustomizationPropGroup : public CharacterCustomizationGroup {
 public:
  const Text& GetAttachTransformName() const { return _attachTransformName; }

 private:
  Text _attachTransformName;  // of an object below the character

  FIELDS(CharacterCustomizationGroup, _attachTransformName)
};

/// Groups of which at least one must be worn.
class CharacterCustomizationGroupSet : public Record {
 public:
  ReadOnlyList<Ref<CharacterCustomizationGroup>> GetGroups() const { return _groups; }

 private:
  List<Ref<CharacterCustomizationGroup>> _groups;

  FIELDS(Record, _groups)
};

/// Groups, in the order in which they are shown or put on.
class CharacterCustomizationGroupCatalog : public Catalog<CharacterCustomizationGroup> {
  FIELDS(Catalog<CharacterCustomizationGroup>)
};

}  // namespace Corvane::World
