/*
 * Ties the game's catalogs together in one asset, so that code holding the index can get from it
 * to any of them. A caller usually starts at Instance, goes through one of the three nested
 * records where the catalog belongs to the character creator, builder mode or effects, and ends
 * with a Ref to a catalog. Beside whole catalogs it also names single categories, groups and sets
 * that code needs directly, without a search by id. The getters only read, and none of them checks
 * whether its reference is set.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

// These declarations are enough for passing a Ref along. Code that calls into a catalog must
// include that catalog's own header, which also keeps a change to one catalog from rebuilding
// everything that includes the index.
class AdGatedFeatureCatalog;
class BuilderCategory;
class BuilderCategoryCatalog;
class BuilderColorOptionCatalog;
class BuilderColorSubcategory;
class BuilderPatternOptionCatalog;
class BuilderPatternSubcategory;
class BuilderPropGroupCatalog;
class BuilderSubcategoryCatalog;
class CharacterActionCatalog;
class CharacterCatalog;
class CharacterCustomizationCategoryCatalog;
class CharacterCustomizationGroup;
class CharacterCustomizationGroupCatalog;
class CharacterEmojiCatalog;
class CharacterOptionCatalog;
class CharacterSlotsCatalog;
class ColorVariationSet;
class ColorVariationSetCatalog;
class IapShopListingCategoryConfig;
class LiquidCatalog;
class NewBuildingsCatalog;
class PropCatalog;
class TalkbackMouthShapesCatalog;
class VfxCatalog;
class VfxGroupIdentifier;

/// The way to every catalog of the game.
class CatalogIndex : public Asset {
 public:
  /// The catalogs of the character creator.
  class CharacterCustomizationCatalogIndex : public Record {
   public:
    Ref<CharacterCustomizationCategoryCatalog> GetCategoryCatalog() const { return _categoryCatalog; }
    Ref<CharacterCustomizationGroupCatalog> GetGroupCatalog() const { return _groupCatalog; }
    // Named directly so that callers needn't know its id. Nothing here checks that the group is
    // also in the group catalog; the same goes for the head shape.
    Ref<CharacterCustomizationGroup> GetBodyHeightGroup() const { return _bodyHeightGroup; }
    Ref<CharacterCustomizationGroup> GetHeadShapeGroup() const { return _headShapeGroup; }
    Ref<CharacterOptionCatalog> GetOptionCatalog() const { return _optionCatalog; }
    // Apart from the general options: CollectInventoryItems takes those of GetOptionCatalog and
    // doesn't ask for these.
    Ref<CharacterOptionCatalog> GetDiaperOptionCatalog() const { return _diaperOptionCatalog; }

   private:
    Ref<CharacterCustomizationCategoryCatalog> _categoryCatalog;
    Ref<CharacterCustomizationGroupCatalog> _groupCatalog;
    Ref<CharacterCustomizationGroup> _bodyHeightGroup;  // its option also says which character it is
    Ref<CharacterCustomizationGroup> _headShapeGroup;   // its colour is that of all skin
    Ref<CharacterOptionCatalog> _optionCatalog;
    Ref<CharacterOptionCatalog> _diaperOptionCatalog;

    // The list names the base first, then the fields in the order of their declaration.
    FIELDS(Record, _categoryCatalog, _groupCatalog, _bodyHeightGroup, _headShapeGroup, _optionCatalog,
           _diaperOptionCatalog)
  };

  /// The catalogs of builder mode.
  class BuilderCatalogIndex : public Record {
   public:
    Ref<BuilderCategoryCatalog> GetCategoryCatalog() const { return _categoryCatalog; }
    // One category picked out of the many, for code that must tell painting from the rest. That it
    // is also listed in the category catalog is up to the content.
    Ref<BuilderCategory> GetPaintingCategory() const { return _paintingCategory; }
    Ref<BuilderSubcategoryCatalog> GetSubcategoryCatalog() const { return _subcategoryCatalog; }
    // This and the pattern subcategory are references to single sections, while the options
    // themselves have catalogs of their own below.
    Ref<BuilderColorSubcategory> GetColorSubcategory() const { return _colorSubcategory; }
    Ref<BuilderPatternSubcategory> GetPatternSubcategory() const { return _patternSubcategory; }
    Ref<BuilderPropGroupCatalog> GetPropGroupCatalog() const { return _propGroupCatalog; }
    // Colour and pattern options are the part of builder mode that CollectInventoryItems gathers;
    // categories, subcategories and prop groups are left out there.
    Ref<BuilderColorOptionCatalog> GetColorOptionCatalog() const { return _colorOptionCatalog; }
    Ref<BuilderPatternOptionCatalog> GetPatternOptionCatalog() const { return _patternOptionCatalog; }

   private:
    Ref<BuilderCategoryCatalog> _categoryCatalog;
    Ref<BuilderCategory> _paintingCategory;
    Ref<BuilderSubcategoryCatalog> _subcategoryCatalog;
    Ref<BuilderColorSubcategory> _colorSubcategory;
    Ref<BuilderPatternSubcategory> _patternSubcategory;
    Ref<BuilderPropGroupCatalog> _propGroupCatalog;
    Ref<BuilderColorOptionCatalog> _colorOptionCatalog;
    Ref<BuilderPatternOptionCatalog> _patternOptionCatalog;

    FIELDS(Record, _categoryCatalog, _paintingCategory, _subcategoryCatalog, _colorSubcategory, _patternSubcategory,
           _propGroupCatalog, _colorOptionCatalog, _patternOptionCatalog)
  };

  /// The effects that stay on a prop.
  class VfxCatalogIndex : public Record {
   public:
    Ref<VfxCatalog> GetCatalog() const { return _catalog; }
    // A single group identifier rather than a catalog, so it is compared or passed on, not
    // searched.
    Ref<VfxGroupIdentifier> GetHairSalonGroup() const { return _hairSalonGroup; }

   private:
    Ref<VfxCatalog> _catalog;
    Ref<VfxGroupIdentifier> _hairSalonGroup;

    FIELDS(Record, _catalog, _hairSalonGroup)
  };

  /// The one that ApplicationConfig names.
  static Ref<CatalogIndex> Instance();

  Ref<PropCatalog> GetPropCatalog() const { return _propCatalog; }
  Ref<AdGatedFeatureCatalog> GetAdGatedFeatureCatalog() const { return _adGatedFeatureCatalog; }
  // Refers into this index instead of copying, as do GetBuilder and GetVfx. Whoever keeps the
  // reference must keep the index alive as well; for use within one expression the Ref from
  // Instance is enough.
  const CharacterCustomizationCatalogIndex& GetCharacterCustomization() const { return _characterCustomization; }
  const BuilderCatalogIndex& GetBuilder() const { return _builder; }
  Ref<CharacterCatalog> GetCharacterCatalog() const { return _characterCatalog; }
  Ref<ColorVariationSetCatalog> GetColorVariationSetCatalog() const { return _colorVariationSetCatalog; }
  // One set named directly, beside the catalog of all sets.
  Ref<ColorVariationSet> GetFishColorVariationSet() const { return _fishColorVariationSet; }
  Ref<CharacterSlotsCatalog> GetCharacterSlotsCatalog() const { return _characterSlotsCatalog; }
  const VfxCatalogIndex& GetVfx() const { return _vfx; }
  Ref<CharacterActionCatalog> GetCharacterActionCatalog() const { return _characterActionCatalog; }
  Ref<LiquidCatalog> GetLiquidCatalog() const { return _liquidCatalog; }
  Ref<CharacterEmojiCatalog> GetCharacterEmojiCatalog() const { return _characterEmojiCatalog; }
  Ref<NewBuildingsCatalog> GetNewBuildingsCatalog() const { return _newBuildingsCatalog; }
  Ref<TalkbackMouthShapesCatalog> GetTalkbackMouthShapesCatalog() const { return _talkbackMouthShapesCatalog; }
  Ref<IapShopListingCategoryConfig> GetIapShopListingCategoryConfig() const { return _iapShopListingCategoryConfig; }

 private:
  Ref<PropCatalog> _propCatalog;
  Ref<AdGatedFeatureCatalog> _adGatedFeatureCatalog;
  // Held by value, like _builder and _vfx, so the record itself is always there, though the
  // references inside it can be unset.
  CharacterCustomizationCatalogIndex _characterCustomization;
  BuilderCatalogIndex _builder;
  Ref<CharacterCatalog> _characterCatalog;
  Ref<ColorVariationSetCatalog> _colorVariationSetCatalog;
  Ref<ColorVariationSet> _fishColorVariationSet;
  Ref<CharacterSlotsCatalog> _characterSlotsCatalog;
  VfxCatalogIndex _vfx;
  Ref<CharacterActionCatalog> _characterActionCatalog;
  Ref<LiquidCatalog> _liquidCatalog;
  Ref<CharacterEmojiCatalog> _characterEmojiCatalog;
  Ref<NewBuildingsCatalog> _newBuildingsCatalog;
  Ref<TalkbackMouthShapesCatalog> _talkbackMouthShapesCatalog;
  Ref<IapShopListingCategoryConfig> _iapShopListingCategoryConfig;

  // The three records stand here as single fields; what they contain is listed by their own
  // FIELDS.
  FIELDS(Asset, _propCatalog, _adGatedFeatureCatalog, _characterCustomization, _builder, _characterCatalog,
         _colorVariationSetCatalog, _fishColorVariationSet, _characterSlotsCatalog, _vfx, _characterActionCatalog,
         _liquidCatalog, _characterEmojiCatalog, _newBuildingsCatalog, _talkbackMouthShapesCatalog,
         _iapShopListingCategoryConfig)
};

}  // namespace Corvane::World
