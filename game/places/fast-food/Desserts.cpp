/*
 * Colours single parts of a dessert by finding the slot with a given identifier and changing the
 * colour component that it refers to. One tag writes fixed variations into several slots when it
 * acts on a target, another copies the colour data of a source into one slot. The condition makes
 * the same lookup beforehand and compares colours, so a provider that would change nothing is
 * turned down.
 */
#include "game/places/fast-food/Desserts.h"

#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/data/props/Identifier.h"

namespace Corvane::World {

// True promises only a matching slot. The callers use its colour component unchecked, so each slot
// needs one.
bool DessertComponent::TryGetColorComponent(Ref<Identifier> slotIdentifier,
                                            Ref<PropColorComponent>& colorComponent) const {
  colorComponent = nullptr;
  for (const DessertSlot& slot : _slots.Backwards()) {
    if (slot.GetIdentifier() != slotIdentifier) continue;
    colorComponent = slot.GetColorComponent();
    return true;
  }
  return false;
}

void SetColorVariationOnDessertSlots::Act(Ref<RaycastTarget> target) {
  const auto dessert = target->GetProp()->GetTag<DessertComponent>();
  if (!dessert) return;

  // The pairs are applied from last to first, so of two pairs for one slot the first in the list
  // remains: red, then blue, ends as red. Slots that the dessert lacks are passed over.
  for (const SlotColorVariationPair& pair : _colors.Backwards()) {
    Ref<PropColorComponent> part;
    if (dessert->TryGetColorComponent(pair.GetDestinationSlot(), part)) {
      part->SetColorVariation(pair.GetColorVariation());
    }
  }
}

void CopyColorDataToDessertSlot::CopyColorDataTo(Ref<PropComponent> destinationProp) {
  const auto dessert = destinationProp->GetTag<DessertComponent>();
  Ref<PropColorComponent> part;
  // Leaving here also skips the effect, which thus plays only when a colour was really copied.
  if (!dessert || !dessert->TryGetColorComponent(_destinationSlot, part)) return;

  part->CopyColorDataFrom(_sourcePropColorComponent);
  if (_playVfx) _vfxPlayerComponent->PlayVfx(Ref<PropTag>(dessert));
}

/// Whether that sauce or scoop would change anything about a dessert.
class HasDifferentDessertColorDataFromProviderCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const auto dessert = prop->GetTag<DessertComponent>();
    if (!dessert || !_provider) return false;
    if (const auto scoop = _provider.As<CopyColorDataToDessertSlot>()) return IsChangedBy(*scoop, *dessert);
    if (const auto sauce = _provider.As<SetColorVariationOnDessertSlots>()) return IsChangedBy(*sauce, *dessert);
    return false;
  }

  static bool IsChangedBy(const CopyColorDataToDessertSlot& scoop, const DessertComponent& dessert) {
    Ref<PropColorComponent> part;
    if (!dessert.TryGetColorComponent(scoop.GetDestinationSlot(), part)) return false;
    const Ref<PropColorComponent> source = scoop.GetSourcePropColorComponent();
    // A difference in either the pair or the variation is enough.
    return part->GetColorPair() != source->GetColorPair() || part->GetColorVariation() != source->GetColorVariation();
  }

  static bool IsChangedBy(const SetColorVariationOnDessertSlots& sauce, const DessertComponent& dessert) {
    // One differing slot is enough. A dessert that has none of the named slots gives false.
    for (const SlotColorVariationPair& pair : sauce.GetColors()) {
      Ref<PropColorComponent> part;
      if (dessert.TryGetColorComponent(pair.GetDestinationSlot(), part) &&
          part->GetColorVariation() != pair.GetColorVariation()) {
        return true;
      }
    }
    return false;
  }

  Ref<PropTag> _provider;

  FIELDS(ThisOtherPropInteractionCondition, _provider)
};

REGISTER(DessertSlot)
REGISTER(DessertComponent)
REGISTER(SlotColorVariationPair)
REGISTER(SetColorVariationOnDessertSlots)
REGISTER(CopyColorDataToDessertSlot, &CopyColorDataToDessertSlot::CopyColorDataTo)
REGISTER(HasDifferentDessertColorDataFromProviderCondition)

}  // namespace Corvane::World
