/*
 * Ties each button of the subcategory column to the place in the tab's list where its section
 * begins. Either Initialize picks an icon and passes it to the shared InitializeInternal, which
 * stores the group and gives the base the icon and the theme's fill colour. GetDataIndex goes
 * through the group to the tab at every call, so it follows the list as that is laid out anew.
 */
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Sprite.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/Displayables.h"

namespace Corvane::World {

void CharacterCustomizationSubcategoryButton::InitializeInternal(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Ref<Sprite> icon) {
  _subcategoryButtonGroup = subcategoryButtonGroup;
  // The group must have been given its tab by now, as the theme is read through it.
  const auto theme = subcategoryButtonGroup->GetTab()->GetUiTheme();
  SectionButton::InitializeInternal(icon, theme->GetActiveSubcategoryButtonBackgroundFillColor(),
                                    Ref<CharacterCustomizationSubcategoryButton>(this));
}

void CharacterCustomizationOptionsSubcategoryButton::Initialize(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
    Ref<CharacterCustomizationSubcategory> definition, Shared<AssetLoader> assetLoader) {
  _definition = definition;
  InitializeInternal(subcategoryButtonGroup,
                     AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, definition->GetIconReference()));
}

int CharacterCustomizationOptionsSubcategoryButton::GetDataIndex() const {
  // Looked up by id each time instead of keeping the subcategory, since a repopulation replaces
  // those objects. An id that the tab doesn't have makes the look-up throw.
  return GetSubcategoryButtonGroup()->GetTab()->GetSubcategory(GetId())->GetMinDataIndex();
}

Text CharacterCustomizationOptionsSubcategoryButton::GetId() const { return _definition->GetId(); }

void CharacterCustomizationIapSubcategoryButton::Initialize(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Shared<AssetLoader> assetLoader) {
  // The packs have no subcategory definition to bring an icon, so the tab's theme supplies it.
  const AssetReference icon = subcategoryButtonGroup->GetTab()->GetUiTheme()->GetIapSectionIconReference();
  InitializeInternal(subcategoryButtonGroup, AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, icon));
}

int CharacterCustomizationIapSubcategoryButton::GetDataIndex() const {
  // Gives what SetIapSectionDisplayRangeData last stored in the tab, with no look-up by id.
  return GetSubcategoryButtonGroup()->GetTab()->GetIapSectionMinDataIndex();
}

REGISTER(CharacterCustomizationSubcategoryButton)
REGISTER(CharacterCustomizationOptionsSubcategoryButton)
REGISTER(CharacterCustomizationIapSubcategoryButton)

}  // namespace Corvane::World
