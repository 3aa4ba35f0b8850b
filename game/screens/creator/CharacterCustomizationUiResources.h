/*
 * Gives the creator's views one place to get their templates, sprites, materials and theme from.
 * The asset only holds references: each getter returns its field as it stands, with no check,
 * loading or copying, and no setter exists. Callers therefore share the objects behind the
 * references, and a change made to a material obtained here shows wherever else that material is
 * used. A new resource needs a private field, its name in the FIELDS list and a getter, and its
 * type has to be declared above the class.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Engine {
// Names are enough here because the class only stores and returns references to these types.
// Including their headers instead would make each user of this asset depend on all of the
// creator's widgets.
class Material;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;
class CharacterCustomizationContentsSeparatorWithIcon;
class CharacterCustomizationIapBlockContentCountElement;
class CharacterCustomizationIapBlockElement;
class CharacterCustomizationIapBlockOptionElement;
class CharacterCustomizationIapBlockOptionsRow;
class CharacterCustomizationIapListRow;
class CharacterCustomizationIapStaticListRow;
class CharacterCustomizationIapSubcategoryButton;
class CharacterCustomizationOptionsRow;
class CharacterCustomizationOptionsSubcategoryButton;
class CharacterCustomizationRecolorableContentsSeparator;
class CharacterCustomizationSubcategoryButtonGroup;
class CharacterCustomizationTabButton;
class CharacterCustomizationTabUiTheme;
class ColorVariationButton;
class ColorVariationsListView;
class IapShopCategory;
class MeshOptionThumbnailPart;
class OptionButton;
class SpriteOptionThumbnailPart;

/// The templates and materials that the creator's views are made of.
class CharacterCustomizationUiResources : public Asset {
 public:
  // Shares its return type with GetIapTabButton, so the compiler won't notice when one is used in
  // place of the other.
  Ref<CharacterCustomizationTabButton> GetCategoryTabButton() const { return _categoryTabButton; }
  Ref<CharacterCustomizationTabButton> GetIapTabButton() const { return _iapTabButton; }
  // Spelled with IAP in capitals, unlike the getters around it, so a case-sensitive search for
  // "Iap" misses this name.
  Ref<ButtonUI> GetIAPStoreButton() const { return _iapStoreButton; }
  Ref<Sprite> GetIapTabIcon() const { return _iapTabIcon; }
  Ref<CharacterCustomizationSubcategoryButtonGroup> GetSubcategoryButtonGroup() const {
    return _subcategoryButtonGroup;
  }
  // The button for subcategories of options. The store's counterpart is GetIapSubcategoryButton,
  // which returns a class of its own.
  Ref<CharacterCustomizationOptionsSubcategoryButton> GetSubcategoryButton() const { return _subcategoryButton; }
  // This getter and the next three return the same type. A mix-up between them, or between a
  // material and its Ui variant, compiles and shows only on screen.
  Ref<Material> GetUnlitMaterial() const { return _unlitMaterial; }
  Ref<Material> GetUnlitGradientUiMaterial() const { return _unlitGradientUiMaterial; }
  Ref<Material> GetColorLookupMaterial() const { return _colorLookupMaterial; }
  Ref<Material> GetColorLookupUiMaterial() const { return _colorLookupUiMaterial; }
  Ref<CharacterCustomizationOptionsRow> GetOptionsRow() const { return _optionsRow; }
  Ref<OptionButton> GetOptionButton() const { return _optionButton; }
  Ref<SpriteOptionThumbnailPart> GetSpriteOptionThumbnailPart() const { return _spriteOptionThumbnailPart; }
  Ref<MeshOptionThumbnailPart> GetMeshOptionThumbnailPart() const { return _meshOptionThumbnailPart; }
  Ref<Sprite> GetDefaultNoneOptionIcon() const { return _defaultNoneOptionIcon; }
  Ref<CharacterCustomizationRecolorableContentsSeparator> GetRecolorableContentsSeparator() const {
    return _recolorableContentsSeparator;
  }
  Ref<CharacterCustomizationContentsSeparatorWithIcon> GetContentsSeparatorWithIcon() const {
    return _contentsSeparatorWithIcon;
  }
  Ref<CharacterCustomizationIapSubcategoryButton> GetIapSubcategoryButton() const { return _iapSubcategoryButton; }
  Ref<CharacterCustomizationIapBlockElement> GetIapBlockElement() const { return _iapBlockElement; }
  Ref<CharacterCustomizationIapBlockOptionsRow> GetIapBlockOptionsRow() const { return _iapBlockOptionsRow; }
  Ref<CharacterCustomizationIapBlockOptionElement> GetIapBlockOptionElement() const { return _iapBlockOptionElement; }
  Ref<CharacterCustomizationIapBlockContentCountElement> GetIapBlockContentCountElement() const {
    return _iapBlockContentCountElement;
  }
  // The plain and the static list row are separate classes with separate templates, so a view has
  // to ask for the one it is written for.
  Ref<CharacterCustomizationIapListRow> GetIapListRow() const { return _iapListRow; }
  Ref<CharacterCustomizationIapStaticListRow> GetIapStaticListRow() const { return _iapStaticListRow; }
  Ref<CharacterCustomizationTabUiTheme> GetIapTabUiTheme() const { return _iapTabUiTheme; }
  Ref<IapShopCategory> GetIapShopCategory() const { return _iapShopCategory; }
  Ref<ColorVariationsListView> GetColorVariationsListView() const { return _colorVariationsListView; }
  Ref<ColorVariationButton> GetColorVariationButton() const { return _colorVariationButton; }

 private:
  // The fields stand in the same order as their getters and as the names in FIELDS, which makes a
  // missing one easy to spot.
  Ref<CharacterCustomizationTabButton> _categoryTabButton;
  Ref<CharacterCustomizationTabButton> _iapTabButton;
  Ref<ButtonUI> _iapStoreButton;
  Ref<Sprite> _iapTabIcon;
  Ref<CharacterCustomizationSubcategoryButtonGroup> _subcategoryButtonGroup;
  Ref<CharacterCustomizationOptionsSubcategoryButton> _subcategoryButton;
  Ref<Material> _unlitMaterial;
  Ref<Material> _unlitGradientUiMaterial;
  Ref<Material> _colorLookupMaterial;
  Ref<Material> _colorLookupUiMaterial;
  Ref<CharacterCustomizationOptionsRow> _optionsRow;
  Ref<OptionButton> _optionButton;
  Ref<SpriteOptionThumbnailPart> _spriteOptionThumbnailPart;
  Ref<MeshOptionThumbnailPart> _meshOptionThumbnailPart;
  Ref<Sprite> _defaultNoneOptionIcon;
  Ref<CharacterCustomizationRecolorableContentsSeparator> _recolorableContentsSeparator;
  Ref<CharacterCustomizationContentsSeparatorWithIcon> _contentsSeparatorWithIcon;
  Ref<CharacterCustomizationIapSubcategoryButton> _iapSubcategoryButton;
  Ref<CharacterCustomizationIapBlockElement> _iapBlockElement;
  Ref<CharacterCustomizationIapBlockOptionsRow> _iapBlockOptionsRow;
  Ref<CharacterCustomizationIapBlockOptionElement> _iapBlockOptionElement;
  Ref<CharacterCustomizationIapBlockContentCountElement> _iapBlockContentCountElement;
  Ref<CharacterCustomizationIapListRow> _iapListRow;
  Ref<CharacterCustomizationIapStaticListRow> _iapStaticListRow;
  Ref<CharacterCustomizationTabUiTheme> _iapTabUiTheme;
  Ref<IapShopCategory> _iapShopCategory;
  Ref<ColorVariationsListView> _colorVariationsListView;
  Ref<ColorVariationButton> _colorVariationButton;

  // Names the base class first and then each field declared above. A new field has to be added by
  // hand, since the compiler doesn't ask for one that was left out.
  FIELDS(Asset, _categoryTabButton, _iapTabButton, _iapStoreButton, _iapTabIcon, _subcategoryButtonGroup,
         _subcategoryButton, _unlitMaterial, _unlitGradientUiMaterial, _colorLookupMaterial, _colorLookupUiMaterial,
         _optionsRow, _optionButton, _spriteOptionThumbnailPart, _meshOptionThumbnailPart, _defaultNoneOptionIcon,
         _recolorableContentsSeparator, _contentsSeparatorWithIcon, _iapSubcategoryButton, _iapBlockElement,
         _iapBlockOptionsRow, _iapBlockOptionElement, _iapBlockContentCountElement, _iapListRow, _iapStaticListRow,
         _iapTabUiTheme, _iapShopCategory, _colorVariationsListView, _colorVariationButton)
};

}  // namespace Corvane::World
