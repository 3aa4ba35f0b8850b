#pragma once

#include "game/screens/options/SectionButton.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterCustomizationSubcategory;
class CharacterCustomizationSubcategoryButtonGroup;

/// Leads to one section of a tab's list. Its button hands it to the screen, as a Ref of this class.
class CharacterCustomizationSubcategoryButton : public SectionButton {
 public:
  Ref<CharacterCustomizationSubcategoryButtonGroup> GetSubcategoryButtonGroup() const {
    return _subcategoryButtonGroup;
  }

 protected:
  void InitializeInternal(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Ref<Sprite> icon);

 private:
  Ref<CharacterCustomizationSubcategoryButtonGroup> _subcategoryButtonGroup;

  FIELDS(SectionButton)
};

/// Leads to the options of a subcategory.
class CharacterCustomizationOptionsSubcategoryButton : public CharacterCustomizationSubcategoryButton {
 public:
  void Initialize(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
                  Ref<CharacterCustomizationSubcategory> definition, Shared<AssetLoader> assetLoader);
  int GetDataIndex() const override;
  Text GetId() const override;

  Ref<CharacterCustomizationSubcategory> GetDefinition() const { return _definition; }

 private:
  Ref<CharacterCustomizationSubcategory> _definition;

  FIELDS(CharacterCustomizationSubcategoryButton)
};

/// Leads to the packs at the end of the list.
class CharacterCustomizationIapSubcategoryButton : public CharacterCustomizationSubcategoryButton {
 public:
  void Initialize(Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
                  Shared<AssetLoader> assetLoader);
  int GetDataIndex() const override;
  Text GetId() const override { return "IAP"; }

  FIELDS(CharacterCustomizationSubcategoryButton)
};

}  // namespace Corvane::World
