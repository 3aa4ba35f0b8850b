/*
 * Models the choices of character customization as authored data that is read through getters. An
 * authored option is its own definition, whereas a conversion strategy takes an authored option
 * and a stored slot and gives back another ICharacterOption. Whether an option may be shown is
 * worked out from the slots passed in, so the option itself keeps no state about the wearer. A
 * prop option adds a catalog entry to the common data.
 */
#pragma once

#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/customization/GroupAvailabilityCondition.h"
#include "game/data/customization/ICharacterOption.h"
#include "game/data/props/ThumbnailData.h"
#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class CharacterOption;
class CharacterOptionVFXConfig;
// Has to stay a forward declaration: its own header includes this one and derives from
// CharacterOption, so including it here would make a circle.
class CharacterSkinPartOption;
class ColorVariationSet;
class PropCatalogEntry;
class PropMetadataTag;

/// Makes an option that the player has designed out of what its slot has stored.
class CharacterCustomizationSlotOptionConversionStrategy : public Record {
 public:
  virtual Ref<ICharacterOption> ConvertToOption(Ref<CharacterOption> optionDefinition,
                                                Shared<CharacterCustomizationSlot> slot) const = 0;

  FIELDS(Record)
};

/// One choice of a customization group. Recipes save it by its id.
class CharacterOption : public CatalogEntry, public virtual ICharacterOption {
 public:
  // Lets code that holds any ICharacterOption reach the authored data in one way, without asking
  // first which kind it has.
  Ref<CharacterOption> GetDefinition() override { return this; }

  bool GetIsDisplayable(const GroupIdToSlotMap& groupIdToSlot) const {
    // An option without a condition is displayable whatever is worn. The null test must come
    // first, as the short circuit keeps Evaluate from being called through an empty pointer.
    return !_displayabilityCondition || _displayabilityCondition->Evaluate(groupIdToSlot);
  }

  Ref<CharacterCustomizationGroup> GetGroup() const { return _group; }
  const ThumbnailData& GetThumbnailData() const { return _thumbnailData; }
  Shared<GroupAvailabilityCondition> GetDisplayabilityCondition() const { return _displayabilityCondition; }
  Ref<ColorVariationSet> GetColorVariationSet() const { return _colorVariationSet; }
  Shared<CharacterOptionVFXConfig> GetCharacterOptionVFXConfig() const { return _characterOptionVFXConfig; }
  Shared<CharacterCustomizationSlotOptionConversionStrategy> GetSlotOptionConversionStrategy() const {
    return _slotOptionConversionStrategy;
  }
  // The element type admits skin part options only, so a CharacterPropOption can't be brought
  // along through this list.
  ReadOnlyList<Ref<CharacterSkinPartOption>> GetAdditionalOptionsToEquip() const { return _additionalOptionsToEquip; }
  ReadOnlyList<Shared<PropMetadataTag>> GetMetaData() const { return _metaData; }

 protected:
  // Protected, so that ordinary outside code makes one of the derived kinds rather than a bare
  // option.
  CharacterOption() = default;

 private:
  Ref<CharacterCustomizationGroup> _group;
  ThumbnailData _thumbnailData;
  Shared<GroupAvailabilityCondition> _displayabilityCondition;
  Ref<ColorVariationSet> _colorVariationSet;  // none: its colours are fixed
  Shared<CharacterOptionVFXConfig> _characterOptionVFXConfig;
  Shared<CharacterCustomizationSlotOptionConversionStrategy> _slotOptionConversionStrategy;
  List<Ref<CharacterSkinPartOption>> _additionalOptionsToEquip;
  List<Shared<PropMetadataTag>> _metaData;

  FIELDS(CatalogEntry, _group, _thumbnailData, _displayabilityCondition, _colorVariationSet, _characterOptionVFXConfig,
         _slotOptionConversionStrategy, _additionalOptionsToEquip, _metaData)
};

/// A prop that is attached to the character.
class CharacterPropOption : public CharacterOption {
 public:
  Ref<PropCatalogEntry> GetPropCatalogEntry() const { return _propCatalogEntry; }

 private:
  Ref<PropCatalogEntry> _propCatalogEntry;

  FIELDS(CharacterOption, _propCatalogEntry)
};

/// Options of any groups.
class CharacterOptionCatalog : public Catalog<CharacterOption> {
  FIELDS(Catalog<CharacterOption>)
};

}  // namespace Corvane::World
