/*
 * Sorts out what a finger on a worn hat picks up, and keeps a prop hat and a drawn one from being
 * worn together. OnPointerDown only notes the touch and the time. Then either Update takes the hat
 * once the hold time is over, or an earlier OnDrag takes the character, and later drags and the
 * lift go to whichever is held. Apart from touches, a child that lands takes the drawn item off,
 * and equipping a drawn item makes the children fall.
 */
#include "game/Gameplay/characters/wardrobe/WardrobePropHolderTouchLogicComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"

namespace Corvane::World {

bool WardrobePropHolderTouchLogicComponent::IsActive() const {
  return IsEnabled() && (!_propParent->GetChildren().IsEmpty() || WearsDrawnItem());
}

// One that has no folded form stays on.
bool WardrobePropHolderTouchLogicComponent::WearsDrawnItem() const {
  if (!_drawnGroup || !GetProp()) return false;
  const auto worn = FoldedClothingPropSpawnUtils::GetWornOptions(GetProp(), {_drawnGroup});
  // Asks only the first worn option, the same one by which PullOff decides whether the finger gets
  // something to carry.
  return !worn.IsEmpty() && worn.First()->GetDefinition().As<CharacterSkinPartOption>()->CanDropAsFoldedProp();
}

void WardrobePropHolderTouchLogicComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(_propParent->OnChildLanded.Add(this, &WardrobePropHolderTouchLogicComponent::MakeRoomFor));
  UntilDespawn(
      GetGameEventBus()->OnWardrobeItemEquipped.Add(this, &WardrobePropHolderTouchLogicComponent::HandleItemEquipped));
}

void WardrobePropHolderTouchLogicComponent::MakeRoomFor(Ref<PropComponent> child) {
  // The child that has just landed stays; the others fall before the drawn item comes off.
  DropHeldItemsBut(child);
  if (WearsDrawnItem()) GetProp()->GetTag<EquipWardrobeItemComponent>()->TakeOff({_drawnGroup});
}

void WardrobePropHolderTouchLogicComponent::HandleItemEquipped(Ref<PropComponent> item,
                                                               Ref<CharacterPropComponent> character) {
  // The event also comes for other characters.
  if (character->GetProp() != GetProp()) return;
  // The item is no garment where a CopyAndEquipWardrobeItemsComponent has dressed the character.
  const Ref<WardrobePropComponent> garment = item->GetWardrobePropComponent();
  // A garment counts only if it belongs to the drawn group, so putting on shoes leaves a held hat
  // alone. For an item that is no garment, what is drawn now decides.
  if (garment ? garment->GetOptionDefinition()->GetGroup() != _drawnGroup : !WearsDrawnItem()) return;
  DropHeldItemsBut(nullptr);
}

void WardrobePropHolderTouchLogicComponent::DropHeldItemsBut(Ref<PropComponent> kept) {
  // Works on a copy, since a child that falls may leave the holder during the loop.
  for (const Ref<PropComponent>& child : _propParent->GetChildren().Clone()) {
    if (child == kept || child->IsDespawning()) continue;
    // Falls past the wearer, or the child could land on the holder it has just left.
    FallStraightDown(child, [this](Ref<PropComponent> below) { return below != GetProp(); });
  }
}

float WardrobePropHolderTouchLogicComponent::GetHeadgearHoldTimeBeforeDrag() {
  return ApplicationConfig::Instance()->GetGameplayConfig()->GetMovableConfig().GetHeadgearHoldTimeBeforeDrag();
}

void WardrobePropHolderTouchLogicComponent::OnPointerDown(Shared<TouchEventData> touch) {
  // Else what the first finger holds would never hear it lift.
  if (IsHolding()) return;

  // Until something is held, a later finger replaces the earlier one and starts the time afresh.
  _currentTouchData = touch;
  _pointerDownStartTime = Clock::GetTime();
}

void WardrobePropHolderTouchLogicComponent::Update() {
  if (!_currentTouchData || IsHolding() || !IsActive()) return;
  // With a hold time of 0.3 and a press at 10.0, the hat is taken in the first update after 10.3.
  if (Clock::GetTime() - _pointerDownStartTime <= GetHeadgearHoldTimeBeforeDrag()) return;

  // Set even if PullOff then returns null: IsHolding stays true until the finger lifts, so that
  // neither a second pull nor a drag of the character follows.
  _isHoldingWardrobe = true;
  if (_propParent->GetChildren().IsEmpty()) {
    _currentHeldMovableComponent = FoldedClothingPropSpawnUtils::PullOff(GetProp(), {_drawnGroup}, _currentTouchData);
    return;
  }
  // A prop on the holder goes before a drawn item. Its movable may be off, so it is enabled before
  // it gets the touch.
  _currentHeldMovableComponent = _propParent->GetChildren().First()->GetMovableComponent();
  _currentHeldMovableComponent->SetEnabled(true);
  _currentHeldMovableComponent->OnPointerDown(_currentTouchData);
}

void WardrobePropHolderTouchLogicComponent::OnDrag(Shared<TouchEventData> touch) {
  if (!_currentTouchData || touch->GetPointerId() != _currentTouchData->GetPointerId()) return;

  // A drag that comes before the hold time is over means the character, whose movable has to hear
  // the press before the drag.
  if (!IsHolding()) {
    _isHoldingCharacter = true;
    _currentHeldMovableComponent = GetProp()->GetMovableComponent();
    _currentHeldMovableComponent->OnPointerDown(_currentTouchData);
  }
  if (_currentHeldMovableComponent) _currentHeldMovableComponent->OnDrag(_currentTouchData);
}

void WardrobePropHolderTouchLogicComponent::OnPointerUp(Shared<TouchEventData> touch) {
  if (touch != _currentTouchData) return;

  _currentTouchData = nullptr;
  // All is reset before the held movable hears of the lift, so that whatever the lift sets off
  // finds this component free again.
  _isHoldingWardrobe = _isHoldingCharacter = false;
  if (const auto held = std::exchange(_currentHeldMovableComponent, nullptr)) held->OnPointerUp(touch);
}

REGISTER(WardrobePropHolderTouchLogicComponent)

}  // namespace Corvane::World
