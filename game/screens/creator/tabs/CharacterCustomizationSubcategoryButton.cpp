#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButton.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationTabUiTheme.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "game/screens/creator/tabs/Displayables.h"
#include "game/shell/ui/AnimatedBistateUiElement.h"
#include "game/shell/ui/ButtonUI.h"

namespace Corvane::World {

void CharacterCustomizationSubcategoryButton::InitializeInternal(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Ref<Sprite> icon) {
  _subcategoryButtonGroup = subcategoryButtonGroup;
  _icon->SetSprite(icon);
  _button->SetData(Ref<CharacterCustomizationSubcategoryButton>(this));
  ApplyTheme();
}

void CharacterCustomizationSubcategoryButton::ApplyTheme() {
  const auto theme = _subcategoryButtonGroup->GetTab()->GetUiTheme();
  _activeStateBackgroundFill->SetColor(theme->GetActiveSubcategoryButtonBackgroundFillColor());
}

void CharacterCustomizationSubcategoryButton::SetSelected(bool selected, bool animate, bool force) {
  _animatedStateManager->SetActiveState(selected, animate, force);
}

void CharacterCustomizationSubcategoryButton::SetVisible(bool visible) { GetOwner()->SetActive(visible); }

void CharacterCustomizationOptionsSubcategoryButton::Initialize(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup,
    Ref<CharacterCustomizationSubcategory> definition, Shared<AssetLoader> assetLoader) {
  _definition = definition;
  InitializeInternal(subcategoryButtonGroup,
                     AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, definition->GetIconReference()));
}

int CharacterCustomizationOptionsSubcategoryButton::GetDataIndex() const {
  return GetSubcategoryButtonGroup()->GetTab()->GetSubcategory(GetId())->GetMinDataIndex();
}

Text CharacterCustomizationOptionsSubcategoryButton::GetId() const { return _definition->GetId(); }

void CharacterCustomizationOptionsSubcategoryButton::UpdateNotificationBadgeVisibility(
    Shared<DisplayableSubcategory> subcategory) {
  SetNotificationBadgeVisible(!subcategory->GetOptionDefinitionIdsWithNotificationBadges().IsEmpty());
}

void CharacterCustomizationOptionsSubcategoryButton::SetNotificationBadgeVisible(bool visible) {
  _notificationBadge->SetActive(visible);
}

void CharacterCustomizationIapSubcategoryButton::Initialize(
    Ref<CharacterCustomizationSubcategoryButtonGroup> subcategoryButtonGroup, Shared<AssetLoader> assetLoader) {
  const AssetReference icon = subcategoryButtonGroup->GetTab()->GetUiTheme()->GetIapSectionIconReference();
  InitializeInternal(subcategoryButtonGroup, AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, icon));
}

int CharacterCustomizationIapSubcategoryButton::GetDataIndex() const {
  return GetSubcategoryButtonGroup()->GetTab()->GetIapSectionMinDataIndex();
}

REGISTER(CharacterCustomizationSubcategoryButton)
REGISTER(CharacterCustomizationOptionsSubcategoryButton)
REGISTER(CharacterCustomizationIapSubcategoryButton)

}  // namespace Corvane::World
