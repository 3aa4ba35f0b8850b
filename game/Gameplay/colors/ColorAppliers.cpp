/*
 * Carries colours from one prop to another. Two of the tags act on a target that they are held
 * over, and play an effect there once something was coloured; the other two are called with a
 * prop, one to take its colours and one to give colours to its parts. A colour is a pair along
 * with the id of a variation, and where the receiver works from a set of its own, the id has to be
 * looked up in that set.
 */
#include "game/Gameplay/colors/ColorAppliers.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/combining/RevertableCombinedPropComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

void ApplyColorVariationDataForGroupComponent::Act(Ref<RaycastTarget> target) {
  const Ref<CharacterCustomizationComponent> customization = target->GetProp()->GetCharacterCustomizationComponent();
  if (!customization) return;

  // The walk goes from the end and the return below stops it, so one group at most is coloured per
  // act. With three groups of which the first two are worn, the second takes the dye. If none is
  // worn, no effect plays either.
  for (Ref<CharacterCustomizationGroup> group : _groups.Backwards()) {
    Shared<CharacterCustomizationSlot> slot;
    if (!customization->GetUnsavedCharacterRecipe()->TryGetSlot(group, slot) || !slot->Equipped) continue;

    // The id is looked up at each act, since SetApplicableColorData may have changed it in the
    // meantime.
    customization->ApplyColorVariationData(group, _colorVariationSet,
                                           _colorVariationSet->GetVariationIndex(_variation));
    // The effect plays on the target's holder tag if it has one, otherwise on the target itself.
    const Ref<PropTag> holder = target->GetTag<MudMachineVFXHolder>();
    return _vfxPlayerComponent->PlayVfx(holder ? holder : Ref<PropTag>(target));
  }
}

/// A brush: what it is held over takes its colours, if that can be painted.
class ApplyColorVariationDataComponent : public SteadyHoverTag {
  void Act(Ref<RaycastTarget> target) override {
    const auto painted = target->GetProp()->GetTag<PropColorComponent>();
    // A target that can't be painted ends the act before the effect, so nothing suggests that it
    // worked.
    if (!painted) return;

    painted->CopyColorDataFrom(GetProp());
    _vfxPlayerComponent->PlayVfx(Ref<PropTag>(painted));
  }

  Ref<VfxPlayerComponent> _vfxPlayerComponent;

  FIELDS(SteadyHoverTag, _vfxPlayerComponent)
};

/// Takes another prop's colours, and of its own set the variation that is nearest to them. It raises no event.
class CopyColorDataFromPropComponent : public Component {
 public:
  void CopyColorDataFrom(Ref<PropComponent> sourceProp) {
    const Ref<PropColorComponent> source = PropColorComponent::GetMaximumPriorityComponent(sourceProp);
    Guid variation = source->GetColorVariation();
    // An id that the own set knows is kept, even if another variation is nearer in colour. If the
    // set has no closest one to offer, the source's id stays.
    if (!_referenceColorVariationSet->HasVariation(variation)) {
      const auto closest = _referenceColorVariationSet->GetClosestVariationToColor(source->GetColorPair());
      if (closest) variation = closest->GetGuid();
    }
    // The pair goes over unchanged; only the id is fitted to the set, so the two need not match
    // exactly.
    _propColorComponent->SetColorDataWithoutNotify(source->GetColorPair(), variation);
  }

 private:
  Ref<PropColorComponent> _propColorComponent;
  Ref<ColorVariationSet> _referenceColorVariationSet;

  FIELDS(Component, _propColorComponent, _referenceColorVariationSet)
};

/// Gives its prop's colours to those parts of a combined prop that were made of its like.
class CopyColorDataToCombinationPartMatchingSourceComponent : public PropTag {
 public:
  void Run(Ref<PropComponent> combinationProp) {
    for (const auto& part : combinationProp->FindTags<PropCombinationSourceComponent>()) {
      const auto color = part->GetTag<PropColorComponent>();
      // Compares catalog entries and not the props themselves, so two parts made of the same kind
      // are both coloured, and parts of another kind keep their colours.
      if (color && part->GetSourcePropCatalogEntry() == GetProp()->GetPropCatalogEntry()) {
        color->CopyColorDataFrom(GetProp());
      }
    }
  }

  FIELDS(PropTag)
};

REGISTER(ApplyColorVariationDataForGroupComponent, &ApplyColorVariationDataForGroupComponent::SetApplicableColorData)
REGISTER(ApplyColorVariationDataComponent)
REGISTER(CopyColorDataFromPropComponent, &CopyColorDataFromPropComponent::CopyColorDataFrom)
REGISTER(CopyColorDataToCombinationPartMatchingSourceComponent,
         &CopyColorDataToCombinationPartMatchingSourceComponent::Run)

}  // namespace Corvane::World
