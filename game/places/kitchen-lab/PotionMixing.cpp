#include "game/places/kitchen-lab/PotionMixing.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

bool PotionMixing::LiquidMixingRule::Matches(Guid liquidA, Guid liquidB) const {
  return (_variationA == liquidA && _variationB == liquidB) || (_variationA == liquidB && _variationB == liquidA);
}

void CauldronComponent::RecolorWithProp(Ref<PropComponent> recoloringProp) {
  const auto ingredient = recoloringProp->GetTag<PropColorComponent>();
  if (!ingredient) {
    throw NullReferenceError(recoloringProp->GetPropCatalogEntry()->GetId().ToString() +
                             " prop doesn't have required PropColorComponent!");
  }

  ColorPair colors = ingredient->GetColorPair();
  Guid variation = ingredient->GetColorVariation();
  if (variation == _propColorComponent->GetColorVariation()) return;

  const bool isNeutral = _propColorComponent->GetColorVariation() == _fallbackColorVariation;
  if (!isNeutral) TryGetResultOfMixWith(ingredient->GetColorVariation(), colors, variation);
  _propColorComponent->SetColorData(colors, variation);
}

bool CauldronComponent::TryGetResultOfMixWith(Guid colorVariation, ColorPair& colorPair, Guid& variationGuid) const {
  for (const PotionMixing::LiquidMixingRule& rule : _colorMixingRules) {
    if (!rule.Matches(_propColorComponent->GetColorVariation(), colorVariation)) continue;

    colorPair = rule.GetResultColorPair();
    variationGuid = rule.GetResultVariation();
    return true;
  }
  colorPair = _fallbackColorPair;
  variationGuid = _fallbackColorVariation;
  return false;
}

void OnPotentialDropSetCharacterCustomizationOption::HandlePotentialDropStarted(Ref<RaycastSource>,
                                                                                Ref<RaycastTarget> target) {
  const Ref<PropComponent> prop = target->GetProp();
  const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
  if (!character || !Passes(_condition, GetProp(), prop)) return;

  const Ref<CharacterCustomizationComponent> customization = character->GetCharacterCustomizationComponent();
  Shared<CharacterCustomizationSlot> slot;
  if (!customization->GetUnsavedCharacterRecipe()->TryGetSlot(_characterOption->GetGroup(), slot)) return;
  if (slot->OptionDefinitionId == _characterOption->GetId()) return;

  customization->Equip(_characterOption);
  character->GetCharacterAnimatorController()->SetPokeActionTrigger();
  _onCharacterOptionChange.Raise(prop);
}

REGISTER(PotionMixing::LiquidMixingRule)
REGISTER(CauldronComponent, &CauldronComponent::RecolorWithProp)
REGISTER(OnPotentialDropSetCharacterCustomizationOption)

}  // namespace Corvane::World
