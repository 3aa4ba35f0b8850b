/*
 * Lays out the tray's characters in a row, from two lists: the settled order, and the order last
 * shown, which also counts characters held over the tray. During a drag, Update rebuilds the shown
 * order from the x positions and lets the settled characters fall to their slots in it, which
 * leaves a gap under the held one. A character that is then added takes that gap as its settled
 * place. SortCharacters discards such placing and restores the tray's own order.
 */
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/util/MergeSort.h"

namespace Corvane::World {

void CharacterTraySurface::OnPropInitialized(Shared<SavedProp> savedProp) {
  PropParent::OnPropInitialized(savedProp);
  UntilDespawn(OnChildAdded.Add(this, &CharacterTraySurface::OnCharacterAddedToTray));
  UntilDespawn(OnChildRemoved.Add(this, &CharacterTraySurface::OnCharacterRemovedFromTray));
  // Update compares this with the current frame, so a move that ended in it still gets a layout,
  // even if the list of active drags is empty by then.
  UntilDespawn(GetGameEventBus()->OnPropMoveEnded.Add(
      this, [this](const auto&...) { _lastActiveDragFrame = Clock::GetFrameCount(); }));
  _dragComponent->Initialize(GetGameplaySession(), GetGameplaySession()->GetWorldCamera());
}

void CharacterTraySurface::SetNumberOfSlotsToOffsetInScroller(int slots) {
  _offsetInScroller = GetSlotLocalPosition(slots).x;
  // Adds to the present position, so a second call would shift the strip again. Three slots make 3
  // * 2.8 = 8.4 units.
  GetTransform()->SetLocalPosition(GetTransform()->GetLocalPosition() + GetSlotLocalPosition(slots));
}

void CharacterTraySurface::LoadCharacter(const Text& characterId, Shared<SavedProp> savedProp) {
  ForceAddChild(GetPropLifeTimeUtils()->LoadProp(characterId, savedProp), {}, false);
  // Rebuilds the order from the children, so it doesn't matter where the loaded character was
  // first put.
  SortCharacters();
}

void CharacterTraySurface::OnCharacterAddedToTray(Ref<PropComponent> character) {
  if (const Ref<LightingBehaviour> lighting = character->GetLightingBehaviour()) lighting->SetEnabled(false);

  // With A, B, C settled and D shown as A, D, B, C, D has index 1 and goes in there. An index of 3
  // equals the settled count and means the end. One that was never shown has -1 and goes to the
  // end too.
  const int shownAt = _slotsWithDragged.IndexOf(character);
  const bool isBetweenOthers = shownAt >= 0 && shownAt < _slotsWithoutDragged.Count();
  _slotsWithoutDragged.Insert(isBetweenOthers ? shownAt : _slotsWithoutDragged.Count(), character);
}

void CharacterTraySurface::OnCharacterRemovedFromTray(Ref<PropComponent> character) {
  if (const Ref<LightingBehaviour> lighting = character->GetLightingBehaviour()) lighting->SetEnabled(true);
  // Once out of the settled list, a held character gets a slot through GetSlotsWithDragged alone,
  // and so has one slot, not two.
  _slotsWithoutDragged.Remove(character);
}

// The order

CharacterTraySurface::Slots CharacterTraySurface::Sorted(const ReadOnlyList<Ref<PropComponent>>& characters,
                                                         const Comparison& comparison) {
  std::vector<Ref<PropComponent>> order;
  for (Ref<PropComponent> character : characters) order.push_back(character);
  MergeSort(order, comparison);

  Slots sorted;
  for (Ref<PropComponent> character : order) sorted.Add(character);
  return sorted;
}

int CharacterTraySurface::CompareInTrayOrder(Ref<PropComponent> first, Ref<PropComponent> second) {
  const Shared<CharacterRecipe> one = first->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
  const Shared<CharacterRecipe> other = second->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
  // The lower group stands further left. Being made by the user is asked first, so it outweighs
  // the kind of body.
  const auto groupOf = [](const Shared<CharacterRecipe>& recipe) {
    if (recipe->CreatedByUser) return 1;
    return recipe->GetBodyHeightOptionDefinition()->IsKlwCharacter() ? 2 : 3;
  };
  if (groupOf(one) != groupOf(other)) return groupOf(one) - groupOf(other);

  const Ref<CharacterBodyHeightOption> otherBody = other->GetBodyHeightOptionDefinition();
  if (otherBody->IsKlwCharacter())
    return one->GetBodyHeightOptionDefinition()->GetKlwOrder() - otherBody->GetKlwOrder();
  // Newest first: if the first was created later, this is 0 - 1 = -1, and it goes before the
  // other. Equal times give 0.
  return (one->CreatedAt < other->CreatedAt) - (other->CreatedAt < one->CreatedAt);
}

void CharacterTraySurface::SortCharacters() {
  _slotsWithoutDragged = Sorted(GetChildren(), &CompareInTrayOrder);
  UpdateCharacterPositions(_slotsWithoutDragged);
  // Comes after the layout, which has just set the scroll limits for the present number of
  // characters.
  _dragComponent->ScrollToLeft();
}

// The layout

void CharacterTraySurface::Update() {
  if (!GetProp()) return;
  if (_lastActiveDragFrame == Clock::GetFrameCount() || !GetGameplaySession()->GetActiveDrags().IsEmpty())
    UpdateCharacterPositions(GetSlotsWithDragged());
}

// Joins the held characters whose position lies over the tray with all settled ones, and orders
// them by where they are now. One that is held elsewhere gets no slot, so the row closes up. The
// result is kept for OnCharacterAddedToTray, which looks up the gap in it.
const CharacterTraySurface::Slots& CharacterTraySurface::GetSlotsWithDragged() {
  Slots all;
  for (Ref<MovableComponent> drag : GetGameplaySession()->GetActiveDrags()) {
    const Ref<PropComponent> prop = drag->GetProp();
    if (prop->GetCharacterPropComponent() &&
        GetProp()->GetCharacterTrayComponent()->Covers(prop->GetTransform()->GetPosition()))
      all.Add(prop);
  }

  all.AddRange(_slotsWithoutDragged);
  _slotsWithDragged = Sorted(all, [](Ref<PropComponent> first, Ref<PropComponent> second) {
    // Gives 1 when the first stands further right and otherwise 0, never a negative number. It
    // relies on a sort that reorders a pair on a positive result alone.
    return first->GetTransform()->GetPosition().x > second->GetTransform()->GetPosition().x ? 1 : 0;
  });
  return _slotsWithDragged;
}

void CharacterTraySurface::UpdateCharacterPositions(const Slots& slots) {
  constexpr float closeEnough = 0.02f;
  Slots moved;
  // Moves the settled characters alone, while held ones merely take up slots. With D held between
  // A and B, B goes to slot 2 at x = 5.6 and slot 1 stays empty. Both callers pass lists that
  // contain all settled characters, so the index is never -1.
  for (Ref<PropComponent> character : _slotsWithoutDragged) {
    character->GetMovableComponent()->StopAllMovement();
    character->GetMovableComponent()->ApplyDefaultScale();

    const int slot = slots.IndexOf(character);
    // One that is nearly there is left alone, or each frame of a drag would start its fall anew.
    if (distance(character->GetTransform()->GetLocalPosition(), GetSlotLocalPosition(slot)) < closeEnough) continue;
    character->GetGravityComponent()->FallToFixedPosition(GetSlotWorldPosition(slot), false, false);
    moved.Add(character);
  }

  UpdateScrollBounds(slots.Count());
  if (moved.Count() == 1)
    moved.First()->GetCharacterPropComponent()->GetCharacterAnimatorController()->SetTrayMoveTrigger(false);
}

void CharacterTraySurface::UpdateScrollBounds(int slotCount) {
  constexpr float margins = 8;  // units, of both ends together
  // Reaches from the first button to the last character: two buttons and four characters make 3 *
  // 2.8 + 5.6 = 14. Without characters the slot index is -1, which takes one spacing off and ends
  // the content at the last button.
  const float content = GetSlotLocalPosition(slotCount - 1).x + _offsetInScroller;
  _dragComponent->SetContentWidth(content);

  const float center = _dragComponent->GetSafeAreaHorizontalCenterOffset() / 2;
  // With content 14, a safe width of 20 and a center of 0, 12 units are shown, max is -6 and min
  // is -8, so the row can scroll by 2. Content that fits makes both limits equal, which holds it
  // centred.
  const float shown = std::min(content, _dragComponent->GetSafeAreaSize().x - margins);
  const float max = center - shown / 2;
  _dragComponent->SetClampMinMaxX(max - (content - shown), max, true);
}

REGISTER(CharacterTraySurface)

}  // namespace Corvane::World
