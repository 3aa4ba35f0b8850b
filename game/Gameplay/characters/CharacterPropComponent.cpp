/*
 * Ties a character to what happens around it: an edit or deletion of its record, a new surface,
 * being carried, a poke, a disco effect. The bus tells every listener, so the handlers for a
 * certain character or prop first check that it is this one. Much of the outcome goes to the
 * animator controller: OnParentChanged picks a pose by the kind of surface, and Update feeds in
 * the speed while the character is dragged or floats. What it holds are child props on its
 * surfaces, and LeaveBelongings has to let go of them before a despawn.
 */
#include "game/Gameplay/characters/CharacterPropComponent.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "engine/timeline/RestPose.h"
#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"
#include "game/Gameplay/characters/CharacterTalkbackComponent.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/characters/wardrobe/CustomizationPropComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/reactions/PokeSfxPlayerComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SeatShapeComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

namespace {

/// Gives a character what its record's hands hold and its own don't: the creator puts there what it takes off.
void FillHandsFromRecord(const CharacterActionsAndEmojisComponent& character, const Shared<SavedProp>& record) {
  for (const Ref<PropParent> hand : {character.GetLeftHandSurface(), character.GetRightHandSurface()}) {
    List<Text> held;
    // Ids are listed once for each thing, so two of the same kind count as two.
    for (const Ref<PropComponent>& child : hand->GetChildren()) held.Add(child->GetId());
    const Shared<SavedPropParent> saved = SavedPropTree::FindSurface(record, hand->GetTagId());
    // A record that doesn't know this surface counts as an empty hand.
    for (const Shared<SavedPropHolder>& holder : saved ? saved->Children : List<Shared<SavedPropHolder>>()) {
      // Each match uses up one id: with two equal cups in the record and one in the hand, the
      // first is skipped and the second is loaded. Characters in the record are passed over.
      if (holder->CharacterId || held.Remove(holder->PersistentSavedProp->PropCatalogEntryId)) continue;
      const Ref<PropComponent> thing = hand->GetGameplaySession()->GetPropLifeTimeUtils()->LoadProp(holder);
      hand->ForceAddChildWithoutFalling(thing);
      // The saved position is relative to the hand, so it is set once the thing is the hand's
      // child.
      thing->GetTransform()->SetLocalPosition(holder->PersistentSavedProp->LocalPosition);
    }
  }
}

}  // namespace

// Life

void CharacterPropComponent::OnInit(Shared<SavedProp>) {
  const Ref<Renderer> firstBackFace = GetProp()->GetOrderableComponent()->GetBackFaceRenderers().First();
  _touchColliderSynchronizeTransformComponent->SetModifyTransform(firstBackFace->GetTransform());

  const Shared<GameEventBus> bus = GetGameEventBus();
  UntilDespawn(bus->OnCharacterEditedOnDisk.Add(this, &CharacterPropComponent::OnEditedOnDisk));
  UntilDespawn(bus->OnCharacterDeletedFromDisk.Add(this, &CharacterPropComponent::OnDeletedFromDisk));
  UntilDespawn(bus->OnPropParentChanged.Add(this, &CharacterPropComponent::OnParentChanged));
  UntilDespawn(bus->OnPropMoveStarted.Add(this, &CharacterPropComponent::OnMoveStarted));
  UntilDespawn(bus->OnDiscoDanceEffectActiveChanged.Add(this, &CharacterPropComponent::ApplyDiscoState));
  UntilDespawn(bus->OnPropPointerClick.Add(this, &CharacterPropComponent::OnPropClicked));

  // The event tells only of changes, so effects that were already running when the character came
  // in are read here.
  ApplyDiscoState();
  GetGameplaySession()->AddLoadedCharacter(this);
}

// The counterpart of AddLoadedCharacter in OnInit; without it the session would go on listing a
// character that is gone.
void CharacterPropComponent::OnDespawn() { GetGameplaySession()->RemoveLoadedCharacter(this); }

void CharacterPropComponent::SetCharacterId(Text characterId) {
  _characterId = characterId;
  // The prop bears the character's id too, which lets IsCarriedElsewhere find a carrier's record
  // by the id of its prop.
  GetProp()->SetId(characterId);
  GetOwner()->SetName("Character - " + characterId.ToString());
}

// An edit that keeps the height of body is applied to the character as it stands. A new height
// ends this one, and what must stay behind is let go first.
void CharacterPropComponent::OnEditedOnDisk(Text characterId, Shared<SavedProp> savedProp) {
  if (characterId != _characterId) return;

  // Another height of body is another template.
  const Shared<CharacterRecipe> recipe = savedProp->CharacterCustomization->CharacterRecipe;
  if (recipe->GetBodyHeightOptionDefinition() != _characterCustomizationComponent->GetCurrentBodyHeightOption()) {
    // The new body comes in the tray, with what its record still holds. For somebody in a room, or in the arms of
    // somebody from another place, the record has dropped what was held: that stays here.
    if (!GetProp()->IsPropInCharacterTrayRecursive() || IsCarriedElsewhere()) LeaveBelongings();
    GetPropLifeTimeUtils()->Despawn(GetProp());
  } else {
    _characterCustomizationComponent->ApplyCharacterRecipe(recipe);
    // Adds only what is missing, so a second edit with the same record doesn't double what is
    // held.
    FillHandsFromRecord(*_characterActionsAndEmojisComponent, savedProp);
  }
  if (const auto lighting = GetProp()->GetLightingBehaviour()) lighting->ForceUpdateLitState();
}

void CharacterPropComponent::OnDeletedFromDisk(Text characterId, Shared<SavedProp> savedProp) {
  if (characterId != _characterId) return;

  // What exists only in the record is made real first, so that it can be left behind with the rest
  // and isn't lost with the character.
  FillHandsFromRecord(*_characterActionsAndEmojisComponent, savedProp);
  LeaveBelongings();
  GetPropLifeTimeUtils()->Despawn(GetProp());
}

bool CharacterPropComponent::IsCarriedElsewhere() const {
  // Climbs past ordinary props to the nearest character above, who alone decides: the answer is
  // yes if that character's record names a current map, and no if nobody is above.
  Ref<PropComponent> above = GetProp()->GetParentProp();
  while (above && !above->GetCharacterPropComponent()) above = above->GetParentProp();
  return above && Current::UserData()->Characters[above->GetId().ToString()]->CharacterCustomization->CurrentMapID;
}

void CharacterPropComponent::LeaveBelongings() {
  // Asked once and kept, because the move to the ground below changes the answer, and the
  // predicate still needs the old one.
  const bool isInTray = GetProp()->IsPropInCharacterTrayRecursive();
  if (isInTray) {
    const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
    // The nearest point of the ground's collider, so that a character from the tray lets go of its
    // things within the place.
    const Vector2 place = ground->RequireComponent<Collider>()->ClosestPoint(GetTransform()->GetPosition());
    ground->ForceAddChild(GetProp(), Vector3(place, 0), false);
  }
  // Things directly on a slot surface stay with the character. Another character that it carries
  // is let go like the rest, unless this one came from the tray.
  GetProp()->UnparentChildrenByPredicate([&](Ref<PropComponent> child) {
    return IsNotCharacterSlot(child) && !(isInTray && child->GetCharacterPropComponent());  // a baby stays there
  });
}

// What it holds

Ref<Transform> CharacterPropComponent::GetLeftHandTransform() const {
  return _leftHandObjectHolderSynchronizeTransformComponent->GetTargetTransform();
}

void CharacterPropComponent::GetPropsHeldByCharacter(Ref<PropComponent>& leftHandProp,
                                                     Ref<PropComponent>& rightHandProp) const {
  // An empty hand therefore answers none. Only direct children are looked at, and if a hand has
  // several, the last one counts.
  leftHandProp = rightHandProp = nullptr;
  for (Ref<PropComponent> child : GetProp()->GetChildren()) {
    const Ref<PropParent> surface = child->GetParentSurface();
    if (surface == _characterActionsAndEmojisComponent->GetLeftHandSurface()) leftHandProp = child;
    if (surface == _characterActionsAndEmojisComponent->GetRightHandSurface()) rightHandProp = child;
  }
}

Ref<PropComponent> CharacterPropComponent::GetPropInArms() const {
  return _armsSurface->GetChildren().IsEmpty() ? nullptr : _armsSurface->GetChildren().First();
}

bool CharacterPropComponent::IsNotCharacterSlot(Ref<PropComponent> prop) const {
  // Only the surface right under the prop is asked about, so something lying on a thing in a slot
  // isn't in a slot itself.
  return !_characterSlotParents.Contains(prop->GetParentSurface());
}

// Where it is

void CharacterPropComponent::MoveToTray() {
  const Ref<PropComponent> tray = GetGameplaySession()->GetMap()->GetCharacterTray();
  tray->GetCharacterTrayComponent()->GetCharacterSurface()->ForceAddChild(GetProp(), {}, false);
}

void CharacterPropComponent::MirrorProp() {
  // In the order w, x, y, z: half of 180 degrees is 90, whose cosine 0 is w and whose sine 1 is y.
  // A second call turns the character back.
  const Quaternion halfTurnAboutY(0, 0, 1, 0);
  GetTransform()->SetLocalRotation(GetTransform()->GetLocalRotation() * halfTurnAboutY);
  const Ref<PropParent> surface = GetProp()->GetParentSurface();
  if (!surface) return;
  GetProp()->SetParentSurface(GetGameplaySession()->GetMap()->GetDragParent());
  // Brings the animator up to date without moving its time on, after the prop has left its surface
  // and before it returns there.
  _characterAnimatorController->GetAnimator()->Evaluate(0);
  surface->ForceAddChildWithoutFalling(GetProp());
}

void CharacterPropComponent::OnParentChanged(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent> newParent) {
  if (prop != GetProp()) return;

  constexpr float scaleInTray = 0.8f;
  // Only a surface of the tray itself counts: somebody in the arms of a character in the tray gets
  // a scale of 1.
  const bool isInTray = newParent->GetProp()->GetCharacterTrayComponent() != nullptr;
  RestPose::SetLocalScale(*prop->GetVfxRootGameObject(), Vector3(isInTray ? scaleInTray : 1));

  const ParentVisualType type = newParent->GetVisualType();
  const bool isLying = type == ParentVisualType::BedLeft || type == ParentVisualType::BedRight;
  // Lying to the left or right, held things get an offset of zero. Elsewhere the override is taken
  // away again, also for BedUp, although that is a sleeping pose too.
  const std::optional<Vector3> heldOffset = isLying ? std::optional(Vector3(0)) : std::nullopt;
  _leftHandObjectHolderSynchronizeTransformComponent->SetOverridePositionOffset(heldOffset);
  _rightHandObjectHolderSynchronizeTransformComponent->SetOverridePositionOffset(heldOffset);

  TakePose(newParent);
  // Cleared after TakePose, because Stand still has to see that this was the first surface.
  _firstTime = false;
}

void CharacterPropComponent::TakePose(Ref<PropParent> surface) {
  using enum ParentVisualType;
  // Somebody who sits looks to the right, and to the left on a seat that is turned. A bed's type says it by itself.
  const ParentVisualType type = surface->GetVisualType();
  const bool isTurned = surface->GetProp()->IsMirrored() && type != Default && type != BedLeft && type != BedRight;
  const Ref<Transform> doll = _characterAnimatorController->GetAnimator()->GetTransform();
  const Vector3 scale = doll->GetLocalScale();
  // Taking the absolute value first makes this repeatable: a second turned seat leaves -1 as it
  // is, and the next surface that isn't turned brings back 1.
  doll->SetLocalScale({isTurned ? -std::abs(scale.x) : std::abs(scale.x), scale.y, scale.z});

  // Each kind is named and there is no default, so that a compiler can warn when a new kind of
  // surface has no pose.
  switch (type) {
    case Seat:
      // The shape goes in before the trigger, so that the change of pose already finds it. Sleep
      // does the same with its direction.
      _characterAnimatorController->SetSeatShape(static_cast<int>(SeatShapeComponent::GetShape(surface)));
      return _characterAnimatorController->SetSitTrigger();
    case Toilet:
      return _characterAnimatorController->SetSitToiletTrigger();
    case Pool:
      return _characterAnimatorController->SetFloatTrigger();
    case DeepWater:
      return _characterAnimatorController->SetSwimTrigger();
    case Jumping:
      return _characterAnimatorController->SetJumpingTrigger();
    case Levitate:
    case Submerge:
      // The same trigger as for being picked up, see OnMoveStarted.
      return _characterAnimatorController->SetMoveTrigger();
    case BedRight:
    case BedLeft:
    case BedUp:
      return Sleep(type);
    case HandHang:
      return Hang(surface);
    case Default:
    case Hanger:
    case Hopscotch:
      return Stand(surface);
  }
}

void CharacterPropComponent::Sleep(ParentVisualType bed) {
  // Right is 0 and left is 1; what remains is BedUp, the only other kind that TakePose sends here,
  // with 2.
  const int direction = bed == ParentVisualType::BedRight ? 0 : bed == ParentVisualType::BedLeft ? 1 : 2;
  _characterAnimatorController->SetSleepDirection(direction);
  _characterAnimatorController->SetSleepTrigger();
}

void CharacterPropComponent::Stand(Ref<PropParent> surface) {
  // On its first surface a character keeps the animator's starting state, and doesn't act as if it
  // had just been put down.
  if (_firstTime) return;

  if (surface->GetBounceAnimationEnabled()) {
    _characterAnimatorController->SetStandTrigger();
  } else {
    _characterAnimatorController->SetStandDoNotLandTrigger();
  }
  // Update stops without resetting the speeds once the character is neither dragged nor floating,
  // so the last ones would linger.
  _characterAnimatorController->SetHorizontalSpeed(0);
  _characterAnimatorController->SetVerticalSpeed(0);
}

void CharacterPropComponent::Hang(Ref<PropParent> surface) {
  Ref<PropComponent> left, right;
  GetPropsHeldByCharacter(left, right);
  if (right) {
    // Only the right hand is emptied; the left keeps what it has. The condition rules out the
    // character itself and the prop it hangs from as places to land on.
    FallStraightDown(right,
                     [&](Ref<PropComponent> target) { return target != GetProp() && target != surface->GetProp(); });
  }
  _characterAnimatorController->SetHandHangTrigger();
}

// Being carried and poked

void CharacterPropComponent::OnMoveStarted(Ref<PropComponent> prop) {
  if (prop == GetProp()) _characterAnimatorController->SetMoveTrigger();
}

void CharacterPropComponent::Update() {
  const Ref<PropComponent> prop = GetProp();
  if (!prop || !(prop->GetMovableComponent()->IsDragActive() || prop->GetGravityComponent()->IsZeroGravityEnabled())) {
    // Forgotten between two drags, or the way covered in the meantime would count as the speed of
    // a single frame.
    _previousLocalPosition.reset();
    return;
  }

  const Vector3 position = GetTransform()->GetLocalPosition();
  // Stores the new position and hands back the last one. The first frame of a drag has none, and
  // so gives no speed yet.
  const std::optional<Vector3> previous = std::exchange(_previousLocalPosition, position);
  const float seconds = Clock::GetDeltaTime();
  // Without time gone, as in a pause, the speed would be a division by zero.
  if (!previous || seconds <= 0) return;

  const CharacterSettings& settings = GameplaySettings::Current.CharacterSettings;
  const Vector2 speed = Vector2(position - *previous) / seconds * settings.MovementBlendTreeSensitivity;
  const auto follow = [&](float present, float target) {
    // Goes a part of the way each frame, which smooths out jerks of the finger. From 0 towards a
    // speed of 5, which is held to 1, a frame of 0.02 seconds at a follow speed of 10 would give
    // 0.2.
    return Lerp(present, Clamp(target, -1, 1), seconds * settings.MovementBlendTreeFollowSpeed);
  };
  _characterAnimatorController->SetHorizontalSpeed(follow(_characterAnimatorController->GetHorizontalSpeed(), speed.x));
  _characterAnimatorController->SetVerticalSpeed(follow(_characterAnimatorController->GetVerticalSpeed(), speed.y));
}

Ref<CharacterPropComponent> CharacterPropComponent::GetClickedCharacter(Ref<PropComponent> clickedPropComponent) {
  // Climbs from the clicked prop through customization props to whoever wears them. Any other prop
  // on the way ends the search with none, and so does one without a parent surface, even if it is
  // a character.
  for (Ref<PropComponent> prop = clickedPropComponent; prop->GetParentSurface(); prop = prop->GetParentProp()) {
    // Tested before the tag, so that a character in somebody's arms is found itself and not its
    // carrier.
    if (prop->GetCharacterPropComponent()) return prop->GetCharacterPropComponent();
    if (!prop->HasTag<CustomizationPropComponent>()) break;
  }
  return nullptr;
}

void CharacterPropComponent::OnPropClicked(Ref<PropComponent> clicked, Shared<TouchEventData>) {
  // A click reaches each character that listens, and only the one that the climb arrives at
  // reacts.
  if (GetClickedCharacter(clicked) != Ref(this)) return;

  _characterAnimatorController->SetPokeActionTrigger(false);
  _characterActionsAndEmojisComponent->StopCurrentAction();
  GetProp()->GetTag<PokeSfxPlayerComponent>()->PlayFromStart();
}

// The animator's other parameters

void CharacterPropComponent::ApplyDiscoState() {
  // Two effects at once count the same as one, and the dance ends only with the last.
  _characterAnimatorController->SetDiscoBallDance(GetGameplaySession()->GetNumActiveDiscoDanceEffects() >= 1 ? 1 : 0);
}

void CharacterPropComponent::SetBodyHeightFlags(CharacterBodyHeightFlags bodyHeightFlags) {
  using enum CharacterBodyShapeFlags;
  // Height and shape share one number, each with bits of its own. The shape's bits are kept and
  // the rest is replaced: Small given to a Slim body makes Small with Slim. If no shape is set
  // yet, Average stands in.
  const int shape = _characterAnimatorController->GetBodyTypeFlags() & int(Slim | Average | Chubby | Pregnant);
  _characterAnimatorController->SetBodyTypeFlags(int(bodyHeightFlags) | (shape ? shape : int(Average)));
}

void CharacterPropComponent::SetBodyShapeFlags(CharacterBodyShapeFlags bodyShapeFlags) {
  using enum CharacterBodyHeightFlags;
  // The same the other way round, with Medium for a missing height. The two setters may thus be
  // called in either order with the same result.
  const int height = _characterAnimatorController->GetBodyTypeFlags() & int(Big | Medium | Small);
  _characterAnimatorController->SetBodyTypeFlags(int(bodyShapeFlags) | (height ? height : int(Medium)));
}

void CharacterPropComponent::EachField(Fields& fields) {
// The list of members is also passed as one string, so the names come straight from the code, in
// the order of the values. Renaming a member changes the name that is handed over.
#define CHARACTER_FIELDS(...) fields.All(#__VA_ARGS__, __VA_ARGS__)
  CHARACTER_FIELDS(_characterAnimatorController, _characterCatalogEntry, _characterCustomizationComponent,
                   _characterActionsAndEmojisComponent, _characterFaceControllerComponent,
                   _touchColliderSynchronizeTransformComponent, _leftHandObjectHolderSynchronizeTransformComponent,
                   _rightHandObjectHolderSynchronizeTransformComponent, _wardrobeVFXSynchronizeWithJoint,
                   _defaultMouthTransform, _mudMachineVFXHolder, _characterSlotParents, _characterTalkbackComponent,
                   _armsSurface);
#undef CHARACTER_FIELDS
}

REGISTER(CharacterPropComponent)

}  // namespace Corvane::World
