/*
 * Runs the tray of characters that lies under the game view. Setup fills its strip of buttons,
 * LateUpdate keeps it a fixed distance below the camera's baseline, and Open and Close each pair a
 * timeline with a camera animation after cancelling the opposite pair. The session holds the open
 * flag, so it must be set there before anything that asks GetOpened runs.
 */
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/camera/CameraAdditiveAnimatorComponent.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/PresentationSystem.h"

namespace Corvane::World {

void CharacterTrayComponent::Created() {
  // The animators are looked up when the timer ends, so the normal mode goes to the characters
  // that stand on the surface at that moment.
  _cullingResumed = _cullingTimer.OnComplete.Add(this, [this] {
    for (Ref<Animator> animator : GetCharacterAnimators())
      animator->SetCullingMode(AnimatorCullingMode::CullUpdateTransforms);
  });
}

void CharacterTrayComponent::OnPropInitialized(Shared<SavedProp>) {
  // Shifts the character strip by one slot width for each button: two buttons make 2 * 2.8 = 5.6
  // units.
  _characterSurface->SetNumberOfSlotsToOffsetInScroller(_buttonPropActionPairs.Count());
  for (const PropActionPair& pair : _buttonPropActionPairs) AddButton(pair);
}

void CharacterTrayComponent::AddButton(const PropActionPair& pair) {
  const Ref<PropComponent> button = GetPropLifeTimeUtils()->Spawn(pair._propCatalogEntry);
  const Ref<TappableActionComponent> tappable = button->GetTag<TappableActionComponent>();
  if (!tappable) throw MissingComponentError("ButtonProps should have TappableActionComponent!");

  // The action is copied into the callback, which therefore doesn't depend on the pair that was
  // passed in.
  UntilDespawn(tappable->GetOnTap().Add(
      this, [action = pair._stateAction] { PresentationSystem::Instance()->GetStateActionManager()->Invoke(action); }));
  // Read before the button is added, so the count is the new button's own index: the first stands
  // at x offset 0, the second at 2.8.
  const int slot = _buttonsSurface->GetChildren().Count();
  button->GetTransform()->SetPosition(_buttonsSurface->GetTransform()->GetPosition() +
                                      _characterSurface->GetSlotLocalPosition(slot));
  _buttonsSurface->ForceAddChildWithoutFalling(button);
}

Ref<PropComponent> CharacterTrayComponent::GetAddButtonProp() const { return _buttonsSurface->GetChildren().First(); }

bool CharacterTrayComponent::GetOpened() const { return GetGameplaySession()->IsCharacterTrayActive(); }

Bounds CharacterTrayComponent::GetBounds() const { return _spriteRenderer->GetBounds(); }

bool CharacterTrayComponent::Covers(Vector2 point) const {
  const Bounds bounds = GetBounds();
  // The point borrows the z of the center, which leaves x and y to decide.
  return bounds.Contains(Vector3(point, bounds.Center.z));
}

void CharacterTrayComponent::Update() { _cullingTimer.Update(Clock::GetDeltaTime()); }

// By the baseline, not by where the camera is: else the tray would sink with it. The size is the location's own, not
// that of a zoom.
void CharacterTrayComponent::LateUpdate() {
  // The offset below is measured a single time, so it has to wait until the map has given the
  // camera its size.
  if (!GetProp() || !GetGameplaySession()->IsMapInitialized()) return;
  // Extents are half sizes. With an orthographic size of 10 and a half height of 3 the offset is
  // -13, which puts the top edge of a centred sprite at -10, just at the lower edge of the resting
  // view.
  if (!_characterTrayOffsetFromCamera)
    _characterTrayOffsetFromCamera = -_worldCamera->GetOrthographicSize() - GetBounds().Extents.y;

  const float baseline = GetGameplaySession()->GetWorldCameraAnimator()->GetCurrentBaselinePosition().y;
  // Sideways the tray follows the camera itself, in height the baseline, and its depth stays as it
  // is.
  const Vector3 position(_worldCamera->GetTransform()->GetPosition().x, baseline + *_characterTrayOffsetFromCamera,
                         GetTransform()->GetPosition().z);
  if (position != GetTransform()->GetPosition()) GetTransform()->SetPosition(position);
}

void CharacterTrayComponent::Open() {
  GetGameplaySession()->SetCharacterTrayActive(true);
  // Sorting also lays the characters out again and scrolls to the left, so an opening starts at
  // the first slot.
  _characterSurface->SortCharacters();
  // What is left of a closing must not put the tray away again.
  _closeTrayToGameplayDirector->DestroyPlayer();
  _trayCloseCameraAnimator->SetEnabled(false);

  _openTrayFromGameplayDirector->BuildPlayer()->PlayFromStart();
  _trayOpenCameraAnimator->PlayAnimation();
}

// The flag falls first, so whatever reacts to the ended drags or to OnClosed already finds the
// tray closed. OnClosed is raised when the timeline and the camera have been started, not when
// they are done.
void CharacterTrayComponent::Close() {
  GetGameplaySession()->SetCharacterTrayActive(false);
  GetGameplaySession()->EndAllDrags(true);
  _cullingTimer.Stop();
  _openTrayFromGameplayDirector->DestroyPlayer();
  _trayOpenCameraAnimator->SetEnabled(false);

  _closeTrayToGameplayDirector->BuildPlayer()->PlayFromStart();
  _trayCloseCameraAnimator->PlayAnimation();
  OnClosed.Raise();
}

void CharacterTrayComponent::SetFtueEnabled(bool isEnabled) {
  Vector3 position = _buttonSurfaceTransform->GetLocalPosition();
  // Cancels the scroller's own shift: with the scroller at x = -6 the buttons go to x = 6, and the
  // two add up to 0. Leaving the layout puts them back at 0.
  position.x = isEnabled ? -_scrollerTransform->GetLocalPosition().x : 0;
  _buttonSurfaceTransform->SetLocalPosition(position);
  // When the layout ends, the first half of the condition holds for all buttons and brings the
  // hidden ones back.
  for (Ref<PropComponent> button : _buttonsSurface->GetChildren())
    button->GetOwner()->SetActive(!isEnabled || button == GetAddButtonProp());
  _characterSurface->GetOwner()->SetActive(!isEnabled);
  _characterSurface->GetDragComponent()->SetIsDragEnabled(!isEnabled);
}

void CharacterTrayComponent::PlayOpenTrayFromCharacterSelectorTransition() {
  _openTrayFromCharacterSelectorDirector->PlayFromStart();
}

void CharacterTrayComponent::PlayCloseTrayToCharacterSelectorTransition() {
  _closeTrayToCharacterSelectorDirector->PlayFromStart();
}

// Counts on each child of the surface being a character with an animator controller, as nothing in
// the chain is checked.
List<Ref<Animator>> CharacterTrayComponent::GetCharacterAnimators() const {
  List<Ref<Animator>> animators;
  for (Ref<PropComponent> character : _characterSurface->GetChildren())
    animators.Add(character->GetCharacterPropComponent()->GetCharacterAnimatorController()->GetAnimator());
  return animators;
}

void CharacterTrayComponent::PlayIntroAnimationOnCharacters() {
  // The tray may still be out of view when the intro starts, and a culled animator would not move
  // the character's transforms. The timer runs once, and its callback from Created then sets the
  // usual mode again.
  _cullingTimer.Start(0.5f, /*loop=*/false);
  for (Ref<Animator> animator : GetCharacterAnimators()) {
    animator->SetCullingMode(AnimatorCullingMode::AlwaysAnimate);
    animator->Play(IntroState);
  }
}

void CharacterTrayComponent::PlayOutroAnimationOnCharacters() {
  for (Ref<Animator> animator : GetCharacterAnimators()) animator->Play(OutroState);
}

REGISTER(PropActionPair)
REGISTER(CharacterTrayComponent, &CharacterTrayComponent::PlayIntroAnimationOnCharacters,
         &CharacterTrayComponent::PlayOutroAnimationOnCharacters)

}  // namespace Corvane::World
